// What it would take to read the same files with a loop for each table, written by hand, into vectors without
// keys. For that the rows are declared once more, in a namespace of their own, with a function that names all
// columns.
#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/data/Record.h"
#include "tables/Load_bench.h"

#undef RECORD
#define RECORD(Row, ...)                  \
  static const records::Record& record(); \
  void read(auto& column) { column(__VA_ARGS__); }
#define Table Plain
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
#undef Table

namespace {

struct Texts {
  const char *at, *end;

  std::string_view next() {
    const char* begin = at;
    while (at != end && *at != ',') ++at;
    const std::string_view text(begin, static_cast<std::size_t>(at - begin));
    if (at != end) ++at;
    return text;
  }
};

struct Columns {
  const std::uint8_t* numbers;
  Texts texts, langTexts;

  template <class... T>
  void operator()(T&... values) {
    (take(values), ...);
  }
  void take(auto& number) {
    std::memcpy(&number, numbers, sizeof number);
    numbers += sizeof number;
  }
  void take(std::string& value) { value.assign(texts.next()); }
  void take(Plain::LangText& value) { value.assign(langTexts.next()); }
  void take(Plain::Date& value) { value = *Plain::Date::parse(texts.next()); }
};

template <class Row>
std::shared_ptr<void> readRows(const char* type) {
  const Bytes file = fullGame().at(type);  // a copy, as the game gets one
  std::int32_t count, texts, langTexts;
  std::memcpy(&count, file.data() + 32, 4);
  std::memcpy(&texts, file.data() + 40, 4);
  std::memcpy(&langTexts, file.data() + 44, 4);
  const char* start = textOf(file).data();
  Columns columns{
      file.data() + 48, {start + texts, start + langTexts}, {start + langTexts, start + file.size()}};
  auto rows = std::make_shared<std::vector<Row>>(static_cast<std::size_t>(count));
  for (Row& row : *rows) row.read(columns);
  return rows;
}

void plainLoops(benchmark::State& state) {
  fullGame();
  for (auto _ : state) {
    const std::shared_ptr<void> all[] = {
#define TABLE(property, type) readRows<Plain::type::Param>(#type),
#include "tables/all.inc"
#undef TABLE
    };
    benchmark::DoNotOptimize(all);
  }
}
BENCHMARK(plainLoops)->Unit(benchmark::kMillisecond);

}  // namespace
