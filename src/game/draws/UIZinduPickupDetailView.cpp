// The featured companions of a draw, a page for each: who they are, the block they bring, and how they move.
#include "engine/layout/UIScrollViewEx.h"
#include "engine/touch/Toggle.h"
#include "entities/gdUnit.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/draws/DrawRules.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/shape/UISkillBlockInchip.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "game/units/UIUnitRender.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/M_WeaponMotion.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/list/UIPager.h"
#include "ui/list/ValueRows.h"

namespace {

using PickupUnit = Table::M_UnitRow;
using PickupBlock = Table::M_SkillBlockRow;

// ---- the rules

std::vector<std::uint16_t> featuredUnits() {
  // Read once for the download and again for building the pages, so the chosen draw has to stay
  // the same between the two.
  return column(DrawRules::Chosen(), &gdZinda::pickup_unit_id_list);
}

const PickupBlock* skillOf(const PickupUnit& unit) {
  // An id of 0 stands for no skill. Callers have to expect null and show a text or a default
  // offset instead.
  return unit.skillblock_id1 ? gdTable::Instance()->SkillBlock.Item(unit.skillblock_id1) : nullptr;
}

const PickupBlock* blockBroughtBy(const PickupUnit& unit) {
  // The first row of this unit with an awake_cnt of 0 decides. If there is none, the null makes
  // the page show block_none on its block tab.
  for (const auto& row : gdTable::Instance()->AwakeGetSkillBlock)
    if (row.unit_id == unit.unit_id && row.awake_cnt == 0)
      return gdTable::Instance()->SkillBlock.Item(row.skillblock_id);
  return nullptr;
}

std::string nameWithReading(const PickupBlock& block) {
  const std::string name = block.name, reading = block.name_kana;
  // The reading is added just when it tells something new: name "A" with reading "B" gives "A
  // (B)", but an empty or equal reading gives "A".
  return reading.empty() || reading == name ? name : name + " (" + reading + ")";
}

// The farther a blow reaches, the farther back it begins.
Vec2 offsetForRange(int range_type) {
  // Types 0, 1 and 2 give -40, -80 and -120. Anything above 2 gives no offset at all, which is why
  // SetData maps an attack of type 3 to 2.
  return {range_type <= 2 ? -40.f * static_cast<float>(range_type + 1) : 0, 0};
}

// ---- what is seen

struct UIZinduPickupDetailItem : UIBase {
  struct Unit : UIBase {
    void SetData(const PickupUnit& unit) {
      using U = PickupUnit;
      // Pairs a child's path with the column shown there. Being static, the table is built on
      // first use and shared by the pages.
      static const ValueRows<U> rows{{"value_00", &U::lv_max}, {"value_01", &U::cost}, {"value_02", &U::pow},
                                     {"value_03", &U::tou},    {"value_04", &U::spd},  {"value_05", &U::hp},
                                     {"value_06", &U::mop},    {"value_07", &U::tec},  {"value_08", &U::sen},
                                     {"value_09", &U::men}};
      rows.Show(object(), unit);
      const auto write = [this](const char* path, const std::string& text) {
        object()->find(path)->get<Label>()->setText(text);
      };
      const std::string name2 = unit.name2;
      // The layout has one name part for units with a second name and one for those without. Both
      // get the first name, and just one is active.
      object()->find("name_only")->setActive(name2.empty());
      object()->find("name_hutatuna")->setActive(!name2.empty());
      write("name_only/label_11", unit.name1);
      write("name_hutatuna/label_11", unit.name1);
      write("name_hutatuna/label_11_b", name2);
      // Without a skill the name field carries the no-skill text, and the description is emptied
      // so that the layout's sample text doesn't stay.
      const PickupBlock* skill = skillOf(unit);
      write("label_12", skill ? nameWithReading(*skill) : gdTable::GetString(Text::ZINDU_PICKUP_NOSKILL));
      write("scrollview/label", skill ? BlockFacts::Fresh(*skill).Description(gdUserData::Belongings()) : "");
    }
  };

  struct Block : UIBase {
    Add<UISkillBlockInchip> _inchip{this, "slot_chip"};
    Get<SceneObject> _blockTF{this, "icon_block/block_00"};

    void SetData(const PickupBlock& block) {
      using B = PickupBlock;
      static const ValueRows<B> rows{
          {"value_00", &B::lv_max},
          {"label_02", [](const B& of) { return gdTable::GetString(typeText(of.type)); }},
          {"label_04", [](const B& of) { return gdSkillBlock::CommandTypeString(of.cmd_type); }},
          {"label_05", [](const B& of) { return std::string(of.name_kana); }},
          {"label_06", [](const B& of) { return std::string(of.name); }},
          {"value_01", [](const B& of) { return BlockFacts::TurnText(of.turn); }},
          {"value_02", &B::need_mop},
          {"label_07", [](const B& of) { return nameWithReading(of); }},
          {"scrollview/label",
           [](const B& of) { return BlockFacts::Fresh(of).Description(gdUserData::Belongings()); }}};
      rows.Show(object(), block);
      // Comes after the rows have been written: for a passive block some of the fields just filled
      // are hidden again, along with labels the rows don't touch.
      for (const char* ofActive : {"label_00", "label_03", "label_04", "value_00", "label_08", "value_01",
                                   "label_09", "value_02", "label_10"})
        object()->find(ofActive)->setActive(block.type != BlockFacts::Passive);
      _inchip->Init(block);
      // Each call creates another mesh in the slot, so SetData is meant to run once for a page, as
      // it does here.
      const auto mesh = UISkillBlockMesh::Create(_blockTF, 20);
      mesh->InitBlock_Small(block);
      mesh->FillSlot({66, 66});
    }

    // Any type other than the three named here is shown as a system block.
    static int typeText(int type) {
      return type == BlockFacts::Active    ? Text::SKILLBLOCK_TYPE_ACTIVE
             : type == BlockFacts::Passive ? Text::SKILLBLOCK_TYPE_PASSIVE
             : type == BlockFacts::Unit    ? Text::SKILLBLOCK_TYPE_UNIT
                                           : Text::SKILLBLOCK_TYPE_SYSTEM;
    }
  };

  Get<Sprite> _typeIcon{this, "status_icon"};
  Add<UIUnitRender> _unitTexRender{this, "panel"};
  Get<Picture> _unitTex{this, "panel/chara_image"};
  Add<UICommonButton> _btnMotionCheck{this, "check_btn/battlecheck_btn00"};
  Add<UICommonButton> _btnIllustBack{this, "check_btn/illustcheck_btn00"};
  Add<UICommonButton> _btnAttack{this, "check_btn/attack_btn00"};
  Add<UICommonButton> _btnSkill{this, "check_btn/skill_btn00"};
  Get<SceneObject> _rarity{this, "rarity"};
  Get<Toggle> _btnUnitDetail{this, "tab_btn/btn_unit"};
  Get<Toggle> _btnBlockDetail{this, "tab_btn/btn_block"};
  Add<Unit> _unitDetail{this, "tab_unit"};
  Add<Block> _blockDetail{this, "tab_block"};
  Get<SceneObject> _blockDetailNone{this, "block_none"};
  Get<SceneObject> _detailTF00{this, "tab_btn"};
  Get<SceneObject> _detailTF01{this, "waku_win"};
  Get<SceneObject> _actionTF{this, "tab_action"};
  Get<Picture> _actionTex{this, "tab_action/panel/chara_image"};
  // Together with the state of the block tab, these two decide what showTab makes visible.
  // _isBlock is true if the unit brings a block.
  bool _isDetailMode = true, _isBlock = false;

  // The screen is asked before the page goes to its motions, or back to its details.
  void SetData(int idx, const PickupUnit& unit, std::function<bool(bool detail)> modeChange) {
    for (const auto& tab : {_btnUnitDetail, _btnBlockDetail}) {
      // Gives each page a group of its own, 10 for the first page and 11 for the second, so that
      // choosing a tab on one page leaves the others alone.
      tab->group = idx + 10;
      tab->changed.subscribe(this, [this](bool) { showTab(); });
    }
    // Whether there is a block isn't known yet. The tabs are first laid out by ChangeMode(true) at
    // the end, when _isBlock is set.
    _btnUnitDetail->setSilently(true);
    _unitDetail->SetData(unit);
    const PickupBlock* block = blockBroughtBy(unit);
    _isBlock = block;
    if (block) _blockDetail->SetData(*block);
    // A rarity of 4 leaves children 0 to 3 active and turns off the rest.
    for (int star = 0; star < _rarity->childCount(); ++star)
      _rarity->child(star)->setActive(star < unit.rarity);
    _typeIcon->setSpriteName(gdUnit::getAtkAttrSpriteName(unit));
    ShowPicture(_unitTex, column(gdTable::Instance()->UnitResSet.Item(unit.unit_res_id),
                                 &Table::M_UnitResSetRow::illust));

    _unitTexRender->SetTexture(_actionTex);
    _unitTexRender->SetUnitData(unit.unit_id, false);
    const PickupBlock* skill = skillOf(unit);
    const auto* motion = skill ? gdTable::Instance()->WeaponMotion.Item(skill->weapon_type) : nullptr;
    playOnTap(_btnAttack, UIUnitRender::Attack, offsetForRange(unit.range_type == 3 ? 2 : unit.range_type));
    // The skill's offset comes from the motion of its weapon type, not from the unit's own range.
    // Without a skill or a motion row it stays at zero.
    playOnTap(_btnSkill, UIUnitRender::Skill, motion ? offsetForRange(motion->range_type) : Vec2());
    _btnSkill->setEnabled(unit.skillblock_id1 != 0);
    // One loop serves both buttons: false binds the one that leads to the motions, true the one
    // that leads back. If modeChange refuses, the page stays as it is.
    for (const bool detail : {false, true})
      (detail ? _btnIllustBack : _btnMotionCheck)->SetCallback([=, this] {
        if (modeChange(detail)) ChangeMode(detail);
      });
    ChangeMode(true);
  }

  void playOnTap(Ref<UICommonButton> button, UIUnitRender::AnimType motion, Vec2 offset) {
    button->SetCallback([=, this] {
      run(_unitTexRender->RoutineInitPlay(motion, false, offset, {0.8f, 0.8f}));
    });
  }

  void ChangeMode(bool isDetailMode) {
    // Has to be set before showTab and OnUpdate look at it. On the way to the motions the unit
    // starts with Wait; on the way back RemoveBare is called on the renderer.
    _isDetailMode = isDetailMode;
    _btnMotionCheck->SetActive(isDetailMode);
    _unitTex->object()->setActive(isDetailMode);
    for (const auto& part : {_detailTF00, _detailTF01}) part->setActive(isDetailMode);
    for (const auto& button : {_btnIllustBack, _btnAttack, _btnSkill}) button->SetActive(!isDetailMode);
    _actionTF->setActive(!isDetailMode);
    showTab();
    if (isDetailMode)
      _unitTexRender->RemoveBare(true);
    else
      run(_unitTexRender->RoutineInitPlay(UIUnitRender::Wait, true));
  }

  void showTab() {
    // At most one of the three parts is shown: the unit's details, the block's details, or
    // block_none when the unit brings no block. In motion mode all three are hidden.
    const bool onBlock = _isDetailMode && _btnBlockDetail->value();
    _unitDetail->SetActive(_isDetailMode && !onBlock);
    _blockDetail->SetActive(onBlock && _isBlock);
    _blockDetailNone->setActive(onBlock && !_isBlock);
  }

  void OnUpdate() override {
    // When an attack or skill motion has run out, this puts the unit into StandBy, so it doesn't
    // freeze on the last pose.
    if (!_isDetailMode && !_unitTexRender->IsAnimPlaying())
      run(_unitTexRender->RoutineInitPlay(UIUnitRender::StandBy, true));
  }
};

struct UIZinduPickupDetail : UIBase {
  Add<UICommonButton> _btnLeft{this, "arrow_panel/btn_arrow_l"};
  Add<UICommonButton> _btnRight{this, "arrow_panel/btn_arrow_r"};
  Get<SceneObject> _pageGrid{this, "page_list/anchor_pagecount"};
  Get<UIScrollViewEx> _scroll{this, "zindu_chara_list/scroll_view"};
  Add<UIPager> _pager{this, "zindu_chara_list/scroll_view/zindulist_sort"};
  // True from OnPage until OnStand. While it is set, modeChange turns down every request.
  bool IsScrollNow = false;

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_ZinduPickupDetail);
    int pages = 0;
    for (const std::uint16_t unit_id : featuredUnits()) {
      const auto* unit = gdTable::Instance()->Unit.Item(unit_id);
      // A unit without a row gets no page and no index. If the second of three ids is unknown, the
      // pages are 0 and 1, and SetPages gets 2.
      if (!unit) continue;
      const auto page = cmnUIUtility::CreatePrefab(Resource::ui_list_34, _pager->object());
      page->setName(formatText("pickup_{0}", unit_id));
      page->add<UIZinduPickupDetailItem>()->SetData(pages++, *unit,
                                                    [this](bool detail) { return modeChange(detail); });
    }
    _pager->SetMarks({_pageGrid, _btnLeft, _btnRight});
    _pager->SetPages(pages);
    _pager->OnPage = [this](int) { IsScrollNow = true; };
    _pager->OnStand = [this](int) { IsScrollNow = false; };
  }

  // A page that plays motions stays where it is.
  bool modeChange(bool detail) {
    if (IsScrollNow) return false;
    // The parent is the panel that holds both arrows, so one call hides the two. With scrolling
    // off as well, the page can't be left until its details are back.
    _btnLeft->object()->parent()->setActive(detail);
    _scroll->setEnabled(detail);
    return true;
  }
};
PART(UIZinduPickupDetail);

class UIZinduPickupDetailView : public UIView {
  Task<> Load() override {
    gsDownload::Gather gather;
    for (const std::uint16_t unit_id : featuredUnits()) gather.AddUnit(unit_id);
    // The base Load waits for the download, so the units' resources are on the device before it
    // goes on.
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }
};
PART(UIZinduPickupDetailView);

}  // namespace
