/*
 * Drives two developer tools through running frames and checks what reaches the screen. The first
 * test plays the same duel with the debug switch off and then on, so what differs between the two
 * passes comes from the switch. The second works through the lists of the design room: it taps a
 * choice, lets the room come to rest, plays it where needed, and then reads the label, the
 * fighters or the scene's parents. Both read the battle through the shared InGame state.
 */
#include <gmock/gmock.h>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/layout/UIScrollViewEx.h"
#include "game/battle/Duel_test.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/stage/stack/UIStackIcon.h"
#include "game/developer/BattleDebug.h"
#include "game/developer/DebugLog.h"
#include "game/root/Game.h"
#include "tables/gdTable.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"
#include "tests/tools/Sight.h"

using namespace btl;
using testing::AllOf, testing::HasSubstr, testing::IsEmpty, testing::Not, testing::SizeIs,
    testing::StartsWith;

namespace {

// Joins the texts of all DebugLog objects below the gauge parent, so a message spread over several
// objects compares as one string. It is empty once none is left, and two messages up at the same
// time run together and match neither.
std::string poppedUp() {
  std::string text;
  for (const auto& letter : InGame::Variables->gaugeParent->getAllInChildren<DebugLog>())
    text += sight::textOf(*letter->object());
  return text;
}

// Without a server, and so without a `Playing`.
struct DesignRoom : Driver {
  static constexpr std::int64_t right = 1, left = 2;

  DesignRoom() : Driver([](Engine& engine) { Game::start(engine, {.designRoom = true}); }) {
    // The manager is tested first because fighter() goes through it. Waiting for the left fighter
    // matters, as untilIdle() asks both fighters without testing them.
    until([] { return InGame::CM && fighter(left); });
    untilIdle();
    frames(20);
  }

  static Ref<BattleCharacter> fighter(std::int64_t id) { return InGame::CM->GetCharacter(id); }
  void untilIdle() {
    until(
        [] { return !CommandLock::IsLocked() && fighter(left)->IsResting() && fighter(right)->IsResting(); });
  }
  // Waits before the tap, so a button is not pressed while a command lock is on or a fighter still
  // moves.
  void push(const std::string& button) { untilIdle(), tap("debug_design/" + button), frames(); }
  void choose(const std::string& list, int value) {
    push(list);
    const std::string entry = formatText("buttons/grid/{0}", value);
    const auto view = find("debug_design/buttons")->get<UIScrollViewEx>();
    // Scrolls from 0 to the end in steps of 0.1 until the entry can be reached. Ten float
    // additions of 0.1 give slightly more than 1, so a limit of exactly 1 would skip the last
    // step; 1.05 lets it through and stops before 1.1.
    for (float down = 0; down < 1.05f && !reaches("debug_design/" + entry); down += 0.1f)
      view->setDragAmount(0, down), frames();
    push(entry);
    untilIdle();
  }
  std::string label() { return sight::textOf(*find("debug_design/effect_label")); }
  // Each picture is a check as well, since a flaw in view fails the test. Only the battle folder
  // is created here, so names have to begin with "battle/".
  void look(const std::string& name) {
    createFolders("build/tour/battle");
    save("build/tour/" + name + ".png");
    EXPECT_THAT(sight::flaws(), IsEmpty());
  }
  // An object cloned from a template is found under the template's name with "(Clone)" behind it.
  void untilShown(Ref<SceneObject> parent, const std::string& name) {
    until([&] { return bool(parent->find(name + "(Clone)")); });
  }
};

}  // namespace

TEST(BattleDebug, ShowsNothingUnlessItIsAskedFor) {
  // Each pass builds its own duel, and the switch is set before the battle begins.
  for (const bool isAskedFor : {false, true}) {
    Duel game(2, 2);
    BattleDebug::debugEnabled = isAskedFor;
    game.fighter(2).attackCmd.turn = 9;
    game.teach(1, 101, {TEAM(Enemy_AliveOnly), {}, 6, {gvg::effect(EFFECT(HPDamage_Fixed), 10)}});
    game.rules.master->skillSets.rows[101].push_back(
        gvg::TestBattle::at(1, {gvg::effect(EFFECT(Buff_Power_Percentage), 10)}));
    game.begin();
    game.play(2, EBattleCommandID::eNormalAttack);
    game.play(1, EBattleCommandID::eSkill1);
    // The watch ends with the message or on its 251st call. With the switch off it has to run to
    // that limit, which shows that nothing popped up in all that time; the flag then still holds
    // false.
    bool hasPopped = false;
    game.watch(
        [&, frames = 0]() mutable { return (hasPopped = poppedUp() == "＋パワー上昇") || ++frames > 250; });
    EXPECT_EQ(hasPopped, isAskedFor);
    game.untilAtRest();
    game.until([] { return poppedUp().empty(); });
    game.frames(20);

    // Read before the helper message and the removal below, so it holds the labels of the battle
    // as it was played.
    const std::string labels = sight::textOf(*InGame::Variables->tmpGUIPlace);
    EXPECT_EQ(sight::textOf(*InGame::Variables->stackIconGrid).find("ID:") != std::string::npos, isAskedFor);
    if (!isAskedFor) {
      EXPECT_EQ(labels, "");
      continue;
    }
    // A message handed to the proxy pops up in the same place as those of the battle.
    InGame::getProxy()->helper(1, "ここ");
    game.until([] { return poppedUp() == "ここ"; });
    game.look("battle/developer_overlay");
    EXPECT_THAT(InGame::debug->LastDamage(), SizeIs(10));
    EXPECT_THAT(labels, AllOf(HasSubstr("Damage:\n   1"), HasSubstr("1: Front  Player 名1\n"),
                              HasSubstr("21 F tgt:")));
    game.key("E");
    game.frames(2);
    const auto icons = InGame::Variables->stackIconGrid->getAllInChildren<UIStackIcon>();
    EXPECT_TRUE(std::ranges::any_of(icons, [](const auto& icon) { return icon->IsEmptyIcon(); }));
    // The label of a removed fighter has to go with it. The string read earlier still contains it,
    // so the text is read anew.
    InGame::CM->RemoveCharacter(21);
    game.frames(2);
    EXPECT_THAT(sight::textOf(*InGame::Variables->tmpGUIPlace), Not(HasSubstr("21 F tgt:")));
  }
}

TEST(DesignRoom, PlaysWhatIsChosenFromEveryList) {
  DesignRoom room;
  const BattleVariables& scene = *InGame::Variables;
  const gdTable& tables = *gdTable::Instance();
  room.look("battle/design_room");
  // The left fighter starts on the negative side of x, so a positive x further down means that it
  // has crossed the middle.
  EXPECT_LT(room.fighter(room.left)->position().x, 0);

  // A bow shoots from where it stands, unless the room says otherwise.
  room.choose("avatar", 4);
  room.choose("particle", 7001020);
  EXPECT_EQ(room.label(), "通常攻撃：hit_ice");
  // Switches the distance, so that the shot played with P is made from across the middle.
  room.push("dist");
  room.key("P");
  room.untilShown(scene.sspEffectParent, "hit_ice");
  EXPECT_GT(room.fighter(room.left)->position().x, 0);

  room.choose("skill", 102);
  room.push("play");
  room.until([&] { return room.fighter(room.left)->animControl.IsPlayingSkillAnim(); });
  room.choose("card", 3);
  room.push("play");
  room.until([&] { return sight::textOf(*scene.guiEffectParent).find("落ちる星") != std::string::npos; });

  room.choose("gui", Resource::win);
  // The effect must still be there after these frames. Then its absence below comes from choosing
  // another effect and not from its own end.
  room.frames(150);
  EXPECT_TRUE(scene.guiEffectParent->find("win(Clone)"));
  room.choose("ssp", Resource::boss_warning);
  EXPECT_FALSE(scene.guiEffectParent->find("win(Clone)"));
  room.push("play");
  room.untilShown(scene.sspEffectParent, "boss_warning");

  // A Ref turns false when its object is destroyed. The old map therefore has to be gone, not just
  // hidden, and one map is left.
  const auto firstMap = room.find("/_exe/map")->child(0);
  room.choose("map", 190'007);
  EXPECT_FALSE(firstMap);
  EXPECT_EQ(room.find("/_exe/map")->childCount(), 1);
  // Choosing a map leaves the label with the effect chosen before it.
  EXPECT_EQ(room.label(), "SSPエフェクト：boss_warning");

  // From here on the unit goes to the right fighter: it becomes 3 while the left one keeps 0.
  room.push("side");
  room.choose("unit", 3);
  EXPECT_EQ(std::pair(room.fighter(room.right)->unitId, room.fighter(room.left)->unitId), std::pair(3, 0));
  // The first push shows skill 1 of the chosen unit, with the name that the tables give for its
  // first skill block; the next push moves on to skill 2.
  room.push("skill");
  EXPECT_EQ(room.label(), "スキル1：" + tables.SkillBlock.Item(tables.Unit.Item(3)->skillblock_id1)->name);
  room.push("skill");
  EXPECT_THAT(room.label(), StartsWith("スキル2："));
  room.push("play");
  room.until([&] { return room.fighter(room.right)->animControl.IsPlayinAnim(AnimConrtol::Anim::Skill2); });

  room.push("unit");
  room.frames(5);
  room.look("battle/design_room_list");
  // The left fighter takes the size, although the unit chosen above went to the right one.
  room.push("black/sizes/size_l");
  room.untilIdle();
  EXPECT_TRUE(room.fighter(room.left)->isStout());
}
