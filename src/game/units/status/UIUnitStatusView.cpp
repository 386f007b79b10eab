// One companion: its illustration, and the status window with what it is, can do and gives.
#include "game/units/status/UIUnitStatusView.h"

#include "app/input/bsInputTouch.h"
#include "data/gdRequest.h"
#include "data/gdUserDataUnit.h"
#include "engine/touch/DragObject.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/items/RewardDialog.h"
#include "game/status/UIStatusWindow.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/UnitFacts.h"
#include "game/units/enhance/UIUnitEnhanceView.h"
#include "rules/Growth.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_UnitReward.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/ValueRows.h"

namespace {

using Table::M_UnitRow;

// ---- what the pages say

UIStatus_Status::Values valuesOf(const gdUnit& unit) {
  const auto text = [](auto number) { return std::to_string(number); };
  const BasicStatus is = unit.basic_status();
  // The values go by position, so their order here must stay that of UIStatus_Status::Values, or
  // numbers appear under the wrong labels.
  return {text(is.HP),
          text(is.MOP),
          text(unit.getChargeMOP()),
          qelTypeNameOf(*unit.Master()),
          text(is.Power),
          text(is.Toughness),
          text(is.Speed),
          text(is.Technique),
          text(is.Sense),
          text(is.Mental)};
}

std::vector<UIStatus_Skill::Skill> skillsOf(const M_UnitRow& master) {
  std::vector<UIStatus_Skill::Skill> skills;
  // An id of 0 or one missing from the table is left out, so the list may be shorter than three
  // but has no gaps.
  for (const auto id : {master.skillblock_id1, master.skillblock_id2, master.skillblock_id3})
    if (const auto* block = id ? gdTable::Instance()->SkillBlock.Item(id) : nullptr)
      skills.push_back({.name = block->name,
                        .ruby = block->name_kana,
                        .cost = std::to_string(block->need_mop),
                        .turn = block->turn,
                        .icon = block->icon,
                        .tap = [id] { RewardCategory::DialogOpen(RewardCategory::RC_Block, id, 1); }});
  return skills;
}

// One from the start, and one with each of the first four awakenings.
std::vector<UIStatus_Special::SkillSet> skillSetsOf(const gdUnit& unit) {
  using SkillSet = UIStatus_Special::SkillSet;
  const M_UnitRow& master = *unit.Master();
  const std::pair<std::uint32_t, std::string> all[] = {
      {master.init_skillset_id, master.init_skill_description},
      {master.aw_skillset_id1, master.aw1_skill_description},
      {master.aw_skillset_id2, master.aw2_skill_description},
      {master.aw_skillset_id3, master.aw3_skill_description},
      {master.aw_skillset_id4, master.aw4_skill_description}};
  std::vector<SkillSet> sets;
  // The index is the number of awakenings needed: with awake_cnt 2, entries 0 to 2 are open and 3
  // and 4 locked. An entry without an id is skipped but still counts, so the later ones keep their
  // thresholds.
  for (int awake = 0; awake < std::ssize(all); ++awake)
    if (const auto& [id, description] = all[awake]; id != 0)
      sets.push_back(
          {description, unit.awake_cnt >= awake ? SkillSet::Skill : SkillSet::Locked, [text = description] {
             // The text is copied into the callback, since the array it comes from is gone by the
             // time of a tap.
             UIDialogHolder::Open({Dialog::UNIT_SKILLSET_DESCRIPTION, {text}});
           }});
  return sets;
}

template <class Rows>
auto rowsOf(const Rows& table, const gdUnit& unit) {
  // Pointers to the table's own rows, in the table's order. They hold only as long as the table
  // stays as it is.
  std::vector<decltype(&*table.begin())> rows;
  for (const auto& row : table)
    if (row.unit_id == unit.unit_id) rows.push_back(&row);
  return rows;
}

// ---- what is seen

// Something that the companion gives or teaches. All its marks and notes begin hidden.
struct UIUnitStatus_Item : UIBase {
  Add<UICommonButton> _btn{this, ""};
  Get<Picture> _tex{this, "reward_icon/icon/ic"};
  Get<Label> _name{this, "label_01"};
  Get<Label> _typeText{this, "label_02"};
  Get<SceneObject> _doneIcon{this, "lean_done_icon"};
  Get<SceneObject> _targetIcon{this, "lean_target_icon"};
  Get<SceneObject> _nextIcon{this, "next_learn_icon"};
  Get<SceneObject> _lockIcon{this, "lock_icon"};
  Get<SceneObject> _percent{this, "label_syutoku"};
  Get<Label> _percentNum{this, "label_syutoku/label_syutoku_num"};
  Get<SceneObject> _restAwake{this, "label_hituyoukakusei_01"};
  Get<Label> _restAwakeNum{this, "label_hituyoukakusei_01/label_syutoku_num"};
  Get<SceneObject> _awakeFinish{this, "label_hituyoukakusei_02"};

  // Touches none of the marks for learning, so they stay hidden for a reward.
  void SetData(const Table::M_UnitRewardRow& reward) {
    using Category = Table::eM_UnitRewardRewardCategory;
    _name->setText(RewardCategory::GetNameAndNum(reward.type, reward.value, reward.num, 15));
    ShowPicture(_tex, RewardCategory::GetIconResourceId(reward.type, reward.value));
    if (reward.category == Category::eFriendlyReward)
      _typeText->setText(gdTable::GetString(Text::UNIT_REWARDTYPE_FRIENDRY));
    if (reward.category == Category::eAwakeReward)
      _typeText->setText(gdTable::GetString(Text::UNIT_REWARDTYPE_AWAKE));
    _btn->SetCallback([reward] { RewardCategory::DialogOpen(reward.type, reward.value, reward.num); });
  }

  // Blocks are taught in their order; `number` counts from 1.
  void SetData(const Table::M_AwakeGetSkillBlockRow& block, int number, const gdUnit& unit) {
    const bool isDue = unit.awake_cnt >= block.awake_cnt;
    // How far the block is from the last one learnt. With get_num 2, blocks 1 and 2 are done, 3 is
    // the target, 4 the next, and 5 and later are locked. A block that still needs awakenings is
    // locked whatever its number.
    const int ahead = number - unit.get_num;
    const double chance = rules::inspire(block, unit.friendly, unit.Master()->friendly_max);
    _name->setText(RewardCategory::GetName(RewardCategory::RC_Block, block.skillblock_id, 0));
    _restAwake->setActive(!isDue);
    // A block needing 5 awakenings shows 2 to a companion with 3. For one that is due the number
    // means nothing, but its label is hidden.
    _restAwakeNum->setText(std::to_string(block.awake_cnt - unit.awake_cnt));
    _percent->setActive(isDue && ahead == 1);
    // The step through float mends products that fall just short: 100 * 0.29 is 28.999999999999996
    // as a double and would be cut to 28, but becomes 29 as a float. Real fractions are still cut,
    // 33.7 to 33.
    _percentNum->setText(std::to_string(static_cast<int>(static_cast<float>(100 * chance))));
    // For blocks that have the awakenings they need but must wait for an earlier one to be learnt.
    _awakeFinish->setActive(isDue && ahead > 1);
    (!isDue || ahead > 2 ? _lockIcon
     : ahead == 2        ? _nextIcon
     : ahead == 1        ? _targetIcon
                         : _doneIcon)
        ->setActive(true);
    _btn->SetCallback(
        [id = block.skillblock_id] { RewardCategory::DialogOpen(RewardCategory::RC_Block, id, 1); });
  }
};

// The illustration over the whole screen, to be moved and pinched.
struct UIUnitStatusDetail : UIModalBase {
  Add<UICommonButton> _close{this, "bg/status_chr_tex"};
  // The same object as _close: a tap on it closes the window, a drag moves it. Pinching scales the
  // child below it instead.
  Get<DragObject> _unitTexDragObj{this, "bg/status_chr_tex"};
  Get<SceneObject> _unitTexTF{_close, "ui_chr_tex"};
  Get<Picture> _unitTex{_close, "ui_chr_tex/chara"};
  float _beginTexScale = 1;

  void OnAwake() override {
    _close->SetCallback([this] { Close(); });
    // Several touches count only while this window exists; OnDestroy turns them off again.
    bsInputTouch::MultiTouchEnabled(true);
    const auto touch = bsInputTouch::Instance();
    touch->OnPinchBegin.subscribe(this, [this](float) {
      // Pinches report their scale against their own beginning, so the size at that moment is kept
      // as the base. Multiplying the current size each time would let it run away.
      _beginTexScale = _unitTexTF->scale().x;
      // Two fingers would otherwise drag the picture while they scale it. OnPinchEnd gives
      // dragging back.
      _unitTexDragObj->setEnabled(false);
    });
    // Begun at 0.8, a pinch of 2 would give 1.6 and is held at 1, and one of 0.5 would give 0.4
    // and is held at 0.5.
    touch->OnPinch.subscribe(
        this, [this](float scale) { _unitTexTF->setScale(std::clamp(_beginTexScale * scale, 0.5f, 1.f)); });
    touch->OnPinchEnd.subscribe(this, [this] { _unitTexDragObj->setEnabled(true); });
  }

  void OnDestroy() override { bsInputTouch::MultiTouchEnabled(false); }
};

struct UIUnitStatusLeft : UIBase {
  Add<UICommonButton> _btnEnhance{this, "equip_left/btn_pow_up"};
  Add<UICommonButton> _btnDetail{this, "equip_left/btn_detail"};
  Get<Picture> _tex{this, "equip_left/unit0/texture"};

  void OnAwake() override { gsTutorial::RegistLockButton(TLF_UnitPowerUp, _btnEnhance); }
};

// The window itself. Init fills the header and the pages from one unit and then adds the left
// part, a prefab of its own, with the illustration and the two buttons.
struct UIUnitStatus : UIStatusWindow {
  Add<UITweenManager> _tween{this, "main_window"};
  Get<Sprite> _typeIcon{this, "main_window/icon_type"};
  Get<Slider> _exp{this, "main_window/exp"};
  Get<Slider> _friendly{this, "main_window/sinmitudo_gauge"};
  Get<SceneObject> oneName_{this, "main_window/name_only"};
  Get<SceneObject> twoNames_{this, "main_window/name_hutatuna"};

  UIUnitStatus() {
    // These two members come from UIStatusWindow. Here they are the tab and page for what the
    // companion gives and teaches, which fillPages fills.
    _btnLast.bind(this, "main_window/tab/btn_get_item");
    _last.bind(this, "main_window/tab_get_item");
  }

  // Without `enhance` there is no button for it.
  void Init(const gdUnit& unit, UICommonButton::OnTap enhance) {
    _tween->InitFromObject(_tween->object(), false);
    _tween->playOnce(0);
    SetPageGuide(Text::VIEWCOMMENT_UnitStatus);
    showHeader(unit);
    fillPages(unit);
    SelectFirstTab();

    const auto layout = cmnUIUtility::CreatePrefab(Resource::ui_status_unit_status_left, object());
    // The prefab is made with a layer of its own and has to take over the window's to be drawn
    // along with it.
    layout->setLayerOfTree(object()->layer());
    const auto left = layout->add<UIUnitStatusLeft>();
    ShowPicture(left->_tex, illustOf(unit));
    // Must come before the next line, which moves the callback away and leaves nothing to test.
    left->_btnEnhance->SetActive(bool(enhance));
    left->_btnEnhance->SetCallback(std::move(enhance));
    // Only the illustration's number is captured, so the button doesn't depend on the unit passed
    // to Init.
    left->_btnDetail->SetCallback([illust = illustOf(unit)] {
      ShowPicture(UIModalBase::Create<UIUnitStatusDetail>(Resource::ui_status_unit_detail)->_unitTex, illust);
    });
  }

  void showHeader(const gdUnit& unit) {
    const auto ofMaster = [](auto field) {
      return [field](const gdUnit& one) { return one.Master()->*field; };
    };
    const auto nameOf = [](auto field) {
      return [field](const gdUnit& one) { return std::string(one.Master()->*field); };
    };
    // Built once, at the first call, and used for all later units. The rows may therefore hold
    // fields and functions but nothing of the unit at hand, which Show receives each time.
    static const ValueRows<gdUnit> rows{
        {"name_only/label_11", nameOf(&M_UnitRow::name1)},
        {"name_hutatuna/label_11", nameOf(&M_UnitRow::name1)},
        {"name_hutatuna/label_11_b", nameOf(&M_UnitRow::name2)},
        {"label_lv/label_num_00", &gdUnit::lv},
        {"label_lv/label_num_01", &gdUnit::lv_max},
        {"label_num_00", ofMaster(&M_UnitRow::rarity)},
        {"cost/label_num_01", &gdUnit::getCost},
        {"kakusei/label_num_01", &gdUnit::awake_cnt},
        {"kakusei/label_num_02", ofMaster(&M_UnitRow::awake_max)},
    };
    const M_UnitRow& master = *unit.Master();
    rows.Show(_tween->object(), unit);
    // name1 was written into both layouts above, and this shows the one that fits: name_only when
    // there is no second name, otherwise name_hutatuna.
    oneName_->setActive(std::string(master.name2).empty());
    twoNames_->setActive(!oneName_->isActive());
    _typeIcon->setSpriteName(unit.getAtkAttrSpriteName());
    // A level without a row in the growth table shows an empty bar, and ExpPercentage isn't asked.
    _exp->setValue(rules::levelRow(*gdTable::Instance(), master.lv_type, unit.lv) ? unit.ExpPercentage(0)
                                                                                  : 0);
    // 30 of 120 fills a quarter, and 1.f keeps the division from being one of whole numbers. At or
    // above the maximum the bar is full, which also covers a maximum of 0 without dividing by it.
    _friendly->setValue(unit.friendly < master.friendly_max ? 1.f * unit.friendly / master.friendly_max : 1);
  }

  void fillPages(const gdUnit& unit) {
    const M_UnitRow& master = *unit.Master();
    _status->Show(valuesOf(unit));
    _qel->Show({master.qel_enha_lv, master.qel_trans_lv, master.qel_emit_lv, master.qel_conj_lv,
                master.qel_mani_lv, master.qel_spec_lv});
    _skill->Show(skillsOf(master));
    _special->Show(skillSetsOf(unit));

    const auto rewards = rowsOf(gdTable::Instance()->UnitReward, unit);
    const auto blocks = rowsOf(gdTable::Instance()->AwakeGetSkillBlock, unit);
    // Rewards and blocks share one list, rewards first. With 3 rewards and 2 blocks, count is 5,
    // and index 3 is blocks[0], shown as number 1.
    const int first = std::ssize(rewards), count = first + std::ssize(blocks);
    _last->Show<UIUnitStatus_Item>(Resource::ui_list_26, "list_reward_{0:D2}", 3, count,
                                   [&](auto& cell, int index) {
                                     if (index < first) return cell.SetData(*rewards[index]);
                                     cell.SetData(*blocks[index - first], index - first + 1, unit);
                                   });
  }
};
PART(UIUnitStatus);

}  // namespace

// ---- what happens

bool UIUnitStatusView::Open(const gdUnit& unit, bool isEnhanceEnable) {
  // The view has to agree before anything is handed over. If it refuses, Target and
  // IsEnhanceEnable stay as they were, and no later Load picks up this unit.
  if (!Holder()->ChangeView(View::UIUnitStatusView)) return false;
  Target = unit;
  IsEnhanceEnable = isEnhanceEnable;
  return true;
}

Task<> UIUnitStatusView::Load() {
  if (Target && !IsFromTheBackButton()) {
    // Takes the handed-over values and empties them, so that they serve one opening only. On the
    // way back the view keeps the _target it already had.
    _target = std::exchange(Target, {});
    _isEnhanceEnable = std::exchange(IsEnhanceEnable, false);
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUnit(gather, _target->unit_id);
    // Waits until the unit's resources are there before the view goes on loading, because OnStart
    // shows the illustration.
    co_await gsDownload::CheckAndDownload(gather);
  }
  co_await UIView::Load();
}

void UIUnitStatusView::OnStart() {
  // Nothing to show without a unit or its master row, which the window reads without asking again.
  if (!_target || !_target->Master()) return Holder()->BackViewSoon();
  // It may have grown while the player was elsewhere; one from the library isn't theirs.
  const gdUnit* own = gdUserData::Unit().Character.find(_target->unit_id);
  // in_date tells the player's own companion from another record with the same unit_id. It is
  // copied, so the view doesn't hold on to the player's data.
  if (IsFromTheBackButton() && own && own->in_date == _target->in_date) _target = *own;
  UICommonButton::OnTap onEnhance;
  if (_isEnhanceEnable) onEnhance = [this] { enhance(); };
  Show<UIUnitStatus>(Resource::ui_status_unit_status)->Init(*_target, onEnhance);
}

void UIUnitStatusView::enhance() {
  // A companion away on a request can't be enhanced: the player gets a message and stays here.
  // Otherwise the enhance view opens, and after the way back OnStart shows the companion as it has
  // grown.
  if (gdUserData::Request().IsAway(_target->unit_id))
    UIDialogHolder::Open(Dialog::UNIT_ENHANCE_ERROR_IRAI);
  else
    UIUnitEnhanceView::Open(_target->unit_id);
}

PART(UIUnitStatusView);
