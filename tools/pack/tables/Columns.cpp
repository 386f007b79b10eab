/*
 * Tells, for a column written as "Table.column", by which names its numbers can be written and in
 * which other columns they have to stand. The knowledge lies in two constant lists of patterns,
 * and the functions only search them and keep nothing between calls. namesIn asks the list of
 * names first and, when nothing fits, follows a reference to the column it points to. numberOf
 * builds on that to turn a single name into its number. referencesOf gathers the references of a
 * column with their conditions, which the caller has to test, since only the caller has the row.
 */
#include "tools/pack/tables/Columns.h"

#include "engine/base/Pattern.h"
#include "engine/base/Text.h"
#include "tables/ResourceId.h"
#include "tables/ids/Skills.h"
#include "tables/ids/Values.h"
#include "tables/ids/eBattleSETable.h"
#include "tables/ids/eDialogDataTable.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eM_GVGBtlLogTxt.h"
#include "tables/ids/eM_Resource.h"
#include "tables/ids/eMasterInfoTable.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/ids/eSoundSETable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/ids/eStringTable.h"
#include "tables/ids/eViewSettingsTable.h"
#include "tables/ids/eWebViewTable.h"

using namespace Table;

namespace {

// The first that fits counts: "#" is a digit, "*" anything.

struct Named {
  // The column is a pattern, not a plain name. The names are a view of constant text, as the array
  // below is constexpr, so namesIn can hand them out without a copy and they stay valid for good.
  std::string_view column, names;
};
// namesIn stops at the first pattern that fits, so a narrow pattern has to stand before a wide one
// that would also take its column; the wide "M_*" patterns therefore stand near the end. A "#"
// needs its digit: "M_Code.mate_type2" fits "M_Code.mate_type#", but "M_Code.mate_type" doesn't. A
// column whose names are those of the column it refers to needs no entry here, because namesIn
// finds them through `referring`.
constexpr Named named[] = {
    {"BattleSETable.key", eBattleSETable::names},
    {"DialogDataTable.key", eDialogDataTable::names},
    {"DialogDataTable.display_caption", eDialogDataTableCaptionState::names},
    {"DialogDataTable.mode", eDialogDataTableButtonMode::names},
    {"DialogDataTable.*_col", eDialogDataTableButtonColor::names},
    {"DialogDataTable.close_mode", eDialogDataTableCloseButtonMode::names},
    {"DialogInputTable.key", eDialogInputTable::names},
    {"HomeBannerTable.location", eHomeBannerTableLocation::names},
    {"HomeBannerTable.act_type", eHomeBannerTableActionType::names},
    {"MasterInfoTable.key", eMasterInfoTable::names},
    {"SoundBGMTable.key", eSoundBGMTable::names},
    {"SoundSETable.key", eSoundSETable::names},
    {"SoundSETable.group_id", eSoundSETableGroupID::names},
    {"StaminaRecoveryTable.type", eStaminaRecoveryTableType::names},
    {"StatusCodeTable.key", eStatusCodeTable::names},
    {"StatusCodeTable.behaviorType", eStatusCodeTableBehaviorType::names},
    {"StringTable.key", eStringTable::names},
    {"TutorialAdvTable.id", eIdTutorialAdv::names},
    {"TutorialDialogTable.dialog_id", eIdTutorialDialog::names},
    {"TutorialFlowTable.id", eIdTutorial::names},
    {"TutorialFlowTable.type", eTutorialFlowTableTutorialType::names},
    {"TutorialFlowTable.dialog_id", eIdTutorialDialog::names},
    {"TutorialFlowTable.adv_id", eIdTutorialAdv::names},
    {"TutorialFlowTable.already_type", eTutorialFlowTableAlreadyType::names},
    {"TutorialFlowTable.play_version", eTutorialFlowTablePlayVersion::names},
    {"ViewResourceTable.defaultEnabled", eViewSettingsTableState::names},
    {"ViewSettingsTable.key", eViewSettingsTable::names},
    {"ViewSettingsTable.loadingMode", eViewSettingsTableLoadingMode::names},
    {"ViewSettingsTable.bg_visible", eViewSettingsTableState::names},
    {"ViewSettingsTable.fade_mode", eViewSettingsTableFadeMode::names},
    {"ViewSettingsTable.erase_history", eViewSettingsTableHistoryMode::names},
    {"WebViewTable.key", eWebViewTable::names},

    {"M_Assetbundle.attr", eM_AssetbundleAttr::names},
    {"M_AvatarQelType.qel_*_sp", eM_AvatarQelTypePointType::names},
    {"M_Code.gene_type", eM_CodeGeneType::names},
    {"M_Code.mate_type#", eM_CodeMateType::names},
    {"M_Effect.id", eM_EffectEEffectID::names},
    {"M_Effect.category", eM_EffectEEffectCategory::names},
    {"M_Effect.type", eM_EffectEEffectType::names},
    {"M_EffectContent.atk_attr", eM_EffectContentEAttribute::names},
    {"M_EffectContent.atk_calc_type", eM_EffectContentEAttackCalcType::names},
    {"M_EffectContent.def_calc_type", eM_EffectContentEDefenceCalcType::names},
    {"M_Equip.type", eM_EquipEquipType::names},
    {"M_Equip.detail_type", eM_EquipDetailType::names},
    {"M_Equip.atk_attr", eM_EquipAttackAttributeType::names},
    {"M_Equip.ref_param", eM_EquipBasicParamType::names},
    {"M_Equip.lv_equip_type", eID_LvEquipType::names},
    {"M_Filter.type", eM_FilterFilterType::names},
    {"M_FixedMessage.message_type", eM_FixedMessageType::names},
    {"M_GVGBtl*.btl_grp", eID_GvGBattleGroup::names},
    {"M_GVGBtl.time_grp", eM_GVGBtlTimeZone::names},
    {"M_GVGBtlLogTxt.gvg_btl_log_txt_id", eM_GVGBtlLogTxt::names},
    {"M_GVGClass.class_id", eM_GVGClassType::names},
    {"M_GVGClassReward.category", eM_GVGClassRewardRewardType::names},
    {"M_Item.category", eM_ItemCategory::names},
    {"M_Item.growth_type", eM_ItemBuildType::names},
    {"M_LvEquipParam.lv_equip_type", eID_LvEquipType::names},
    {"M_MissionArea.type", eM_MissionAreaMissionType::names},
    {"M_MissionAreaCondition.condition_identification", eM_MissionAreaConditionidType::names},
    {"M_MissionAreaCondition.condition_type", eM_MissionAreaConditionConditionType::names},
    {"M_MissionClearReward.difficulty", eM_MissionClearRewardMissonDiff::names},
    {"M_MissionClearReward.assessment_rank", eM_MissionClearRewardResultRank::names},
    {"M_MissionJoinConditions.join_condition_type", eM_MissionJoinConditionsJoinType::names},
    {"M_MissionJoinConditions.join_condition_judge_type", eM_MissionJoinConditionsJudgeType::names},
    {"M_MissionWave.difficulty", eM_MissionWaveMissonDiff::names},
    {"M_Quiz.qel_type_*", eM_QuizQelType::names},
    {"M_Rarity.key", eM_Rarity::names},
    {"M_RequestReward.success_type", eM_RequestRewardSuccessType::names},
    {"M_RequestSuccess.condition_type", eM_RequestSuccessSuccessType::names},
    {"M_RequestSuccess.request_condition_judge_type", eM_RequestSuccessJudgeType::names},
    {"M_Resource.resource_id", eM_Resource::names},
    {"M_Resource.preload", eM_ResourcePreload::names},
    {"M_SkillBlock.type", eM_SkillBlockBlockType::names},
    {"M_SkillBlock.any_tgt_type", eM_SkillBlockTargetType::names},
    {"M_SkillBlock.voice", eM_SkillBlockVoiceType::names},
    {"M_SkillBlock.slot*_release", eM_SkillBlockSlotReleaseType::names},
    {"M_SkillTarget.tgt_team", eM_TeamTargetESkillTargetTeam::names},
    {"M_SkillTarget.tgt_type#", eM_TargetFilterESkillTarget::names},
    {"M_TargetFilter.id", eM_TargetFilterESkillTarget::names},
    {"M_TeamTarget.id", eM_TeamTargetESkillTargetTeam::names},
    {"M_Unit.atk_attr", eM_UnitAtkAttr::names},
    {"M_Unit.btl_type", eM_UnitBattleType::names},
    {"M_Unit.range_type", eM_UnitRangeType::names},
    {"M_UnitCutin.*voice", eID_UnitVoice::names},
    {"M_UnitReward.category", eM_UnitRewardRewardCategory::names},
    {"M_WeaponMotion.weapon_type", eID_WeaponType::names},
    {"M_WeaponMotion.range_type", eM_WeaponMotionRangeType::names},

    {"M_*Reward*.type", eID_ResourceCategory::names},
    {"M_MissionTreasure.type", eID_ResourceCategory::names},
    {"M_*.alc_pt_type", eID_LvAlcPtType::names},
    {"M_*_alc_pt_type", eID_LvAlcPtType::names},
    {"M_*.cmd_type", eID_CommandType::names},
    {"M_*.disp_cmd_type", eID_CommandType::names},
    {"M_*.lv_type", eID_LvType::names},
    {"M_*.lv_param_skillblock_type", eID_LvParamSkillBlockType::names},
    {"M_*.qel_type", eID_QelType::names},
    {"M_AvatarQelType.avatar_qel_type_id", eID_QelType::names},
};

// In `when`, "#" is the digit of the column itself.
struct Referring {
  // The column is a pattern again, while the target is the full name of a single column. `when` is
  // a column of the same row, without its table. Left empty, the reference holds for every row and
  // `is` plays no part.
  std::string_view column, target, when = {};
  // The number that the `when` column must have for this entry to count. Entries that share column
  // and `when` but differ here make a choice: M_Code.gene_id is looked up in M_Item.item_id or in
  // M_Equip.equip_id, as gene_type says. A row for which no entry counts isn't checked.
  int is = 0;
};
// Unlike in `named`, all entries that fit are gathered, but their order still matters, because the
// check of a row takes the first whose condition holds. That is why M_Effect.value with its empty
// target has to stand before the "*.value" entries: it has no condition, so it is taken first and
// ends the check. Further down, the numbers there could be looked up in M_Unit or M_Item,
// depending on the type of the row. "slot#" and "slot##" are two entries since each "#" takes one
// digit: slot1 fits the first, slot10 the second.
constexpr Referring referring[] = {
    {"EffUiTable.resID", "M_Resource.resource_id"},
    {"BattleSETable.se_id", "SoundSETable.key"},
    {"HomeBannerTable.view_id", "ViewSettingsTable.key"},
    {"TutorialDialogTable.res_id", "M_Resource.resource_id"},
    {"TutorialAdvTable.res_id", "M_Resource.resource_id"},
    {"TutorialFlowTable.dialog_id", "TutorialDialogTable.dialog_id"},
    {"TutorialFlowTable.adv_id", "TutorialAdvTable.id"},
    {"ViewSettingsTable.bgm", "SoundBGMTable.key"},
    {"ViewResourceTable.ViewId", "ViewSettingsTable.key"},
    {"ViewResourceTable.resId", "M_Resource.resource_id"},
    {"*.title_id", "StringTable.key"},
    {"*.resource_id", "M_Resource.resource_id"},

    {"M_Assetbundle.asset_group_id", "M_AssetGroup.asset_group_id"},
    {"M_AvatarQelType.lv_param_type", "M_LvParam.lv_param_type"},
    {"M_Code.gene_id", "M_Item.item_id", "gene_type", eM_CodeGeneType::Item},
    {"M_Code.gene_id", "M_Equip.equip_id", "gene_type", eM_CodeGeneType::Equip},
    {"M_Code.mate_id#", "M_Item.item_id", "mate_type#", eM_CodeMateType::Item},
    {"M_Code.mate_id#", "M_Equip.equip_id", "mate_type#", eM_CodeMateType::Equip},
    {"M_EffectContent.effect_type", "M_Effect.id"},
    {"M_Equip.avatar_res", "M_EquipResSet.equip_resource_set_id"},
    {"M_Equip.weapon_motion_id", "M_WeaponMotion.weapon_motion_id"},
    {"M_Equip.lv_equip_type", "M_LvEquipParam.lv_equip_type"},
    {"M_EquipResSet.parts", "M_Resource.resource_id"},
    {"M_Filter.resource", "M_Resource.resource_id"},
    {"M_FixedMessage.stamp_img", "M_Resource.resource_id"},
    {"M_GVGClassReward.gvg_class_id", "M_GVGClass.gvg_class_id"},
    {"M_GVGRankPt.gvg_class_id", "M_GVGClass.gvg_class_id"},
    {"M_Inchip.slot_type", "M_InchipType.inchip_type_id"},
    {"M_Inchip.effect_id", "M_SkillSet.id"},
    {"M_LoginBonusCBReward.cb_loginbonus_id", "M_LoginBonusCB.cb_loginbonus_id"},
    {"M_LoginBonusSPReward.sp_loginbonus_id", "M_LoginBonusSP.sp_loginbonus_id"},
    {"M_Mission.*_assessment_id", "M_MissionAssessment.mission_assessment_id"},
    {"M_MissionAISet.judge_id", "M_MissionAIJudge.mission_ai_judge_id"},
    {"M_MissionAreaCondition.condition_value", "M_MissionArea.mission_area_id", "condition_type",
     eM_MissionAreaConditionConditionType::eClearArea},
    {"M_MissionAreaCondition.condition_value", "M_MissionStage.mission_stage_id", "condition_type",
     eM_MissionAreaConditionConditionType::eClearStage},
    {"M_MissionAreaCondition.condition_value", "M_Mission.mission_id", "condition_type",
     eM_MissionAreaConditionConditionType::eClearMission},
    {"M_MissionEnemy.ai_id", "M_MissionAISet.ai_grp_id"},
    {"M_MissionJoinConditions.judge_value", "M_Unit.unit_id", "join_condition_type",
     eM_MissionJoinConditionsJoinType::eUnitID},
    {"M_MissionWave.enemy_set_id", "M_MissionEnemy.enemy_grp_id"},
    {"M_MissionWave.result_reward_grp_id_*", "M_MissionTreasure.result_reward_grp_id"},
    {"M_MissionWave.*_script", "M_Resource.resource_id"},
    {"M_MissionWave.bgm", "SoundBGMTable.key"},
    {"M_*.background", "M_Resource.resource_id"},
    {"M_Request.reward_grp_id", "M_RequestReward.reward_grp_id"},
    {"M_Request.great_success_condition_grp_id", "M_RequestSuccess.great_success_condition_grp_id"},
    {"M_RequestSuccess.value", "M_Unit.unit_id", "condition_type",
     eM_RequestSuccessSuccessType::eSuccess_UnitID},
    {"M_Resource.assetbundle_id", "M_Assetbundle.assetbundle_id"},
    {"M_SkillBlock.weapon_type", "M_WeaponMotion.weapon_motion_id"},
    {"M_SkillBlock.skill_block_shape_id", "M_SkillBlockShape.skill_block_shape_id"},
    {"M_SkillBlock.slot#", "M_InchipType.inchip_type_id"},
    {"M_SkillBlock.slot##", "M_InchipType.inchip_type_id"},
    {"M_SkillSet.tgt_id", "M_SkillTarget.id"},
    {"M_SkillSet.effect_id#", "M_EffectContent.id"},
    {"M_Sound.acb", "M_Resource.resource_id"},
    {"M_Sound.awb", "M_Resource.resource_id"},
    {"M_SpCard.card_res", "M_Resource.resource_id"},
    {"M_Unit.unit_res_id", "M_UnitResSet.unit_res_id"},
    {"M_Unit.lv_param_type", "M_LvParam.lv_param_type"},
    {"M_UnitCutin.cutin#_img", "M_Resource.resource_id"},
    {"M_UnitResSet.voice", "M_Sound.sound_id"},
    {"M_UnitResSet.illust", "M_Resource.resource_id"},
    {"M_UnitResSet.cmd_icon_*", "M_Resource.resource_id"},
    {"M_UnitResSet.model#", "M_Resource.resource_id"},
    {"M_WeaponMotion.*_res*", "M_Resource.resource_id"},

    {"M_*.icon", "M_Resource.resource_id"},
    {"M_*.hit_effect*", "M_Resource.resource_id"},
    {"M_*.hit_se*", "SoundSETable.key"},
    {"M_*.rarity", "M_Rarity.key"},
    {"M_*.lv_type", "M_Lv.lv_type"},
    {"M_*.lv_param_skillblock_type", "M_LvParamSkillBlock.lv_param_skillblock_type"},
    {"M_*.unit_id", "M_Unit.unit_id"},
    {"M_*.spcard_id", "M_SpCard.spcard_id"},
    {"M_*.skillblock_id*", "M_SkillBlock.skillblock_id"},
    {"M_*.use_limit_id", "M_UseLimit.use_limit_id"},
    {"M_*skillset_id*", "M_SkillSet.id"},
    {"M_*.mission_area_id", "M_MissionArea.mission_area_id"},
    {"M_*.mission_stage_id", "M_MissionStage.mission_stage_id"},
    {"M_*.mission_id", "M_Mission.mission_id"},
    {"M_Effect.value", ""},
    {"*.value", "M_Unit.unit_id", "type", eID_ResourceCategory::eUnit},
    {"*.value", "M_SkillBlock.skillblock_id", "type", eID_ResourceCategory::eSkillBlock},
    {"*.value", "M_Inchip.inchip_id", "type", eID_ResourceCategory::eInchip},
    {"*.value", "M_SpCard.spcard_id", "type", eID_ResourceCategory::eSpCard},
    {"*.value", "M_Equip.equip_id", "type", eID_ResourceCategory::eEquip},
    {"*.value", "M_Item.item_id", "type", eID_ResourceCategory::eItem},
    {"*.value", "M_Code.code_id", "type", eID_ResourceCategory::eCode},
    {"*.value", "M_GVGRole.gvg_role_id", "type", eID_ResourceCategory::eRole},
};

}  // namespace

// Works by recursion when the column has no entry of its own. "BattleSETable.se_id" fits nothing
// in `named`, but refers to "SoundSETable.key", so the second round returns eSoundSETable::names.
// An entry of its own wins over whatever the target would give.
std::string_view namesIn(std::string_view column) {
  for (const Named& set : named)
    if (fits(column, set.column)) return set.names;
  // References with a condition are passed over, since without a row nobody can say whether they
  // hold. The comparison with the column itself stops an endless recursion: "M_Unit.unit_id" fits
  // the pattern "M_*.unit_id", whose target is "M_Unit.unit_id" again. It sees only such direct
  // loops, so new entries must not make two columns without names point at each other.
  for (const Reference& reference : referencesOf(column))
    if (reference.when.empty() && reference.target != column) return namesIn(reference.target);
  // An empty view means that the numbers have no names. M_Code.gene_id ends here, as both of its
  // references have a condition.
  return {};
}

// Since namesIn follows references, this works for columns that merely point to a table with
// names. M_Filter.resource refers to M_Resource.resource_id, so the names of resources can be
// written there too. An empty result means that the column knows no such name; the caller can then
// try something else or complain.
std::optional<std::int64_t> numberOf(std::string_view column, std::string_view name) {
  const std::string_view names = namesIn(column);
  // The list of the column comes first, so a name that stands in it keeps the number it has there,
  // and resourceId isn't asked about it.
  if (const auto value = valueOf(names, name)) return value;
  // Only columns with the names of resources get this second try. For any other column the 0 leads
  // straight to the empty result below.
  const std::uint32_t id = names.data() == eM_Resource::names ? resourceId(name) : 0;
  // An id of 0 counts as "no such name" and becomes an empty optional, so that it can't be
  // mistaken for a number. Widening from 32 unsigned bits to 64 signed ones keeps large ids
  // positive: 3000000000 stays 3000000000.
  return id == 0 ? std::nullopt : std::optional<std::int64_t>(id);
}

// The result keeps the order of `referring`, on which the choice of the first match relies. Each
// target is a view of constant text, but `when` is a string of its own, because it may be put
// together here.
std::vector<Reference> referencesOf(std::string_view column) {
  std::vector<Reference> references;
  // The last character of the column takes the place of "#" in the condition. For
  // "M_Code.mate_id2" the condition "mate_type#" becomes "mate_type2", so two references come
  // back, one to M_Item.item_id and one to M_Equip.equip_id, both asking mate_type2. Just one
  // character is taken, so a "#" in `when` belongs only with a column pattern that ends in a
  // single digit. A condition without "#" stays as it is.
  for (const Referring& one : referring)
    if (fits(column, one.column))
      references.push_back({one.target, replace(one.when, "#", column.substr(column.size() - 1)), one.is});
  // An empty vector means that the numbers of the column needn't stand anywhere else.
  return references;
}
