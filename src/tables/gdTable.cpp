#include "tables/gdTable.h"

#include <stdexcept>

#include "app/bsSaveLoad.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tables/BattleSETable.h"
#include "tables/ConstTable.h"
#include "tables/DialogDataTable.h"
#include "tables/DialogInputTable.h"
#include "tables/EffUiTable.h"
#include "tables/HomeBannerTable.h"
#include "tables/M_AssetGroup.h"
#include "tables/M_Assetbundle.h"
#include "tables/M_AvatarQelType.h"
#include "tables/M_AwakeGetSkillBlock.h"
#include "tables/M_BpRecoveryStep.h"
#include "tables/M_CardPackList.h"
#include "tables/M_Code.h"
#include "tables/M_Effect.h"
#include "tables/M_EffectContent.h"
#include "tables/M_Equip.h"
#include "tables/M_EquipResSet.h"
#include "tables/M_Filter.h"
#include "tables/M_FixedMessage.h"
#include "tables/M_GVGBtl.h"
#include "tables/M_GVGBtlGrp.h"
#include "tables/M_GVGBtlLogTxt.h"
#include "tables/M_GVGBtlOpen.h"
#include "tables/M_GVGClass.h"
#include "tables/M_GVGClassReward.h"
#include "tables/M_GVGRankOpen.h"
#include "tables/M_GVGRankPt.h"
#include "tables/M_GVGRole.h"
#include "tables/M_Inchip.h"
#include "tables/M_InchipType.h"
#include "tables/M_Item.h"
#include "tables/M_LoginBonus.h"
#include "tables/M_LoginBonusCB.h"
#include "tables/M_LoginBonusCBReward.h"
#include "tables/M_LoginBonusSP.h"
#include "tables/M_LoginBonusSPReward.h"
#include "tables/M_Lv.h"
#include "tables/M_LvAlcPt.h"
#include "tables/M_LvEquipParam.h"
#include "tables/M_LvParam.h"
#include "tables/M_LvParamSkillBlock.h"
#include "tables/M_Mission.h"
#include "tables/M_MissionAIJudge.h"
#include "tables/M_MissionAISet.h"
#include "tables/M_MissionArea.h"
#include "tables/M_MissionAreaCondition.h"
#include "tables/M_MissionAssessment.h"
#include "tables/M_MissionClearReward.h"
#include "tables/M_MissionEnemy.h"
#include "tables/M_MissionJoinConditions.h"
#include "tables/M_MissionStage.h"
#include "tables/M_MissionStageCampaign.h"
#include "tables/M_MissionTreasure.h"
#include "tables/M_MissionWave.h"
#include "tables/M_PVP.h"
#include "tables/M_Quiz.h"
#include "tables/M_Rank.h"
#include "tables/M_Rarity.h"
#include "tables/M_Request.h"
#include "tables/M_RequestReward.h"
#include "tables/M_RequestSuccess.h"
#include "tables/M_ResetBuyCntCard.h"
#include "tables/M_ResetBuyCntCoin.h"
#include "tables/M_ResetBuyCntDia.h"
#include "tables/M_Resource.h"
#include "tables/M_RewardGuild.h"
#include "tables/M_SkillBlock.h"
#include "tables/M_SkillBlockShape.h"
#include "tables/M_SkillSet.h"
#include "tables/M_SkillTarget.h"
#include "tables/M_SkillTargetEffect.h"
#include "tables/M_SkillTargetFilter.h"
#include "tables/M_Sound.h"
#include "tables/M_SpCard.h"
#include "tables/M_TargetFilter.h"
#include "tables/M_TeamTarget.h"
#include "tables/M_Unit.h"
#include "tables/M_UnitCutin.h"
#include "tables/M_UnitResSet.h"
#include "tables/M_UnitReward.h"
#include "tables/M_UseLimit.h"
#include "tables/M_WeaponMotion.h"
#include "tables/MasterInfoTable.h"
#include "tables/SoundBGMTable.h"
#include "tables/SoundQuizTable.h"
#include "tables/SoundSETable.h"
#include "tables/StaminaRecoveryTable.h"
#include "tables/StatusCodeTable.h"
#include "tables/StringTable.h"
#include "tables/TutorialAdvTable.h"
#include "tables/TutorialDialogTable.h"
#include "tables/TutorialFlowTable.h"
#include "tables/ViewResourceTable.h"
#include "tables/ViewSettingsTable.h"
#include "tables/WebViewTable.h"

struct gdTable::Tables {
#define TABLE(property, type) Table::type property;
#include "tables/all.inc"
#undef TABLE
};

#define TABLE(property, type) property(tables_->property),
gdTable::gdTable()
    : tables_(std::make_unique<Tables>()),
#include "tables/all.inc"
#undef TABLE
      all_{
#define TABLE(property, type) Entry{#property, #type, property},
#include "tables/all.inc"
#undef TABLE
      } {
}
gdTable::~gdTable() = default;

void gdTable::CreateRegident() {
  for (const Entry& entry : all_) {
    const std::string path = GetPath(entry.type, true);
    const std::optional<Bytes> file = BuiltIn(path);
    if (!file) throw std::runtime_error(path + " is missing");
    if (entry.table.LoadBinary(*file) == TableFile::Reading::Broken)
      throw std::runtime_error(path + " is broken");
  }
}

namespace {

bool loadCopy(Table::AnyTable* table, const std::string& path) try {
  const std::optional<Bytes> copy = readBytes(path);
  if (!copy) return true;
  if (table && table->LoadBinary(*copy) == TableFile::Reading::Done) return true;
  Log::warning(path + " can't be used and is deleted");
  removeFile(path);
  return false;
} catch (const std::filesystem::filesystem_error& error) {
  Log::error(error.what());
  std::error_code ignored;
  std::filesystem::remove(path, ignored);
  return false;
}

}  // namespace

bool gdTable::CreateDownload() {
  bool all = true;
  std::vector<Table::MasterInfoTable::Param> rows;  // of its own, should one of the copies be for this table
  for (const auto& row : MasterInfo)
    if (row.key != 0) rows.push_back(row);
  for (const auto& row : rows) all &= loadCopy(Find(row.field_name), GetPath(row.local_name, false));
  return all;
}

void gdTable::DeleteDownloadAll() {
  for (const auto& row : MasterInfo) removeFile(GetPath(row.local_name, false));
}

std::string gdTable::GetPath(const std::string& name, bool is_local) {
  // Names come from a table too, so whatever folder one has is left out.
  const std::string file = std::filesystem::path(name).filename().string() + ".bytes";
  return (is_local ? "Table/" : bsSaveLoad::GetMasterDirectory() + "/") + file;
}

Table::AnyTable* gdTable::Find(std::string_view property) const {
  for (const Entry& entry : all_)
    if (entry.property == property) return &entry.table;
  return nullptr;
}

const std::string& gdTable::GetString(std::int32_t id) {
  static const std::string none;
  const auto* row = Instance()->String.Item(id);
  return row ? row->strA : none;
}
