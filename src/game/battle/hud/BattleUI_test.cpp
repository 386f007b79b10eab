// Whole battles, played by a finger.
#include "game/battle/hud/BattleUI.h"

#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/touch/Slider.h"
#include "engine/ui/Camera.h"
#include "game/battle/Hud_test.h"
#include "game/battle/Staging_test.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/hud/buttons/SlidingMenu.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/hud/windows/Windows.h"
#include "ui/dialog/UIModalBackground.h"

using namespace btl;
using namespace testing;
using enum EBattleCommandID;
using enum EBattleMode;
using Mode = InGame::GameMode;
using State = BattleUI::UIState;
using Id = std::int64_t;

namespace {

const CBattleAvatarInfo& operated() { return InGame::battle()->getAvatar(BattleData::ActiveAvatarID); }
Id at(int place, ETeamID team) { return InGame::CM->GetAvatarIDFromPlaceIdx(place, team); }
bool areAllResting() {
  return std::ranges::all_of(InGame::CM->Characters(), [](auto& one) { return one.second->IsResting(); });
}
bool isOver() { return InGame::mode == Mode::None; }

// The turn's time stands while the player thinks.
struct Mission : Staging {
  // Both the names already shown and a log of what has been played. command() and the mission's
  // last check read it.
  std::set<std::string> used;

  Mission() : Staging(withCard(2)) { start(missionOf(3)); }

  // False when the battle is over instead.
  bool think() {
    // Waits for nine quiet checks in a row. One busy check sets the count back to 0, so a short
    // gap between two animations doesn't pass for rest.
    BattleData::TimerSpeed = 0;
    int calm = 0;
    until(
        [&] {
          calm = InGame::mode == Mode::Play && CommandLock::LockNum() == 0 && areAllResting() ? calm + 1 : 0;
          return calm > 8 || isOver();
        },
        longest);
    return !isOver();
  }
  void endTurn() {
    // Turn and wave are compared together, so going from turn 0 of one wave to turn 0 of the next
    // counts as a change too.
    const auto now = [] { return std::pair(BattleData::Turn, Fighting::slot(1).battle); };
    // Lets the turn's time, stopped by think(), run out almost at once.
    BattleData::TimerSpeed = 1000;
    until([&, before = now()] { return isOver() || now() != before; }, longest);
  }
  void show(const std::string& name) {
    // The insertion succeeds once for a name, so later calls cost no frames.
    if (used.insert(name).second) frames(8), glimpse("hud_" + name);
  }

  // One tap must add exactly one command. The list is searched for it, so its place among the
  // others doesn't matter.
  void expectCommand(const std::string& button, Id fighter, EBattleCommandID kind, Id target) {
    const auto before = slot(0).commands().size();
    tap(button);
    EXPECT_EQ(slot(0).commands().size(), before + 1) << button;
    EXPECT_THAT(slot(0).commands(),
                Contains(AllOf(Field(&SBattleCommand::avatar_id, fighter),
                               Field(&SBattleCommand::cmd_id, kind), Field(&SBattleCommand::tgt, target))))
        << button;
    // A menu may still hold its state while it closes, and the next tap needs the normal one.
    until([] { return InGame::UI->IsNormalState(); });
    frames(6);
  }

  // The second foe while it is up, else whom the arrow has gone on to.
  Id aim() {
    // Places count from 0. The id is tested first, since find() is dereferenced after it.
    const Id second = at(1, ETeamID::eRed);
    if (second <= 0 || !slot(1).find(second)->isAlive()) return BattleData::TargetAvatarID;
    tap("chara_collision1");
    return second;
  }

  // A skill without a target among allies is sent by its own entry. The others open a further
  // menu, where a face, or the button for all, sends the command.
  void useSkill(int index, const CSkillInfo& skill, Id foe) {
    using enum CSkillInfo::EAllyTargetType;
    const std::string entry = "btn_skill" + std::to_string(index);
    show("lit");
    tap("btn_skill");
    frames(8);
    show("skills");
    if (skill.getAllyTargetType() == eNone) {
      // Logged by hand, as no show() uses this name.
      used.insert("at a foe");
      return expectCommand(entry, skill.avatar_id, skillCommand(index), foe);
    }
    tap(entry);
    frames(8);
    const bool isForOne = skill.getAllyTargetType() == ePartial;
    show(isForOne ? "one_friend" : "all_friends");
    // A skill for one names the ally in place 1 as its target, and one for all sends 0.
    expectCommand(isForOne ? "btn_charaselect1" : "btn_charaselect5", skill.avatar_id, skillCommand(index),
                  isForOne ? at(1, ETeamID::eBlue) : 0);
  }

  void command() {
    // Both are read before the command is given, because giving it can make another fighter
    // active.
    const Id fighter = operated().avatarID, foe = aim();
    const std::vector<CSkillInfo> skills = InGame::battle()->getSkillCommandInfo(fighter);
    // The last skill is the one for a friend, which is worth saving up for.
    const int last = static_cast<int>(skills.size()) - 1, index = used.contains("one_friend") ? 0 : last;
    // Without skills `last` is -1, and the test stops before the empty list is indexed. With
    // three, index 2 is tried until "one_friend" has been shown, then index 0. A skill that isn't
    // enabled gives way to a normal attack.
    if (last >= 0 && skills[index].enable) return useSkill(index, skills[index], foe);
    expectCommand("btn_attack", fighter, eNormalAttack, foe);
  }

  // Call it after think(), when the gauges have come to rest; while they move they would differ
  // from the battle's figures.
  void compareWithTheBattle() {
    const auto share = [](const SBattleParam& one) { return float(one.bs.hp) / float(one.bs_max.hp); };
    for (const SBattleAvatar& fighter : slot(1).fighters())
      if (fighter.isAlive())
        EXPECT_FLOAT_EQ(InGame::CM->GetCharacter(fighter.id())->gauge->object()->get<Slider>()->value(),
                        share(fighter.param));
    const SBattleParam& own = slot(1).find(BattleData::ActiveAvatarID)->param;
    if (!slot(1).find(BattleData::ActiveAvatarID)->isSupport()) {
      EXPECT_EQ(text("status_direction/hp_value"), std::to_string(own.bs.hp));
      EXPECT_EQ(text("status_direction/aura_value"), std::to_string(operated().aura));
      EXPECT_FLOAT_EQ(find("status_direction/hpgage")->get<Slider>()->value(), share(own));
    }

    // The two digits are separate labels and may hold blanks, which are removed before comparing.
    // With a maximum of 10 turns and turn 0 running, 9 is expected.
    std::string digits = text("turn_mover_1") + text("turn_mover_2");
    std::erase(digits, ' ');
    EXPECT_EQ(digits, std::to_string(InGame::battle()->getMaxTurn() - slot(1).turn - 1));
    const int wave = slot(1).battle + 1;
    // Waves count from 0 in the slot: battle 0 must end in "1 3", while battle 2 has words in
    // place of numbers.
    EXPECT_THAT(text("info_direction"), EndsWith(wave == 3 ? "ラストバトル" : std::to_string(wave) + " 3"));
    EXPECT_EQ(InGame::Variables->charaCollisionParent->childCount(), std::ssize(slot(1).fighters()));
  }
};

}  // namespace

TEST(BattleUI, AMissionOfThreeWavesIsWonByTaps) {
  Mission game;
  ASSERT_TRUE(game.think());
  game.show("mission");
  const Id player = BattleData::UserAvatarID;
  ASSERT_EQ(BattleData::ActiveAvatarID, player);
  const Id second = game.aim();
  game.expectCommand("btn_attack", player, eNormalAttack, second);
  // A command hands control on to the next ally.
  EXPECT_EQ(BattleData::ActiveAvatarID, at(1, ETeamID::eBlue));

  // think() comes first in each round, so the figures are compared at rest, and its false ends the
  // loop when the battle is over.
  for (; game.think() && !HasFailure(); game.endTurn()) {
    game.compareWithTheBattle();
    game.show("wave_" + std::to_string(Fighting::slot(1).battle + 1));
    if (Fighting::slot(1).battle == 1 && InGame::battle()->getCommandInputEnabled(player, eSpecialCard)) {
      const Id before = BattleData::ActiveAvatarID;
      game.expectCommand("btn_card", player, eSpecialCard, 0);
      // Unlike an attack, the card leaves the same fighter active.
      EXPECT_EQ(BattleData::ActiveAvatarID, before);
      game.used.insert("card");
    }
    // One pass for each of five fighters. Those who can't attack, or have btl_type 2, are passed
    // over by the change button.
    for (int fighter = 0; fighter < 5; ++fighter) {
      if (!operated().getCommandInputEnabled(eNormalAttack) || operated().btl_type == 2)
        game.tap("btn_change"), game.frames();
      else
        game.command();
    }
  }
  EXPECT_EQ(Fighting::result().clearWave, 3);
  // The win alone wouldn't show that these ways of giving a command were tried.
  EXPECT_THAT(game.used, IsSupersetOf({"at a foe", "one_friend", "card"}));
}

// The menu is opened once by its button and once by the back key, and both ways must stop the
// clock.
TEST(BattleUI, ThePlayerPausesThinksBetterOfItAndThenGivesUp) {
  Mission game;
  const auto askToGiveUp = [&] {
    game.frames(10);
    EXPECT_EQ(Clock::get().timeScale(), 0);
    game.tap("btn_escape");
    game.frames(10);
  };
  game.tap("btn_menu");
  askToGiveUp();
  game.tap("decline");
  game.until([] { return InGame::UI->IsNormalState(); });
  // Reaching another turn proves that declining has set time going again.
  game.untilNextTurn();

  ASSERT_TRUE(game.think());
  game.back();
  askToGiveUp();
  game.tap("accept");
  game.untilLeft();
  EXPECT_EQ(Fighting::result().clearWave, 0);
}

// ---- the random player

namespace {

// Says when the random test may demand a normal state. A window, the menu or a sliding menu that
// is still held excuses another one.
bool isAnythingOpen() {
  const auto gui = InGame::Variables->guiCamera->object();
  const auto menus = gui->getAllInChildren<SlidingMenu>();
  return !gui->getAllInChildren<BattleWindow>(false).empty() || InGame::Variables->menuWindow->isActive() ||
         std::ranges::any_of(menus, [](auto& menu) { return menu->IsHolding(); });
}

void actAtRandom(Playing& game, Random& chance) {
  auto targets = sight::targets();
  // Giving up would cut the battle short, and the help leads out of it.
  std::erase_if(targets,
                [](auto& one) { return one.object->name() == "accept" || one.object->name() == "btn_help"; });
  // Of 20 equal chances, 0 is the back key, 1 a swipe, 2 and 3 a long press of 1.1 seconds, and
  // the other 16 a short tap.
  const int choice = chance.below(20);
  if (choice == 0) return game.back();
  if (choice == 1) return game.swipe({600, 88}, {-300, 0});  // along the stack
  if (targets.empty()) return;
  game.press(targets[chance.below(std::ssize(targets))].point, choice < 4 ? 1.1 : 0);
}

struct Fight {
  EBattleMode mode;
  int blue, red;
};
class RandomFinger : public TestWithParam<Fight> {};

}  // namespace

// Blue is too strong to lose, but its first fighters fall. Red attacks whenever it can.
TEST_P(RandomFinger, LeavesNothingHeldThroughAWholeBattle) {
  const auto [mode, blue, red] = GetParam();
  Hud game(blue, red);
  constexpr int blocks[] = {101, 113, 104, 103};  // at a foe, a friend, all friends, whom the rules choose
  for (SBattleAvatar& one : game.fighters) {
    // Team 0 is red and falls easily with 10 points. Of blue, fighters 1 and 2 have 30 and the
    // rest 1000.
    one.param.bs.hp = one.team() == 0 ? 10 : one.id() < 3 ? 30 : 1000;
    // The id picks the skill, so neighbours differ: id 4 gets the first, id 1 the second.
    game.teach(one.id(), blocks[one.id() % 4], {TEAM(Ally_AliveOnly), {{FILTER(Self)}}, 1, {}});
  }
  game.begin(mode);
  // The seed depends on the mode alone, so a failure can be repeated. Adding 1 keeps it from being
  // 0.
  Random chance(static_cast<std::uint64_t>(mode) + 1);
  std::set<State> seen;
  bool hasEnded = false;
  int lateCommands = 0;
  // Counts commands registered once the end has been seen, since true adds 1. The token has to
  // live as long as the loop.
  const Token listening =
      InGame::battle()->onCommandRegisterPost.subscribe([&](auto&, auto) { lateCommands += hasEnded; });

  for (int step = 0; !isOver() && !HasFailure(); ++step) {
    // Makes a battle that hangs fail instead of running on.
    ASSERT_LT(step, 3000);
    // Set again at each step, since a random tap can reach the speed button. One red fighter
    // attacks in turn: with five of them, step 7 gives id 23.
    BattleData::TimerSpeed = 2;
    // After a while everybody joins in, so that it comes to an end.
    for (const SBattleAvatar& one : game.fighters)
      if (!hasEnded && (one.id() == 21 + step % red || (one.team() == 1 && step > 120)))
        InGame::battle()->addBattleCommand(one.id(), eNormalAttack, 0);
    if (!game.dialog().empty()) game.answer(Playing::No);
    actAtRandom(game, chance);
    // From 0 to 7 frames, so some taps fall in the middle of an animation.
    game.frames(chance.below(8));
    // The battle may have ended during those frames, and the checks below look at a running one.
    if (isOver()) break;

    const State state = InGame::UI->State();
    seen.insert(state);
    // Stays true once set, which also stops the attacks added above.
    hasEnded |= state == State::Disable;
    if (BattleData::IsGvG()) EXPECT_EQ(BattleData::ActiveAvatarID, 1);
    // From here on nothing is open, so a leftover hold, backdrop, collider or stopped clock is a
    // failure.
    if (isAnythingOpen()) continue;
    EXPECT_THAT(state, AnyOf(State::Normal, State::Disable)) << step;
    EXPECT_FALSE(InGame::Variables->dialogBackground->isActive() ||
                 game.find("skill_touch_collider")->isActiveInTree())
        << step;
    EXPECT_EQ(Clock::get().timeScale(), 1) << step;
  }
  EXPECT_EQ(lateCommands, 0);
  // Makes sure the taps did open the menu and a dialog, or the checks above would have proved
  // little.
  EXPECT_THAT(seen, IsSupersetOf({State::Normal, State::Option, State::Dialog, State::Disable}));
  EXPECT_FALSE(Fighting::slot(1).find(1)->isAlive() && Fighting::slot(1).find(2)->isAlive())
      << "nobody has fallen";

  game.leave();
  game.frames(30),
      game.settle();  // the header's poll comes a second after a battle, and takes the key meanwhile
  // Blur and back key outlast the battle's scene, so they are checked after leaving it.
  EXPECT_FALSE(UIModalBackground::Instance() && UIModalBackground::Instance()->IsBlur());
  EXPECT_TRUE(game.isBackKeyFree());
}

// Tests are named by the mode's number, so a mode can be listed just once.
INSTANTIATE_TEST_SUITE_P(BattleUI, RandomFinger,
                         Values(Fight{eSingleBattle, 5, 5}, Fight{eTutorialGuildBattle, 13, 13},
                                Fight{ePvPBattle, 5, 5}),
                         [](auto& info) { return std::to_string(static_cast<int>(info.param.mode)); });
