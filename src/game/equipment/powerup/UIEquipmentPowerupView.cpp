/*
 * Raises the level of one piece of equipment by spending items on it. The view switches between a
 * panel, with the piece, the items and a preview of the growth, and a list in which the piece is
 * chosen. The number of the confirmed piece is kept in _active_equip, while the list has a mark of
 * its own that counts only once it is confirmed. A decision goes through a dialog to the show that
 * sends the request. After that the panel is filled anew from the player's data, and the piece
 * from before is compared with the new one in a result window.
 */
#include "app/ClassWide.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/equipment/detail/PieceValues.h"
#include "game/equipment/list/PieceGrid.h"
#include "game/powerup/UIEquipmentMakingDialog.h"
#include "game/powerup/UIPowerupPreview.h"
#include "game/powerup/UIPowerupWnd.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Equip.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/list/ValueRows.h"

namespace {

// ---- the rules

// Null unless the player has it and the tables know it.
const gdEquipment* ownedPiece(std::uint64_t equip_no) {
  const gdEquipment* piece = gdUserData::Equipment().Equipment.find(equip_no);
  return piece && piece->Master() ? piece : nullptr;
}

PowerupLevel pieceLevel(const gdEquipment& piece) {
  return {Table::eID_LvType::eLGCID_Equip, piece.lv, piece.Master()->lv_max, piece.exp};
}

// Empty if the request failed, otherwise the degree of success from the reply. The items are taken
// by value, as a coroutine must not lean on its caller's list while it waits.
Task<std::optional<int>> RoutineEquipPowerup(std::uint64_t equip_no, GrowthItems chosen) {
  EquipGrowthRequestBody request{equip_no};
  for (const CItemInfo& item : chosen)
    request.item_id_list.push_back({item._no, static_cast<std::uint8_t>(item._used_num)});
  const auto reply = co_await netSeqEquipGrowth::Ask(request);
  if (!reply) co_return std::nullopt;
  co_return reply->body.success_degree;
}

Powerup powerupOf(const gdEquipment& piece, const GrowthItems& chosen) {
  // The callbacks below keep the number and not a pointer, and look the piece up when they run. So
  // level tells the new state once the player's data has it, and falls back to the copy from
  // before if the piece can't be found.
  const std::uint64_t no = piece.equip_no;
  const auto iconAt = [no](const char* path) {
    return [=](Ref<SceneObject> group) { group->find(path)->add<UIEquipmentIconBase>()->SetEquip(no); };
  };
  Powerup powerup{.before = {"icon", iconAt("icon_center/icon_template_01")},
                  .after = {"equipment", iconAt("icon/icon_template_01")},
                  .request = [=] { return RoutineEquipPowerup(no, chosen); },
                  .level = [=] { return pieceLevel(ownedPiece(no) ? *ownedPiece(no) : piece); },
                  .voice = UIAvatarUtility::PlayActivePartyVoice,
                  .tapSkipsLastLevel = false};
  for (const CItemInfo& item : chosen) powerup.materials.push_back(item.Master().icon);
  return powerup;
}

// ---- what is seen

// The three pages, which the panel and the result window both have.
const struct {
  // In the panel the button is looked for below "tab" and the page below the whole layout. The
  // result window gets the same pairs through SetTabs.
  const char *button, *page;
  PieceValues::Page values;
} piecePages[] = {{"equipment/btn_status", "tab_piece_status", PieceValues::Status},
                  {"equipment/btn_qelkeitou", "tab_effect_status", PieceValues::Basic},
                  {"equipment/btn_sp", "tab_qel", PieceValues::Qel}};

void showPiecePages(Ref<SceneObject> part, const gdEquipment& before, const gdEquipment& after) {
  const auto labelAt = [&](const std::string& path) { return part->find(path)->get<Label>(); };
  // The fourth caption depends on the piece, which has either attack or defence to show there.
  labelAt("tab_piece_status/labels/label_4")->setText(PieceValues::AtkOrDefCaption(before));
  for (const auto& [button, page, values] : piecePages)
    for (int row = 0; const auto value : values) {
      // The row is counted up here and used again for the grown value, so both labels belong to
      // the same line. The first value goes to value_1.
      labelAt(formatText("{0}/values/value_{1}", page, ++row))->setText(std::to_string(value(before)));
      const auto grown = labelAt(formatText("{0}/values_powerup/value_{1}", page, row));
      grown->setText(std::to_string(value(after)));
      UpdateColor(grown, value(before), value(after));
    }
}

void openPieceResult(const gdEquipment& before, const gdEquipment& after) {
  const auto window = UIPowerupWnd::Open(after.Master()->name, {}, pieceLevel(before), pieceLevel(after));
  const auto tab = [](int index) { return std::pair(piecePages[index].button, piecePages[index].page); };
  window->SetTabs({tab(0), tab(1), tab(2)});
  showPiecePages(window->object(), before, after);
}

struct UIEquipmentPowerupTop : UIBase {
  Add<UIPowerupPreview> _preview{this, ""};
  Get<SceneObject> _item{this, "item"};
  // This and the members below it look for their parts inside _item, which therefore has to be
  // declared before them.
  Add<UICommonButton> _btn_target{_item, "bg_1"};
  Get<SceneObject> _hint{_item, "hint"};
  Add<UIEquipmentIcons> _icon{_item, "piece"};
  UITabs _tabs;
  // This is a copy, so it still holds the old values after the player's data has changed, until
  // UpdateInfo replaces it.
  gdEquipment _piece;  // number 0: none has been chosen

  // The layout is the companions' empty panel, with what a piece needs hidden in it.
  void OnAwake() override {
    for (const char* theirs : {"tab/btn_status", "tab/btn_qelkeitou", "tab_base_status", "item/hint/text"})
      object()->find(theirs)->setActive(false);
    _hint->find("text_piece")->setActive(true);
    std::vector<UITabs::Tab> tabs;
    for (const auto& [name, page, values] : piecePages) {
      const auto button = object()->find("tab")->find(name);
      button->setActive(true);
      tabs.push_back({button->add<UICommonButton>(), object()->find(page)});
    }
    _tabs.Set(std::move(tabs));
    SetPageGuide(Text::VIEWCOMMENT_EquipPowerUp);
    _preview->isSmithy = true;
    // Each change in the chosen items works out the preview again.
    _preview->_item_list->onChange = [this] { EnableInfo(); };
  }

  // With no item chosen. Without a piece the panel stays empty.
  void UpdateInfo(const gdEquipment* piece) {
    const auto lvMax = [](const gdEquipment& one) { return one.Master()->lv_max; };
    static const ValueRows<gdEquipment> facts{
        {"name_value", [](const gdEquipment& one) -> std::string { return one.Master()->name; }},
        {"level/before/value", &gdEquipment::lv},
        {"level/before/max_value", lvMax},
        {"level/after/max_value", lvMax}};
    // The items are listed anew and the decide button is turned off even without a piece, so no
    // earlier choice is left over.
    _preview->_item_list->MakeList(Table::eM_ItemCategory::eCat10, UIPowerupItemList::Order::ById);
    _preview->_item_list->UpdateButton(false);
    _preview->_btn_decide->setEnabled(false);
    // From here on the panel is filled. Without a piece it keeps what it showed, which is the
    // empty state when the view has just started.
    if (!piece) return;
    _piece = *piece;
    _hint->setActive(false);
    _icon->object()->setActive(true);
    _icon->SetEquip(_piece.equip_no);
    facts.Show(_item, _piece);
    // Has to come after _piece is set, since the preview starts from it.
    EnableInfo();
  }

  // The left values are those of the piece now, and the grown ones come from the preview, which
  // returns the piece as the chosen items would make it.
  void EnableInfo() { showPiecePages(object(), _piece, _preview->Show(_piece, pieceLevel)); }
};
PART(UIEquipmentPowerupTop);

// The list in which the piece is chosen.
struct UIEquipmentPowerupCorrect : UIBase {
  static inline auto& _savedata = ClassWide::ofPlayer<PieceGrid::SortValues>();
  Add<PieceGrid> _grid{this, ""};
  Add<UICommonButton> _btn_decide{this, "anchor_btn/btn_decide"};
  Get<Label> _equip_num{this, "anchor_top/item_00/label_num_01"};
  Get<Label> _equip_max{this, "anchor_top/item_00/label_num_02"};
  // The marked piece, 0 for none. It reaches the view only through the decide button.
  std::uint64_t _equip_icon = 0;

  void OpenList(std::uint64_t chosen) {
    SetPageGuide(Text::VIEWCOMMENT_EquipPowerUp);
    _equip_num->setText(std::to_string(gdUserData::Equipment().Equipment.size()));
    _equip_max->setText(std::to_string(gdUserData::General().EquipmentHolderMax()));
    // Read before Open fills the list again and restored afterwards, so the list returns where it
    // was left.
    const float place = _grid->ScrollPosition();
    _grid->Open({.values = &_savedata,
                 .mark = [this](auto& icon, auto& piece) { icon.IsActive(piece.equip_no == _equip_icon); },
                 .tap = [this](std::uint64_t no) { select(no == _equip_icon ? 0 : no); }});
    _grid->SetScrollPosition(place);
    select(chosen);
  }

  void select(std::uint64_t equip_no) {
    _equip_icon = equip_no;
    _btn_decide->setEnabled(equip_no != 0);
    // The mark is drawn when a cell is filled, so the cells have to be filled again after it has
    // moved.
    _grid->ResetListData();
  }
};
PART(UIEquipmentPowerupCorrect);

// ---- what happens

class UIEquipmentPowerupView : public UIView {
  enum class Shown { Top, List };

  Task<> Load() override {
    co_await PieceGrid::Download();
    co_await UIView::Load();
  }

  void OnStart() override {
    _list = Show<UIEquipmentPowerupCorrect>(Resource::ui_equipment_making_01);
    _top = Show<UIEquipmentPowerupTop>(Resource::ui_equipment_strengthening_01);
    show(Shown::Top);
    if (!ownedPiece(_active_equip)) _active_equip = 0;  // it may have been sold since this was last shown
    // With nothing chosen this passes null and the panel shows just its hint and the items.
    _top->UpdateInfo(ownedPiece(_active_equip));
    _top->_btn_target->SetCallback([this] {
      // The list is made active before it is filled.
      show(Shown::List);
      _list->OpenList(_active_equip);
    });
    _top->_preview->_btn_decide->SetCallback([this] { run(OnButtonDecide()); });
    _list->_btn_decide->SetCallback([this] { OnTapCorrect(_list->_equip_icon); });
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBEquipPowerUp);
  }

  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override {
    // Goes back with the piece that was confirmed before, so a mark made in the list is dropped
    // and the chosen items stay.
    if (_shown == Shown::List)
      OnTapCorrect(_active_equip);
    else
      Holder()->BackView();
  }

  void show(Shown panel) {
    _shown = panel;
    _top->object()->setActive(panel == Shown::Top);
    _list->object()->setActive(panel == Shown::List);
  }

  // The same piece keeps the items that were chosen for it, but may have become a favourite in the list.
  void OnTapCorrect(std::uint64_t equip_no) {
    show(Shown::Top);
    // The exchange stores the new number and gives back the old one. From 7 to 9 the panel is
    // filled anew and the items are cleared. From 7 to 7 just the icon is drawn again.
    if (std::exchange(_active_equip, equip_no) != equip_no)
      _top->UpdateInfo(ownedPiece(equip_no));
    else
      _top->_icon->SetEquip(equip_no);
  }

  Task<> OnButtonDecide() {
    const GrowthItems chosen = _top->_preview->_item_list->Chosen();
    // Copied because UpdateInfo below overwrites _piece, and the result window needs the values
    // from before.
    const gdEquipment before = _top->_piece;
    // If the player declines, the panel stays as it is, with the items still chosen.
    if (!co_await UIEquipmentMakingDialog::Open(chosen)) co_return;
    const bool hasGrown = co_await PlayPowerup(powerupOf(before, chosen));
    // Done whether or not the piece has grown: the stock of items is read again and the choice
    // cleared. It has to come before the result, which takes _piece as the state after.
    _top->UpdateInfo(ownedPiece(before.equip_no));
    if (hasGrown) openPieceResult(before, _top->_piece);
  }

  Ref<UIEquipmentPowerupTop> _top;
  Ref<UIEquipmentPowerupCorrect> _list;
  Shown _shown = Shown::Top;
  std::uint64_t _active_equip = 0;
};
PART(UIEquipmentPowerupView);

}  // namespace
