// What it would take to read the same files with a loop for each table, written by hand, into vectors without
// keys. For that the rows are declared once more, in a namespace of their own, with a function that names all
// columns.
#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/data/Record.h"
#include "tables/Load_bench.h"

#undef RECORD
// The row headers below use this in place of the usual macro. record() is declared but isn't
// called here. read() hands over all members by reference, in the order in which they are listed.
// That order has to be the one of the columns in the file, because nothing in the file's rows says
// which column a value belongs to.
#define RECORD(Row, ...)                  \
  static const records::Record& record(); \
  void read(auto& column) { column(__VA_ARGS__); }
#define Table Plain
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
#undef Table

namespace {

// Walks once over texts joined by commas. What next() returns points into the file, so it has to
// be copied before the file goes away.
struct Texts {
  const char *at, *end;

  std::string_view next() {
    const char* begin = at;
    while (at != end && *at != ',') ++at;
    const std::string_view text(begin, static_cast<std::size_t>(at - begin));
    // Steps over the comma but never past the end: "a,b" gives "a", then "b", and after that only
    // empty texts.
    if (at != end) ++at;
    return text;
  }
};

// Three places in one file, each of which moves on by itself: a number leaves both texts where
// they are, and a text moves only its own kind. One object serves all rows of a file, since each
// row begins where the one before it ended.
struct Columns {
  const std::uint8_t* numbers;
  Texts texts, langTexts;

  // A fold over the comma operator runs from left to right, so the values are taken in the order
  // of the columns.
  template <class... T>
  void operator()(T&... values) {
    (take(values), ...);
  }
  // The type of the member decides how many bytes are taken. They are copied because numbers in
  // the file aren't aligned. The overloads below win for exactly their own types; another type
  // that is stored as text needs one too, or it would end up here and have raw bytes copied over
  // it.
  void take(auto& number) {
    std::memcpy(&number, numbers, sizeof number);
    numbers += sizeof number;
  }
  void take(std::string& value) { value.assign(texts.next()); }
  void take(Plain::LangText& value) { value.assign(langTexts.next()); }
  // parse() returns a Date for every text, even one that is no date, so there is always something
  // to take.
  void take(Plain::Date& value) { value = *Plain::Date::parse(texts.next()); }
};

// Returns the rows without their type, so that the vectors of all tables fit into one array. The
// pointer still remembers how to delete its vector.
template <class Row>
std::shared_ptr<void> readRows(const char* type) {
  const Bytes file = fullGame().at(type);  // a copy, as the game gets one
  std::int32_t count, texts, langTexts;
  // The hash takes the first 32 bytes. The count follows at 32, the places of the two kinds of
  // text at 40 and 44, and the rows at 48.
  std::memcpy(&count, file.data() + 32, 4);
  std::memcpy(&texts, file.data() + 40, 4);
  std::memcpy(&langTexts, file.data() + 44, 4);
  const char* start = textOf(file).data();
  // The other texts end where those for players begin, and these run to the end of the file. When
  // a table lacks one kind, its part is empty.
  Columns columns{
      file.data() + 48, {start + texts, start + langTexts}, {start + langTexts, start + file.size()}};
  auto rows = std::make_shared<std::vector<Row>>(static_cast<std::size_t>(count));
  for (Row& row : *rows) row.read(columns);
  return rows;
}

void plainLoops(benchmark::State& state) {
  // Has the files made before the clock starts; otherwise the first round would include that work.
  fullGame();
  for (auto _ : state) {
    // Holds the rows of all tables at once and frees them at the end of each round, so freeing is
    // measured too. Each line of all.inc becomes one call, and the name of its class is also the
    // key under which fullGame() keeps the file; at() throws when there is none.
    const std::shared_ptr<void> all[] = {
#define TABLE(property, type) readRows<Plain::type::Param>(#type),
#include "tables/all.inc"
#undef TABLE
    };
    // Keeps the compiler from dropping rows that nobody reads.
    benchmark::DoNotOptimize(all);
  }
}
BENCHMARK(plainLoops)->Unit(benchmark::kMillisecond);

}  // namespace
