/*
 * Owns one object of each master table and fills them from two sources in turn. CreateRegident
 * loads the game's own files, named after the classes; CreateDownload then loads the copies on the
 * device over them, led by the rows of MasterInfo, which therefore has to be filled first. The
 * tables are listed once, in tables/all.inc, which is included several times with a different
 * TABLE macro, so the members, the references and the entries of all_ can't drift apart.
 */
#include "tables/gdTable.h"

#include <stdexcept>

#include "app/save/bsSaveLoad.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tables/rows/BattleSETable.h"
#include "tables/rows/ConstTable.h"
#include "tables/rows/DialogDataTable.h"
#include "tables/rows/DialogInputTable.h"
#include "tables/rows/EffUiTable.h"
#include "tables/rows/HomeBannerTable.h"
#include "tables/rows/M_AssetGroup.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_BpRecoveryStep.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Effect.h"
#include "tables/rows/M_EffectContent.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_EquipResSet.h"
#include "tables/rows/M_Filter.h"
#include "tables/rows/M_FixedMessage.h"
#include "tables/rows/M_GVGBtl.h"
#include "tables/rows/M_GVGBtlGrp.h"
#include "tables/rows/M_GVGBtlLogTxt.h"
#include "tables/rows/M_GVGBtlOpen.h"
#include "tables/rows/M_GVGClass.h"
#include "tables/rows/M_GVGClassReward.h"
#include "tables/rows/M_GVGRankOpen.h"
#include "tables/rows/M_GVGRankPt.h"
#include "tables/rows/M_GVGRole.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_InchipType.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_LoginBonus.h"
#include "tables/rows/M_LoginBonusCB.h"
#include "tables/rows/M_LoginBonusCBReward.h"
#include "tables/rows/M_LoginBonusSP.h"
#include "tables/rows/M_LoginBonusSPReward.h"
#include "tables/rows/M_Lv.h"
#include "tables/rows/M_LvAlcPt.h"
#include "tables/rows/M_LvEquipParam.h"
#include "tables/rows/M_LvParam.h"
#include "tables/rows/M_LvParamSkillBlock.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionAIJudge.h"
#include "tables/rows/M_MissionAISet.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_MissionAreaCondition.h"
#include "tables/rows/M_MissionAssessment.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_MissionEnemy.h"
#include "tables/rows/M_MissionJoinConditions.h"
#include "tables/rows/M_MissionStage.h"
#include "tables/rows/M_MissionStageCampaign.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_PVP.h"
#include "tables/rows/M_Quiz.h"
#include "tables/rows/M_Rank.h"
#include "tables/rows/M_Rarity.h"
#include "tables/rows/M_Request.h"
#include "tables/rows/M_RequestReward.h"
#include "tables/rows/M_RequestSuccess.h"
#include "tables/rows/M_ResetBuyCntCard.h"
#include "tables/rows/M_ResetBuyCntCoin.h"
#include "tables/rows/M_ResetBuyCntDia.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_RewardGuild.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SkillBlockShape.h"
#include "tables/rows/M_SkillSet.h"
#include "tables/rows/M_SkillTarget.h"
#include "tables/rows/M_SkillTargetEffect.h"
#include "tables/rows/M_SkillTargetFilter.h"
#include "tables/rows/M_Sound.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_TargetFilter.h"
#include "tables/rows/M_TeamTarget.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitCutin.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/M_UnitReward.h"
#include "tables/rows/M_UseLimit.h"
#include "tables/rows/M_WeaponMotion.h"
#include "tables/rows/MasterInfoTable.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundQuizTable.h"
#include "tables/rows/SoundSETable.h"
#include "tables/rows/StaminaRecoveryTable.h"
#include "tables/rows/StatusCodeTable.h"
#include "tables/rows/StringTable.h"
#include "tables/rows/TutorialAdvTable.h"
#include "tables/rows/TutorialDialogTable.h"
#include "tables/rows/TutorialFlowTable.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tables/rows/WebViewTable.h"

// The tables themselves, held by value. With the definition here the header gets by on forward
// declarations, and its users include just the row classes they need.
struct gdTable::Tables {
#define TABLE(property, type) Table::type property;
#include "tables/all.inc"
#undef TABLE
};

// Binds each public reference to its table, as in Unit(tables_->Unit). Members are initialised in
// the order of their declaration, so in the class tables_ must stay before the references and all_
// after them.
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
// Stands here because the unique_ptr needs the complete type Tables to delete it.
gdTable::~gdTable() = default;

// BuiltIn has to be set before, or calling it throws std::bad_function_call. Tables are filled one
// by one, so after an exception those ahead of the bad file have their new rows and the rest do
// not.
void gdTable::CreateRegident() {
  for (const Entry& entry : all_) {
    const std::string path = GetPath(entry.type, true);
    const std::optional<Bytes> file = BuiltIn(path);
    if (!file) throw std::runtime_error(path + " is missing");
    // Only Broken is fatal here. A file with other columns is passed over and its table keeps the
    // rows it had.
    if (entry.table.LoadBinary(*file) == TableFile::Reading::Broken)
      throw std::runtime_error(path + " is broken");
  }
}

namespace {

// True when there is no copy or it was loaded, false when it was unusable. A null table, from a
// name that Find doesn't know, makes an existing copy unusable. The try spans the whole function,
// so file errors from reading and from removeFile end in the same handler.
bool loadCopy(Table::AnyTable* table, const std::string& path) try {
  const std::optional<Bytes> copy = readBytes(path);
  if (!copy) return true;
  if (table && table->LoadBinary(*copy) == TableFile::Reading::Done) return true;
  Log::warning(path + " can't be used and is deleted");
  removeFile(path);
  return false;
} catch (const std::filesystem::filesystem_error& error) {
  Log::error(error.what());
  // The overload with an error_code reports a failed removal without throwing a filesystem_error
  // out of the handler. It also removes an empty folder that sits in the place of the file.
  std::error_code ignored;
  std::filesystem::remove(path, ignored);
  return false;
}

}  // namespace

bool gdTable::CreateDownload() {
  bool all = true;
  std::vector<Table::MasterInfoTable::Param> rows;  // of its own, should one of the copies be for this table
  // Rows with key 0 are not loaded, though DeleteDownloadAll does delete their files.
  for (const auto& row : MasterInfo)
    if (row.key != 0) rows.push_back(row);
  // Unlike &&, &= calls loadCopy even after a false, so one bad copy doesn't keep the others from
  // being loaded. field_name picks the table, local_name the file.
  for (const auto& row : rows) all &= loadCopy(Find(row.field_name), GetPath(row.local_name, false));
  return all;
}

// Goes by the rows that MasterInfo has now; a copy that no row names stays on the device.
void gdTable::DeleteDownloadAll() {
  for (const auto& row : MasterInfo) removeFile(GetPath(row.local_name, false));
}

// The name "../M_Item" becomes "Table/M_Item.bytes" with is_local, and otherwise M_Item.bytes in
// the master directory.
std::string gdTable::GetPath(const std::string& name, bool is_local) {
  // Names come from a table too, so whatever folder one has is left out.
  const std::string file = std::filesystem::path(name).filename().string() + ".bytes";
  return (is_local ? "Table/" : bsSaveLoad::GetMasterDirectory() + "/") + file;
}

// Compares with the name of the member, so "Item" is found and the class name "M_Item" is not. The
// pointer is good for as long as this gdTable lives.
Table::AnyTable* gdTable::Find(std::string_view property) const {
  for (const Entry& entry : all_)
    if (entry.property == property) return &entry.table;
  return nullptr;
}

const std::string& gdTable::GetString(std::int32_t id) {
  // Static, because the function returns a reference and the empty text has to outlive the call.
  static const std::string none;
  const auto* row = Instance()->String.Item(id);
  // Id 0 gives the empty text without a warning, and so does a table with no rows, so asking
  // before the tables are loaded doesn't fill the log.
  if (!row && id != 0 && Instance()->String.Count() > 0)
    Log::warning("there is no text " + std::to_string(id));
  return row ? row->strA : none;
}
