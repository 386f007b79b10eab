/*
 * Lets the player pick a plan, fill its slots with pieces and have the result made. The view moves
 * between three states through show(): the plans, the recipe of one plan, and the chooser for one
 * slot. The plans and the chooser are the same layout and the same grid, switched by listsPlans,
 * while the recipe has a page of its own. Both pages work on the one recipe that the view holds,
 * which has to be set before the recipe or the chooser is shown. Each page is filled anew whenever
 * it appears, so it follows changes in the player's data.
 */
#include "app/ClassWide.h"
#include "data/gdItem.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/equipment/detail/PieceValues.h"
#include "game/equipment/detail/UIEquipmentDetailDialog.h"
#include "game/equipment/detail/UIEquipmentDetailItem.h"
#include "game/equipment/list/PieceGrid.h"
#include "game/equipment/make/UIEquipmentMakingEffect.h"
#include "game/items/dialogs/UIItemDetailDialog.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/common/RedIf.h"
#include "ui/list/UITabs.h"
#include "ui/list/ValueRows.h"

namespace {

// ---- the rules

// What the player's plans make, at level 1 but called by its highest, and with the plan's id as its number.
std::vector<gdEquipment> plannedPieces() {
  std::vector<gdEquipment> pieces;
  for (const gdCode& code : gdUserData::Code().Code) {
    const auto* plan = code.Master();
    // Plans that are used up, unknown to the tables or meant for something other than equipment
    // are left out.
    if (code.num == 0 || !plan || plan->gene_type != Table::eM_CodeGeneType::Equip) continue;
    gdEquipment piece = gdEquipment::AtLevel(plan->gene_id, 1);
    // Master() is dereferenced below and again by the rows, so a piece without a row in the table
    // must not get that far.
    if (!gdTable::Instance()->Equip.Item(plan->gene_id)) continue;
    // PlanGrid hands this number to onPlan as the code_id when the row is tapped.
    piece.equip_no = code.code_id;
    piece.lv = piece.Master()->lv_max;
    pieces.push_back(piece);
  }
  return pieces;
}

std::uint32_t copiesOf(const Table::M_CodeRow& plan) {
  const gdCode* code = gdUserData::Code().Code.find(plan.code_id);
  return code ? code->num : 0;
}

// ---- what is seen

struct UIEquipmentMakeListItem : UIBase {
  Add<UICommonButton> _btn{this, ""};
  Add<UIEquipmentIcons> _icon{this, ""};

  void SetCodeId(const gdEquipment& planned) {
    static const ValueRows<gdEquipment> rows{
        {"name_value", [](const gdEquipment& piece) -> std::string { return piece.Master()->name; }},
        {"level/before/max_value", &gdEquipment::lv},
        {"power/max_value", &gdEquipment::btl_power},
        {"exp/label", PieceValues::AtkOrDefCaption},
        {"exp/value", PieceValues::AtkOrDef}};
    // Named after the plan, so that a row can be found by it, as in "code_17".
    object()->setName(formatText("code_{0}", planned.equip_no));
    rows.Show(object(), planned);
    _icon->SetEquipId(planned.equip_id);
    _btn->SetCallbackLongTap([id = planned.equip_id] { UIEquipmentDetailDialog::OpenCode(id); });
  }
};

// Lists the plans in rows, or else pieces as any grid does.
struct PlanGrid : PieceGrid {
  bool listsPlans = true;
  std::function<void(std::uint16_t code_id)> onPlan;

  void OnAwake() override {
    PieceGrid::OnAwake();
    // Asked anew for each cell, so a change of listsPlans turns the same grid from rows of plans
    // into cells of pieces.
    KindOf = [this](int) { return listsPlans ? OwnCell : PieceCell; };
    AddRow<UIEquipmentMakeListItem>(Resource::ui_list_32, "code", [this](auto& row, int index) {
      row.SetCodeId(_equipIds[index]);
      // The id is copied while the row is being filled. The tap then doesn't depend on what
      // _equipIds holds later.
      row._btn->SetCallback(
          [this, id = static_cast<std::uint16_t>(_equipIds[index].equip_no)] { onPlan(id); });
    });
  }
  std::vector<gdEquipment> MakeIds() const override {
    return listsPlans ? plannedPieces() : PieceGrid::MakeIds();
  }
};

struct UIEquipmentMakeTop : UIBase {
  // Static, so the order and filter of the plans outlast this page. The chooser is opened without
  // them.
  static inline auto& _savedata = ClassWide::ofPlayer<PieceGrid::SortValues>();
  Add<PlanGrid> _grid{this, ""};
  Add<UICommonButton> _btn_decide{this, "anchor_btn/btn_decide"};
  Get<SceneObject> _anchor_top{this, "anchor_top"};
  Get<SceneObject> _bg_black{this, "bg_black"};
  std::uint64_t _equip_no = 0;  // marked in the chooser
  float _plansAt = 0;           // how far they were scrolled when one was chosen

  void OnAwake() override {
    _anchor_top->setActive(false);
    object()->find("smithy")->setActive(true);
    SetPageGuide(Text::VIEWCOMMENT_EquipMake);
  }

  void FadeIn() {
    // This has to come before Open, since MakeIds and KindOf go by listsPlans. The place is
    // restored last, once the list has its rows again.
    setChooser(false);
    _grid->Open({.columns = 1, .values = &_savedata, .sortType = UIEquipmentSortDialog::MAKE});
    _grid->SetScrollPosition(_plansAt);
  }

  // The recipe has to last as long as the chooser is shown.
  void OpenEquipList(Recipe& recipe, int slot) {
    setChooser(true);
    // The chooser begins with the piece that is already in the slot marked, or with none if the
    // slot is open. The recipe itself stays unchanged until the decide button is tapped.
    _equip_no = recipe.Chosen(slot);
    // The recipe is held by reference and _equip_no is read through this, so each redraw shows the
    // latest choice. Pieces that the slot can't take are grey.
    const auto mark = [=, this, &recipe](UIEquipmentIconBase& icon, const gdEquipment& piece) {
      icon.IsActive(piece.equip_no == _equip_no);
      icon.IsDeactive(!recipe.Takes(slot, piece.equip_no));
    };
    const auto UpdateDecide = [=, this, &recipe](std::uint64_t equip_no) {
      // A tap on a grey piece leaves the mark where it was.
      if (recipe.Takes(slot, equip_no)) _equip_no = equip_no;
      _grid->ResetListData();
    };
    const auto onFavorite = [=, this, &recipe] {
      // The new favourite may sit in another slot or be the marked one that isn't in the recipe
      // yet. The first case is settled by the recipe, the second by the check that follows.
      recipe.DropWhatIsKept();
      if (!recipe.Takes(slot, _equip_no)) _equip_no = 0;
    };
    // Only pieces of the kind that this slot asks for are listed.
    _grid->Open(
        {.leavesOut = [id = recipe[slot].id](const gdEquipment& piece) { return piece.equip_id != id; },
         .mark = mark,
         .tap = UpdateDecide,
         .onFavorite = onFavorite});
  }

  void setChooser(bool on) {
    _grid->listsPlans = !on;
    _btn_decide->object()->setActive(on);
    _bg_black->setActive(on);
  }
};
PART(UIEquipmentMakeTop);

struct UIEquipmentMakeMaterial : UIBase {
  Add<UICommonButton> _tap_icon{this, "icon"};
  Get<SceneObject> _empty{this, "btn_empty"};
  Get<SceneObject> _select{this, "select"};
  Get<SceneObject> _lacking{this, "lacking"};
  Get<SceneObject> _met{this, "met"};
  Get<Picture> _ic{this, "icon/ic"};
  Get<Label> _name{this, "name"};
  Get<Label> _value{this, "value"};
  Get<Label> _max_value{this, "max_value"};

  void SetCode(const Recipe& recipe, int slot) {
    const rules::Material material = recipe[slot];
    // A slot for a piece that has none yet. It shows the empty frame and the hint to select
    // instead of a picture, and a long tap on it opens nothing.
    const bool isOpen = material.isPiece() && recipe.Chosen(slot) == 0;
    const std::uint32_t owned = recipe.Owned(slot);
    ShowPicture(_ic, isOpen ? 0 : recipe.PictureOf(slot));
    _empty->setActive(isOpen);
    _select->setActive(isOpen);
    _lacking->setActive(recipe.IsLacking(slot));
    _met->setActive(recipe.IsOK(slot));
    _name->setText(recipe.NameOf(slot));
    _value->setText(std::to_string(owned));
    // Red follows IsLacking and not the two numbers beside each other: 1 of 1 is red if another
    // slot of the same kind already takes that piece.
    _value->setColor(recipe.IsLacking(slot) ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1});
    _max_value->setText(std::to_string(material.num));
    // Items get no tap sound of their own, because OnButtonSelect ignores a tap on them.
    _tap_icon->SetButtonSe(material.isPiece() ? SE::SE_OK : -1);
    _tap_icon->SetCallbackLongTap([=] {
      if (material.isItem())
        UIItemDetailDialog::Open(material.id, owned);
      else if (!isOpen)
        UIEquipmentDetailDialog::OpenId(material.id);
    });
  }
};

struct UIEquipmentMakeCorrect : UIBase {
  Add<UIEquipmentDetailItem> _item{this, "item"};
  Add<UICommonButton> _btn01_s{this, "item/btn01_s"};
  Add<UICommonButton> _btn_decide{this, "btn_decide"};
  Add<UICommonButton> _btn_status{this, "tab/btn_status"};
  Add<UICommonButton> _btn_qel{this, "tab/btn_qelkeitou_lv"};
  Get<SceneObject> _status{this, "status"};
  Get<SceneObject> _qel{this, "qel"};
  Get<Label> _cost{this, "cost/value"};
  Get<SceneObject> _error{this, "error"};
  Add<UICommonButton> _tap_mat0{this, "recipe/recipe_pos/icon"};
  Get<Picture> _mat0{this, "recipe/recipe_pos/icon/ic"};
  Get<Label> _mat0_name{this, "recipe/recipe_pos/name"};
  Get<Label> _mat0_value{this, "recipe/recipe_pos/value"};
  std::array<Ref<UIEquipmentMakeMaterial>, Recipe::slots> _mat;
  UITabs _tabs;

  void OnAwake() override {
    // The layout counts its places from 1 and the recipe its slots from 0, so slot 0 is
    // item_pos_1.
    for (int number = 0; auto& slot : _mat)
      slot = object()->find(formatText("recipe/item_pos_{0}", ++number))->add<UIEquipmentMakeMaterial>();
    _tabs.Set({{_btn_status, _status}, {_btn_qel, _qel}});
    SetPageGuide(Text::VIEWCOMMENT_EquipMake);
  }

  void FadeIn(const Recipe& recipe) {
    const auto& plan = recipe.Plan();
    // The page shows the piece as it will be when new, at level 1, whereas the list of plans calls
    // it by its highest level.
    const gdEquipment piece = gdEquipment::AtLevel(plan.gene_id, 1);
    _item->SetValueCode(plan.gene_id, 1);
    _btn01_s->SetCallback([id = plan.gene_id] { UIEquipmentDetailDialog::OpenCode(id); });
    PieceValues::ShowSix(_status, PieceValues::Basic, piece);
    PieceValues::ShowSix(_qel, PieceValues::Qel, piece);

    ShowPicture(_mat0, plan.icon);
    _mat0_name->setText(plan.name);
    _mat0_value->setText(std::to_string(copiesOf(plan)));
    _tap_mat0->SetCallbackLongTap(
        [id = plan.code_id, num = copiesOf(plan)] { UIItemRecipeDialog::Open(id, num); });
    for (int slot = 0; slot < Recipe::slots; ++slot) {
      _mat[slot]->object()->setActive(recipe.IsUsed(slot));
      // SetCode is for used slots only: NameOf would take an unused one for a piece and log an
      // error if its id isn't in the table.
      if (recipe.IsUsed(slot)) _mat[slot]->SetCode(recipe, slot);
    }

    showSmithsPrice(_cost, plan.cost, recipe.IsTooDear());
    _error->setActive(recipe.IsTooDear());
    _btn_decide->setEnabled(recipe.IsReady());
  }
};
PART(UIEquipmentMakeCorrect);

// ---- what happens

class UIEquipmentMakeView : public UIView {
  enum class Shown { Plans, Recipe, Chooser };

  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataEquipment(gather);
    // The player needn't own what a plan makes, so these pieces are gathered on top of the owned
    // ones that the chooser shows.
    for (const gdEquipment& planned : plannedPieces()) gather.AddEquip(planned.equip_id);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    _correct = Show<UIEquipmentMakeCorrect>(Resource::ui_equipment_making_02);
    _top = Show<UIEquipmentMakeTop>(Resource::ui_equipment_making_01);
    _top->_grid->onPlan = [this](std::uint16_t code_id) {
      // A new recipe is made at each tap on a plan, so choices from an earlier visit are dropped,
      // even for the same plan.
      _recipe.emplace(*gdTable::Instance()->Code.Item(code_id));
      // Read before the page changes, because the chooser fills the same grid and would lose the
      // place.
      _top->_plansAt = _top->_grid->ScrollPosition();
      show(Shown::Recipe);
    };
    _top->_btn_decide->SetCallback([this] {
      // Without a mark the slot is left as it is. If its piece has become a favourite, onFavorite
      // has already emptied it.
      if (_top->_equip_no != 0) _recipe->Choose(_slot, _top->_equip_no);
      show(Shown::Recipe);
    });
    for (int slot = 0; slot < Recipe::slots; ++slot)
      _correct->_mat[slot]->_tap_icon->SetCallback([this, slot] { OnButtonSelect(slot); });
    _correct->_btn_decide->SetCallback([this] { run(OnButtonDecide(*_recipe)); });
    // Comes after both pages exist and have their callbacks, since it fills the grid at once.
    show(Shown::Plans);
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBEquipCreate);
  }

  BackMode BackButtonMode() const override { return BackMode::Original; }
  // Goes back one step at a time: from the chooser to the recipe, then to the plans, then out of
  // the view. Leaving the chooser this way doesn't put the marked piece in.
  void OnBackButtonMethod() override {
    if (_shown == Shown::Plans)
      Holder()->BackView();
    else
      show(_shown == Shown::Chooser ? Shown::Recipe : Shown::Plans);
  }

  // The page is made active before it is filled. FadeIn and OpenEquipList read the player's data
  // again, so calling this for the state that is already shown refreshes it.
  void show(Shown panel) {
    _shown = panel;
    _top->object()->setActive(panel != Shown::Recipe);
    _correct->object()->setActive(panel == Shown::Recipe);
    if (panel == Shown::Plans) _top->FadeIn();
    if (panel == Shown::Recipe) _correct->FadeIn(*_recipe);
    if (panel == Shown::Chooser) _top->OpenEquipList(*_recipe, _slot);
  }

  void OnButtonSelect(int slot) {
    if (!(*_recipe)[slot].isPiece()) return;
    _slot = slot;
    // Owned also counts pieces that are worn or favourites, so the chooser can open with nothing
    // in it that the slot would take.
    if (_recipe->Owned(slot) > 0)
      show(Shown::Chooser);
    else
      UIDialogHolder::Open({Dialog::EQUIP_MAKE_NO_HAVE, {_recipe->NameOf(slot)}});
  }

  // The recipe is taken by value, so the copy lasts through the waits below whatever happens to
  // the one in the view.
  Task<> OnButtonDecide(Recipe recipe) {
    // Asked before the confirmation, so that a full bag stops things before anything is sent.
    if (!recipe.HasRoom()) {
      UIDialogHolder::Open(Dialog::SHOP_CAPA_OVER_EQUIP);
      co_return;
    }
    const std::string name = gdTable::Instance()->Equip.Item(recipe.Plan().gene_id)->name;
    const DialogReplaceText question{Dialog::EQUIP_NAKE_CONFIRM, {name}};
    if (co_await UIDialogHolder::Open(question) != UINormalDialog::Right) co_return;
    const bool isMade = co_await UIEquipmentMakingEffect::Open(recipe);
    // After a failure the view's recipe still has its choices and the player can try again. After
    // a success the plans are listed anew, without this one if it was the last copy.
    show(isMade ? Shown::Plans : Shown::Recipe);
  }

  Ref<UIEquipmentMakeTop> _top;
  Ref<UIEquipmentMakeCorrect> _correct;
  Shown _shown = Shown::Plans;
  std::optional<Recipe> _recipe;  // that was opened last
  int _slot = 0;                  // for which the chooser is
};
PART(UIEquipmentMakeView);

}  // namespace
