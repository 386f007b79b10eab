/*
 * Checks the forms in which a battle or its master goes in and out: fixed texts, JSON, the saved
 * image, the work image, the text log and the master file. The battle tests share a fixture whose
 * battle already has effects and waiting commands, and isLive compares a result with its live
 * slot. Broken input is made from sound input by one small change, so that a refusal can be laid
 * to that change. The tests that go through CGvG set up a mission before they ask its slots
 * anything.
 */
#include <cstring>

#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "gvg/Battle_test.h"
#include "gvg/CGvG.h"
#include "gvg/formats/MasterFile.h"
#include "gvg/formats/WorkImage.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"

namespace gvg {
namespace {

using testing::HasSubstr;

// A battle with some of everything in it.
struct Formats : testing::Test, TestBattle {
  Formats() {
    cast(1, 21, {effect(EFFECT(Buff_MaxHP_Fixed), 5), effect(EFFECT(AddStatus_DeadlyPoison), 1, 5)});
    give(2, EBattleCommandID::eSpecialCard, 22), give(21, EBattleCommandID::eSkill1);
  }
  // Compares every byte of the object, so a field that a format forgets shows up here without a
  // check of its own.
  bool isLive(const SBattleContext& other) const {
    return std::ranges::equal(imageOf(other), imageOf(live()));
  }
};

TEST(FixedText, IsCutBetweenCharacters) {
  // Eight bytes hold seven of text and the zero. Three kana take nine bytes, so two of them stay,
  // which is six; with an 'a' before them it is seven. Four letters and the emoji would be eight,
  // so the emoji goes as a whole.
  FixedText<8> text;
  EXPECT_EQ((text = "あいう").view(), "あい");
  EXPECT_EQ((text = "aあいう").view(), "aあい");
  EXPECT_EQ((text = "abcd😀").view(), "abcd");
  // Without a zero in the eight bytes, the view has to end with the array and not read on.
  text.bytes.fill('x');
  EXPECT_EQ(text.view(), "xxxxxxxx") << "one that came without its zero";
}

TEST_F(Formats, AContextTravelsAsJson) {
  const auto read = std::make_unique<SBattleContext>();
  EXPECT_EQ(json::read(toJson(live()), records::typeOf<SBattleContext>, read.get()), "");
  EXPECT_TRUE(isLive(*read));
}

TEST_F(Formats, ASavedImageIsNotTrusted) {
  const Bytes image(imageOf(live()).begin(), imageOf(live()).end());
  EXPECT_EQ(versionOfImage(image), engineVersion);
  // One byte too few is refused by the size alone. The version stands in the first eight bytes,
  // yet those eight by themselves give 0, because versionOfImage wants a whole image first.
  EXPECT_FALSE(readImage(std::span(image).first(image.size() - 1)));
  EXPECT_EQ(versionOfImage(std::span(image).first(8)), 0);
  // Each fault breaks one rule of a battle that is otherwise sound, such as a count beyond its
  // range, a team that is neither 0 nor 1, an id that fighter 2 already has, or a command from
  // nobody in the battle.
  const std::function<void(SBattleContext&)> faults[] = {
      [](auto& c) { ++c.ver; },
      [](auto& c) { c.avatars.avatarSize = 27; },
      [](auto& c) { c.cmds.cmdSize = -1; },
      [](auto& c) { c.find(1)->param.effects.m_nSize = 161; },
      [](auto& c) { c.find(1)->param.skillCmdSize = 5; },
      [](auto& c) { c.find(1)->chngReq.reqSize = 14; },
      [](auto& c) { c.find(1)->param.team_id = 2; },
      [](auto& c) { c.find(1)->param.avatar_id = 2; },
      [](auto& c) { c.find(21)->param.effects.m_effects[0].m_eEffectID = 999; },
      [](auto& c) { c.cmds.cmds[0].avatar_id = 99; },
  };
  for (const auto& fault : faults) {
    // A fresh copy for each fault keeps one from hiding another. Both ways in have to refuse it,
    // as bytes and as a context.
    const auto battle = std::make_unique<SBattleContext>(live());
    fault(*battle);
    EXPECT_FALSE(readImage(imageOf(*battle)));
    EXPECT_FALSE(engine.setContext(*battle));
  }
  EXPECT_TRUE(isLive(**readImage(image)));
}

// The sanitizers are the judges here.
TEST_F(Formats, WhateverPassesTheCheckCanBePlayed) {
  master->skillSets.rows[121] = {
      {TEAM(Both),
       {{FILTER(Recover_HP3)}},
       1,
       {effect(EFFECT(HPDamage_Absorption_Percentage), 999), effect(EFFECT(Debuff_MaxOP_Percentage), 5)}}};
  master->missions.rows[mission] = {Master::Mission::Single, 2};
  // Slot 2 keeps the untouched battle, since the rounds below overwrite slots 0 and 1.
  engine.copy(2, 0);
  // Every word of the context's head, of an acting fighter but for its unused effects, of a command and the
  // result.
  const std::size_t fighter = offsetof(SBattleContext, avatars) + 8 + 2 * sizeof(SBattleAvatar);
  // Each pair is a first byte and a length. The fighter is the third of the array, which begins 8
  // bytes into avatars.
  const std::pair<std::size_t, std::size_t> spans[] = {{0, 216},
                                                       {fighter, 480},
                                                       {fighter + 6'800, 1'248},
                                                       {fighter + 8'816, 240},
                                                       {offsetof(SBattleContext, cmds), 48},
                                                       {offsetof(SBattleContext, res), 32}};
  const auto infos = std::make_unique<SBattleClientInfo26>();
  const auto battle = std::make_unique<SBattleContext>();
  int played = 0;
  for (const auto& [first, size] : spans)
    for (std::size_t at = first; at < first + size; at += 4)
      for (const std::int32_t word : {INT32_MAX, INT32_MIN}) {
        *battle = engine.context(2);
        // The word goes in without regard to the field that lies there, so counts, flags and
        // halves of 64-bit numbers all meet both extremes.
        std::memcpy(reinterpret_cast<char*>(battle.get()) + at, &word, 4);
        // A refusal is a right answer too. Only an accepted battle has to get through a turn, its
        // logs, the client's figures, the AI and a new command.
        if (!engine.setContext(*battle)) continue;
        char text[512];
        engine.setAutoMode(21, true), engine.executeTurn(text), engine.copy(1, 0);
        engine.applyLogs(1, 0, engine.generateContinueLogs(1).m_commandLogSize), engine.copy(0, 1);
        engine.clientInfos(1, *infos), engine.askAI(0), give(21);
        ++played;
      }
  // The spans have 2,264 bytes, which is 566 words and 1,132 tries with two values each. At least
  // 901 must be played, as a check that refused nearly everything would make this test prove
  // nothing.
  EXPECT_GT(played, 900);
}

TEST_F(Formats, AWorkImageHasItsFrameAndADamagedOneLeavesTheSlotAlone) {
  const Bytes image = packWork(live());
  std::uint32_t size = 0;
  std::memcpy(&size, &image[12], 4);
  EXPECT_EQ(textOf(image).substr(0, 8), "lz4 Yul1");
  EXPECT_EQ(image.size(), size + 848);

  CGvG::initializeBattleContext(SMissionInfo{mission});
  // The flipped bits lie in the magic, the packed size, the reserved zeros, the packed data and
  // the checksum near its end. The same places serve as lengths of cut images: three are shorter
  // than the frame, and two no longer match the size that it states.
  for (const std::size_t at :
       {std::size_t{3}, std::size_t{12}, std::size_t{500}, image.size() - 30, image.size() - 6}) {
    Bytes damaged = image;
    damaged[at] ^= 1;
    EXPECT_FALSE(CGvG::getBattleContextWorkDecompressBinary_cs2(0, damaged)) << at;
    EXPECT_FALSE(CGvG::getBattleContextWorkDecompressBinary_cs2(0, std::span(image).first(at))) << at;
  }
  // After ten refusals slot 0 still has no fighters, as initializeBattleContext left it.
  EXPECT_EQ(CGvG::battleGetBattleContext(0).avatars.avatarSize, 0);

  // As a client enters: a trial, the context before the battle, and the image again.
  EXPECT_TRUE(CGvG::getBattleContextWorkDecompressBinary_cs2(0, image));
  // This battle lacks the effects and commands that the fixture added, so they can only come from
  // the image.
  CGvG::battleSetBattleContext(TestBattle().live());
  EXPECT_TRUE(CGvG::getBattleContextWorkDecompressBinary_cs2(0, image));
  EXPECT_TRUE(isLive(CGvG::battleGetBattleContext(0)));
}

TEST_F(Formats, TheTextLogTellsATurnAndDropsWholeEntries) {
  // The name has a quote, a backslash and a line break. The first two are escaped, and the last
  // becomes a space. In the expected texts '@' stands for this name.
  edit(21, [](SBattleParam& p) { p.config.name = "a\"\\\n", p.skillCmds[0].name1 = "技"; });
  master->skillSets.rows[121] = {at(21, {effect(EFFECT(Buff_Speed_Fixed), 1, 1)})};
  edit(2, [](SBattleParam& p) { p.specialCardCmd.efficacy_id = {121}; });
  const std::string name = R"("a\"\\ ")";
  const std::string
      card =
          R"({"src":"名2","team":1,"type":0,"msg":[{"mid":7,"tgt":"名2","sp_card":1},{"mid":207,"tgt":@}]})",
      skill = R"({"src":@,"team":0,"type":0,"msg":[{"mid":6,"tgt":@,"s1":"技"},{"mid":207,"tgt":@}]})",
      end = R"({"src":@,"team":0,"type":1,"msg":[{"mid":31,"n1":10,"tgt":@}]},)"
            R"({"src":@,"team":0,"type":1,"msg":[{"mid":269,"tgt":@}]})";
  auto logOf = [&](const std::string& entries) {
    return replace(R"({"p":[)" + entries + R"(],"turn":2})", "@", name);
  };
  // The copy lets each size below play the same turn again.
  engine.copy(2, 0);
  const std::string whole = logOf(card + "," + skill + "," + end), first = logOf(card);
  // The whole log needs one more byte for its zero. Thirty bytes beyond the first entry are too
  // few for any later one, thirty in all hold just the 17 characters of a log without entries, and
  // five not even those, so the text is empty.
  for (const auto& [size, expected] :
       {std::pair{whole.size() + 1, whole}, {first.size() + 30, first}, {30, logOf("")}, {5, ""}}) {
    std::vector<char> text(size, 'x');
    engine.copy(0, 2), engine.executeTurn(text);
    EXPECT_EQ(text.data(), expected);
  }
}

TEST(MasterFile, BringsTheOrderOfLinesAndTheRangesOfUnitsWeaponsAndSkills) {
  gdTable tables;
  const std::pair<const char*, const char*> rows[] = {
      {"Mission", R"([{"mission_id":4,"skillset_id":7}])"},
      {"SkillSet",
       R"([{"id":7,"skillset_id":7,"inv_order":2,"atk_cnt":5},{"id":8,"skillset_id":7,"inv_order":1}])"},
      {"UseLimit", R"([{"use_limit_id":2,"category":3,"use_limit_num":4}])"},
      {"WeaponMotion", R"([{"weapon_motion_id":1,"range_type":3},{"weapon_motion_id":2,"range_type":2}])"},
      {"Unit", R"([{"unit_id":10,"range_type":1},{"unit_id":11,"range_type":2}])"},
      {"Equip",
       R"([{"equip_id":20,"weapon_motion_id":1},{"equip_id":21,"weapon_motion_id":2},{"equip_id":22}])"},
      {"SkillBlock", R"([{"skillblock_id":30,"weapon_type":1},{"skillblock_id":31,"weapon_type":2}])"}};
  for (const auto& [table, json] : rows) ASSERT_EQ(tables.Find(table)->AddParams(json), "");
  const auto master = *readMaster(writeMaster(tables));
  EXPECT_EQ(master->missions[4].kind, Master::Mission::Arena);
  // Row 8 has the lower inv_order, so row 7 becomes the second line and has its five strikes at
  // index 1.
  EXPECT_EQ(master->skillSets[master->missions[4].weather].at(1).strikes, 5);
  EXPECT_EQ(std::pair(master->useLimits[2].category, master->useLimits[2].uses), std::pair(3, 4));
  using Ids = std::unordered_set<int>;
  // Only range type 2 counts as long. Weapons and skills get theirs from a motion, and equip 22
  // names none.
  EXPECT_EQ(std::tie(master->longUnits, master->longWeapons, master->longSkills),
            std::tuple(Ids{11}, Ids{21}, Ids{31}));
}

TEST(MasterFile, IsRefusedWhenItIsCutOrUnsoundAndTheOldOneStays) {
  const std::string sound =
      R"({"Mission":[{"mission_id":1,"mission_stage_id":1,"background":190005},{"mission_id":9,"wave":3}],
    "MissionWave":[{"mission_wave_id":91,"bgm":8},{"mission_wave_id":92}],
    "SkillSet":[{"id":1,"skillset_id":1,"tgt_id":2,"effect_id1":3}],"SkillTarget":[{"id":2,"tgt_team":9,"tgt_type1":140}],
    "EffectContent":[{"id":3,"effect_type":4,"param1":5}]})";
  ASSERT_TRUE(CGvG::setupMasterTable(bytesOf(sound)));
  // Each pattern is found in one place only: the closing quote keeps "Mission" apart from
  // "MissionWave", and the colon keeps ":5}" apart from 190005.
  for (const auto& [from, to, complaint] :
       {std::array{"\"effect_type\":4", "\"effect_type\":318", "unknown kind"},
        {":140", ":149", "unknown filter"},
        {"\"tgt_team\":9", "\"tgt_team\":40", "unknown team"},
        {"\"effect_id1\":3", "\"effect_id1\":4", "no row"},
        {":5}", ":-5}", "limits"},
        {"\"Mission\"", "\"Other\"", "no mission"}})
    EXPECT_THAT(readMaster(replace(sound, from, to)).error(), HasSubstr(complaint));
  // The text without its last brace is refused, and the queries below still answer from the sound
  // one.
  EXPECT_FALSE(CGvG::setupMasterTable(bytesOf(sound).first(sound.size() - 1)));

  using enum EQueryInfo;
  auto ask = [](EQueryInfo what, int param = 0) { return CGvG::queryInfo_cs2(0, what, param); };
  CGvG::initializeBattleContext(SMissionInfo{1});
  EXPECT_EQ(std::tuple(ask(eTurnTime), ask(eBackGround), ask(eBGM)), std::tuple(10'000, 190005, 11));
  const auto battle = std::make_unique<SBattleContext>(CGvG::battleGetBattleContext(0));
  battle->team[0].guild_id = 4, battle->team[1].guild_id = 7;
  ASSERT_TRUE(CGvG::battleSetBattleContext(*battle));
  EXPECT_EQ(ask(eBGM), 12);
  CGvG::initializeBattleContext(SMissionInfo{9});
  // Wave 92 gives no bgm, so its row holds 0 and the query answers 6 instead.
  EXPECT_EQ(std::tuple(ask(eTurnTime), ask(eBGM_FromWaveID, 91), ask(eBGM_FromWaveID, 92)),
            std::tuple(5'000, 8, 6));
}

}  // namespace
}  // namespace gvg
