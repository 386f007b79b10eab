/*
 * Turns a finished battle and the server's reply into plain data for the result pages. The
 * constructor computes the gains first, then records the levels of player, avatar, skill blocks
 * and companions together with the bars those gains will fill. It has to run before the reply
 * changes the player's data. addRewards runs after the reply and adds the award lists, the dovin
 * total and the companions' inspirations. rankUpLines separately compares two player ranks for the
 * notice.
 */
#include "game/missions/result/SingleResultData.h"

#include "data/gdMission.h"
#include "data/gdParty.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Text.h"
#include "entities/LevelProgress.h"
#include "entities/gdAvatar.h"
#include "game/Screens.h"
#include "rules/Growth.h"
#include "tables/rows/M_Rank.h"
#include "ui/common/RewardCategory.h"

namespace {

using namespace RewardCategory;
using Awards = std::vector<ResultAwardInfo>;

// ---- levels

// Nothing when there is less experience than the level takes. `rowOf` gives a level's row, or null.
std::optional<srUnitLevelInfo> walkLevels(std::uint32_t level, std::uint64_t exp, std::uint32_t cap,
                                          std::uint64_t gain, auto rowOf) {
  // The level's own row tells at what total experience it begins, and the next level's row how
  // much that step takes. Say level 5 begins at 1000, the unit has 1040 and gains 150, and the
  // next steps take 100 and 120. Exp is 40 and 190 is left to place; 100 fills the first bar, and
  // the remaining 90 stop inside the second. The result is level 5 with the bars {100, 120}.
  const auto* first = rowOf(level);
  if (!first || exp < first->total_exp) return {};
  // The starting level is stored here, before the loop counts its own copy upwards.
  srUnitLevelInfo walk{level, exp - first->total_exp};
  for (std::uint64_t left = walk.Exp + gain;; left -= walk.MaxExp.back()) {
    // At the cap, or where the next row is missing, the length becomes 0, which ends the walk and
    // marks the highest level.
    const auto* next = level < cap ? rowOf(++level) : nullptr;
    const std::uint64_t need = next ? next->need_exp : 0;
    walk.MaxExp.push_back(need);
    // The last condition stops after one bar when the unit already has more experience than its
    // level's bar can hold.
    if (need == 0 || left < need || walk.Exp > walk.MaxExp.front()) return walk;
  }
}

// Stands in when the walk gives nothing: the level is still shown, with a single bar of length 0,
// as at the highest level.
srUnitLevelInfo fullBar(std::uint32_t level) { return {level, 0, {0}}; }

const Table::M_RankRow* rankRow(std::uint32_t rank) { return gdTable::Instance()->Rank.Item(rank); }

auto onCurve(int lv_type) {
  // The type is captured by value, so the lookup stays valid after onCurve has returned.
  return [=](std::uint32_t lv) { return rules::levelRow(*gdTable::Instance(), lv_type, lv); };
}

srUnitInfoBase playerInfo(std::uint32_t gain) {
  const gdUserGeneral& player = gdUserData::General();
  const auto walk = walkLevels(player.PlayerRank(), player.Exp(), RankProgress::topRank, gain, rankRow);
  return {.Name = player.PlayerName(), .Rank = walk.value_or(fullBar(player.PlayerRank()))};
}

// The avatar's number becomes the Id, by which the page later finds its picture and voice.
srUnitInfoBase avatarInfo(const gdAvatar& avatar, std::uint32_t gain) {
  constexpr int cap = 99;
  const auto walk = walkLevels(avatar.lv, avatar.exp, cap, gain, onCurve(Table::eID_LvType::eLGCID_Avatar));
  return {static_cast<std::uint32_t>(avatar.avatar_no), avatar.avatar_config.name,
          walk.value_or(fullBar(avatar.lv))};
}

// It fights with the first three active blocks on its board.
std::vector<srUnitInfoBase> skillInfos(const gdAvatar& avatar, std::uint32_t gain) {
  std::vector<srUnitInfoBase> infos;
  const gdAuraMemory* board = avatar.getAuraMemory(true);
  if (!board) return infos;
  for (const gdSkillBlockPosition& place : board->contents) {
    const gdSkillBlock* block = place.skillblock(gdUserData::Belongings());
    // The block is tested for null before its master row is read. Once three are found, the
    // remaining places are passed over.
    if (infos.size() == 3 || !block || !block->Master() || !place.isActiveBlock()) continue;
    // A block whose level can't be walked is left out, unlike the avatar, which falls back to a
    // full bar.
    if (auto walk = walkLevels(block->lv, block->exp, block->lv_max, gain, onCurve(block->Master()->lv_type)))
      infos.push_back({block->skillblock_id, place.getName(gdUserData::Belongings()), *walk});
  }
  return infos;
}

// Gives nothing when the player doesn't own the unit, its row is missing or its level can't be
// walked; the caller then shows no panel for it.
std::optional<srUnitInfoBase> characterInfo(std::uint16_t unit_id, std::uint32_t gain) {
  const gdUnit* unit = gdUserData::Unit().GetUnit(unit_id);
  const auto* row = unit ? unit->Master() : nullptr;
  const auto walk =
      row ? walkLevels(unit->lv, unit->exp, unit->lv_max, gain, onCurve(row->lv_type)) : std::nullopt;
  if (!walk) return {};
  // friendly_max is at least 1, because the closeness gauge divides by it.
  return srUnitInfoBase{.Id = unit_id,
                        .Name = row->name1,
                        .Rank = *walk,
                        .Icon_res = GetIconResourceId(RC_Character, unit_id),
                        .friendly = unit->friendly,
                        .friendly_max = std::max(row->friendly_max, 1u)};
}

// ---- rewards

ResultAwardInfo awardOf(const auto& row) { return ResultAwardInfo::reward(row.type, row.value, row.num); }

Awards awardsOf(const auto& rows) {
  Awards awards;
  for (const auto& row : rows) awards.push_back(awardOf(row));
  return awards;
}

// The title takes a line of its own, and the awards follow in lines of at most maxItem. If maxItem
// were 3, seven awards would make lines of 3, 3 and 1. Without awards there is no title either.
void addSection(std::vector<ResultAwardInfo2>& lines, int title, const Awards& awards) {
  if (awards.empty()) return;
  lines.push_back({{ResultAwardInfo::title(gdTable::GetString(title))}});
  for (std::size_t i = 0; i < awards.size(); ++i) {
    if (i % ResultAwardInfo2::maxItem == 0) lines.emplace_back();
    lines.back().items.push_back(awards[i]);
  }
}

// The reply is taken by value because the lists are sorted here, which must not reorder the
// player's data. Going through the party first keeps one companion's awards together, in party
// order.
std::vector<ResultAwardInfo2> CreateAllAwardData(gdMissionResult paid, std::span<const std::uint16_t> party) {
  Awards learnt, ofCloseness;
  for (const std::uint16_t unit_id : party) {
    for (const auto& block : gdUserData::SkillBlock().GetList)
      if (block.unit_id == unit_id && block.is_get)
        learnt.push_back(ResultAwardInfo::reward(RC_Block, block.skillblock_id, 1));
    for (const auto& row : paid.m_unit_reward)
      if (row.unit_id == unit_id && row.category == Table::eM_UnitRewardRewardCategory::eFriendlyReward)
        ofCloseness.push_back(awardOf(row));
  }
  // A stable sort keeps the server's order among treasures of the same wave; likewise below among
  // rewards of the same rank, where the highest rank comes first.
  std::ranges::stable_sort(paid.m_mission_treasure, {}, &bsNetResCommonMissionTreasure::wave);
  std::ranges::stable_sort(paid.m_mission_clear_reward, std::greater(),
                           &Table::M_MissionClearRewardRow::assessment_rank);

  // This heading is there even without a single award, so a list with one line means that there is
  // nothing to show.
  std::vector<ResultAwardInfo2> lines{{{ResultAwardInfo::title(gdTable::GetString(Text::SRESULT_ToDirect))}}};
  addSection(lines, Text::SRESULT_REWARDTITLE_GETSKILLBLOCK, learnt);
  addSection(lines, Text::SRESULT_REWARDTITLE_TREASURE, awardsOf(paid.m_mission_treasure));
  addSection(lines, Text::SRESULT_REWARDTITLE_RANK, awardsOf(paid.m_mission_clear_reward));
  addSection(lines, Text::SRESULT_REWARDTITLE_INTIMACY, ofCloseness);
  return lines;
}

Awards CreateScoreRankAwardData(const gdMissionResult& paid) {
  Awards lines;
  // Goes from S down to C, so the best rank stands on top; a rank without rows gets no title.
  for (int rank = EMissionClearRank::eRankS; rank >= int{EMissionClearRank::eRankC}; --rank) {
    std::optional<bool> already;  // the rank's first row says it for all
    for (const auto& row : paid.m_mission_clear_reward) {
      if (row.assessment_rank != rank) continue;
      // An empty optional means that the title is still to be written. A clear_cnt of 1 is the
      // first clear and gives false; from 2 on, the title and the rewards are marked as already
      // received.
      if (!already) lines.push_back(ResultAwardInfo::rankTitle(rank, already.emplace(row.clear_cnt > 1)));
      lines.push_back(ResultAwardInfo::reward(row.type, row.value, row.num, *already));
    }
  }
  return lines;
}

// A companion without an entry in the list keeps HTE_Non and takes no part in the inspiration
// scene. If several entries match, the last one counts.
void CreateHirameki(srUnitInfoBase& unit) {
  using Type = Table::eM_SkillBlockBlockType;
  for (const auto& block : gdUserData::SkillBlock().GetList) {
    if (block.unit_id != unit.Id) continue;
    // The row is looked up for a learnt block only; otherwise it is null, and both the icon and
    // SystemBlock stay empty.
    const auto* row = block.is_get ? gdTable::Instance()->SkillBlock.Item(block.skillblock_id) : nullptr;
    unit.HiramekiType = block.is_get ? unit.HTE_Success : unit.HTE_Failure;
    unit.HiramekiIcon = row ? GetIconResourceId(RC_Block, block.skillblock_id) : 0;
    unit.SystemBlock =
        row && (row->type == Type::eBlockType_SystemFrameExp || row->type == Type::eBlockType_SystemFunc);
  }
}

// Numbers of several lines stand below each other when the blanks before them are as wide as digits.
std::string inColumns(std::string_view numbers) { return replace(numbers, " ", "\u2007"); }

std::uint32_t dovinAmong(const auto& rows) {
  std::uint32_t sum = 0;
  for (const auto& row : rows)
    if (row.type == RC_Dovin) sum += row.num;
  return sum;
}

}  // namespace

SingleResultData::SingleResultData(const btl::BattlePrepare::SingleBattleResult& battle,
                                   const CCalcSingleResultScore& result)
    : AssessedScore(result.score), AssessedRank(result.request.assessment_rank) {
  const gdTable& tables = *gdTable::Instance();
  const MissionStartRequestBody& start = battle.singleMissionInfo;
  if (const auto* mission = tables.Mission.Item(result.request.mission_id)) AreaName = mission->name;
  // The order B, A, S matters, since the stamp turns the index into a rank. Without an assessment
  // the list stays empty.
  if (const auto* row = result.missionAssessment)
    rankScores = {row->rank_b_pt, row->rank_a_pt, row->rank_s_pt};
  // Needed before everything below, as each walk through the levels takes its gain from here.
  Got = rules::missionGains(tables, result.wonWaves, start.consume_type,
                            tables.MissionStageCampaign.Item(start.mission_stage_campaign_id));

  Player = playerInfo(Got.player_exp);
  if (const gdAvatar* avatar = battle.GetAvatar()) {
    Avatar = avatarInfo(*avatar, Got.unit_exp);
    Skill = skillInfos(*avatar, Got.skillblock_exp);
  }
  if (battle.GetParty()) party = battle.GetParty()->unit_id;
  // Units without data are skipped, so an index into Character need not be the same as one into
  // party.
  for (const std::uint16_t unit_id : party)
    if (const auto info = characterInfo(unit_id, Got.unit_exp)) Character.push_back(*info);
}

void SingleResultData::addRewards() {
  const gdMissionResult& paid = gdUserData::Mission().MissionResult;
  AllAwardList = CreateAllAwardData(paid, party);
  ScoreRankAwardList = CreateScoreRankAwardData(paid);
  // Added on top of the dovin that the mission itself gave, so a second call would count the
  // rewards twice.
  Got.dovin += dovinAmong(paid.m_mission_treasure) + dovinAmong(paid.m_mission_clear_reward) +
               dovinAmong(paid.m_unit_reward);
  for (srUnitInfoBase& unit : Character) CreateHirameki(unit);
}

std::array<std::string, 5> rankUpLines(std::uint32_t from, std::uint32_t to) {
  using Row = Table::M_RankRow;
  // If the new rank has no row, the old row stands in, and the values taken from it count as
  // unchanged.
  const Row before = rankRow(from) ? *rankRow(from) : Row(), after = rankRow(to) ? *rankRow(to) : before;
  // Right-aligned to three places: 45 gets one blank in front and so lines up with 120.
  const auto number = [](std::uint32_t value) { return inColumns(formatText("{0,3}", value)); };
  const auto board = [](const Row& row) {
    return inColumns(
        formatText("{0,2}{1}{2,2}", row.am_length, gdTable::GetString(Text::SRESULT_Cross), row.am_width));
  };
  const struct {
    int caption;
    std::string was, is;
  } values[] = {
      {Text::SRESULT_UpRank, number(from), number(to)},
      {Text::SRESULT_UpStamina, number(before.stamina_max), number(after.stamina_max)},
      {Text::SRESULT_UpAuraMemory, board(before), board(after)},
      {Text::SRESULT_UpABlock, number(before.a_skillblock_max), number(after.a_skillblock_max)},
      {Text::SRESULT_UpPBlock, number(before.p_skillblock_max), number(after.p_skillblock_max)},
  };
  std::array<std::string, 5> lines;
  // Unchanged values are skipped without moving on, so the filled lines stand together at the
  // front and the rest stay empty strings. If only rank and stamina rise, two lines are filled and
  // three are empty.
  for (auto line = lines.begin(); const auto& [caption, was, is] : values) {
    if (was == is) continue;
    const char* lineBreak = line == lines.begin() ? "" : "\n";
    *line++ = formatText("{0}{1}{2}{3}[FFC852FF]{4}[-]", lineBreak, gdTable::GetString(caption), was,
                         gdTable::GetString(Text::SRESULT_Arrow), is);
  }
  return lines;
}
