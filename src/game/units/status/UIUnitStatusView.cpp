// One companion: its illustration, and the status window with what it is, can do and gives.
#include "game/units/status/UIUnitStatusView.h"

#include "app/input/bsInputTouch.h"
#include "data/gdRequest.h"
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
  for (int awake = 0; awake < std::ssize(all); ++awake)
    if (const auto& [id, description] = all[awake]; id != 0)
      sets.push_back(
          {description, unit.awake_cnt >= awake ? SkillSet::Skill : SkillSet::Locked, [text = description] {
             UIDialogHolder::Open({Dialog::UNIT_SKILLSET_DESCRIPTION, {text}});
           }});
  return sets;
}

template <class Rows>
auto rowsOf(const Rows& table, const gdUnit& unit) {
  std::vector<decltype(&*table.begin())> rows;
  for (const auto& row : table)
    if (row.unit_id == unit.unit_id) rows.push_back(&row);
  return rows;
}

// ---- what is seen

// Something that the companion gives or teaches. All its marks and notes begin hidden.
struct UIUnitStatus_Item : UIBase {
  Ref<UICommonButton> _btn;
  Ref<Picture> _tex;
  Ref<Label> _name, _typeText, _percentNum, _restAwakeNum;
  Ref<SceneObject> _doneIcon, _targetIcon, _nextIcon, _lockIcon, _percent, _restAwake, _awakeFinish;

  const Bindings& GetInitialData() const override {
    using Self = UIUnitStatus_Item;
    static const Bindings all{
        Bind::add("", &Self::_btn),
        Bind::get("reward_icon/icon/ic", &Self::_tex),
        Bind::get("label_01", &Self::_name),
        Bind::get("label_02", &Self::_typeText),
        Bind::get("lean_done_icon", &Self::_doneIcon),
        Bind::get("lean_target_icon", &Self::_targetIcon),
        Bind::get("next_learn_icon", &Self::_nextIcon),
        Bind::get("lock_icon", &Self::_lockIcon),
        Bind::get("label_syutoku", &Self::_percent),
        Bind::get("label_syutoku/label_syutoku_num", &Self::_percentNum),
        Bind::get("label_hituyoukakusei_01", &Self::_restAwake),
        Bind::get("label_hituyoukakusei_01/label_syutoku_num", &Self::_restAwakeNum),
        Bind::get("label_hituyoukakusei_02", &Self::_awakeFinish),
    };
    return all;
  }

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
    const int ahead = number - unit.get_num;
    const double chance = rules::inspire(block, unit.friendly, unit.Master()->friendly_max);
    _name->setText(RewardCategory::GetName(RewardCategory::RC_Block, block.skillblock_id, 0));
    _restAwake->setActive(!isDue);
    _restAwakeNum->setText(std::to_string(block.awake_cnt - unit.awake_cnt));
    _percent->setActive(isDue && ahead == 1);
    _percentNum->setText(std::to_string(static_cast<int>(static_cast<float>(100 * chance))));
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
  Ref<UICommonButton> _close;
  Ref<DragObject> _unitTexDragObj;
  Ref<SceneObject> _unitTexTF;
  Ref<Picture> _unitTex;
  float _beginTexScale = 1;

  const Bindings& GetInitialData() const override {
    using Self = UIUnitStatusDetail;
    static const Bindings all{
        Bind::below("bg/status_chr_tex"),
        Bind::add("", &Self::_close),
        Bind::get("", &Self::_unitTexDragObj),
        Bind::get("ui_chr_tex", &Self::_unitTexTF),
        Bind::get("ui_chr_tex/chara", &Self::_unitTex),
    };
    return all;
  }

  void OnAwake() override {
    _close->SetCallback([this] { Close(); });
    bsInputTouch::MultiTouchEnabled(true);
    const auto touch = bsInputTouch::Instance();
    touch->OnPinchBegin.subscribe(this, [this](float) {
      _beginTexScale = _unitTexTF->scale().x;
      _unitTexDragObj->setEnabled(false);
    });
    touch->OnPinch.subscribe(
        this, [this](float scale) { _unitTexTF->setScale(std::clamp(_beginTexScale * scale, 0.5f, 1.f)); });
    touch->OnPinchEnd.subscribe(this, [this] { _unitTexDragObj->setEnabled(true); });
  }

  void OnDestroy() override { bsInputTouch::MultiTouchEnabled(false); }
};

struct UIUnitStatusLeft : UIBase {
  Ref<UICommonButton> _btnEnhance, _btnDetail;
  Ref<Picture> _tex;

  const Bindings& GetInitialData() const override {
    using Self = UIUnitStatusLeft;
    static const Bindings all{Bind::below("equip_left"), Bind::add("btn_pow_up", &Self::_btnEnhance),
                              Bind::add("btn_detail", &Self::_btnDetail),
                              Bind::get("unit0/texture", &Self::_tex)};
    return all;
  }

  void OnAwake() override { gsTutorial::RegistLockButton(TLF_UnitPowerUp, _btnEnhance); }
};

struct UIUnitStatus : UIStatusWindow {
  Ref<UITweenManager> _tween;
  Ref<Sprite> _typeIcon;
  Ref<Slider> _exp, _friendly;
  Ref<SceneObject> oneName_, twoNames_;

  const Bindings& GetInitialData() const override {
    using Self = UIUnitStatus;
    static const Bindings all{
        Bind::below("main_window", Pages("btn_get_item", "tab_get_item")),
        Bind::below("main_window"),
        Bind::add("", &Self::_tween),
        Bind::get("icon_type", &Self::_typeIcon),
        Bind::get("exp", &Self::_exp),
        Bind::get("sinmitudo_gauge", &Self::_friendly),
        Bind::get("name_only", &Self::oneName_),
        Bind::get("name_hutatuna", &Self::twoNames_),
    };
    return all;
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
    layout->setLayerOfTree(object()->layer());
    const auto left = layout->add<UIUnitStatusLeft>();
    ShowPicture(left->_tex, illustOf(unit));
    left->_btnEnhance->SetActive(bool(enhance));
    left->_btnEnhance->SetCallback(std::move(enhance));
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
    oneName_->setActive(std::string(master.name2).empty());
    twoNames_->setActive(!oneName_->isActive());
    _typeIcon->setSpriteName(unit.getAtkAttrSpriteName());
    _exp->setValue(rules::levelRow(*gdTable::Instance(), master.lv_type, unit.lv) ? unit.ExpPercentage(0)
                                                                                  : 0);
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
  if (!Holder()->ChangeView(View::UIUnitStatusView)) return false;
  Target = unit;
  IsEnhanceEnable = isEnhanceEnable;
  return true;
}

Task<> UIUnitStatusView::Load() {
  if (Target && !IsFromTheBackButton()) {
    _target = std::exchange(Target, {});
    _isEnhanceEnable = std::exchange(IsEnhanceEnable, false);
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUnit(gather, _target->unit_id);
    co_await gsDownload::CheckAndDownload(gather);
  }
  co_await UIView::Load();
}

void UIUnitStatusView::OnStart() {
  if (!_target || !_target->Master()) return Holder()->BackViewSoon();
  UICommonButton::OnTap onEnhance;
  if (_isEnhanceEnable) {
    onEnhance = [this] { enhance(); };
    // It may have grown since it was handed over.
    if (const gdUnit* now = gdUserData::Unit().Character.find(_target->unit_id)) _target = *now;
  }
  Show<UIUnitStatus>(Resource::ui_status_unit_status)->Init(*_target, onEnhance);
}

void UIUnitStatusView::enhance() {
  if (gdUserData::Request().IsAway(_target->unit_id))
    UIDialogHolder::Open(Dialog::UNIT_ENHANCE_ERROR_IRAI);
  else
    UIUnitEnhanceView::Open(_target->unit_id);
}

PART(UIUnitStatusView);
