/*
 * Plays a plan's battle wave by wave and sums it up in an outcome. Slot 0 of the engine holds the
 * real battle, slot 1 follows the log as a screen would, and slot 2 is for trying things out. With
 * `checks`, a twin engine gets the same changes and must reach the same hash each turn. A broken
 * promise throws `Broken`, which ends the battle and becomes the outcome's fault.
 */
#include <cstring>
#include <random>

#include "engine/data/Json.h"
#include "gvg/formats/SavedImage.h"
#include "gvg/formats/WorkImage.h"
#include "tools/simulator/Contract.h"
#include "tools/simulator/Simulator.h"

namespace simulator {
namespace {

// Blue is the party and red the waves. The limit on turns ends a battle that neither side can
// finish.
constexpr int red = 0, blue = 1, longestFight = 1'000;

// Compares raw bytes, padding included, so it's stricter than comparing the fields one by one.
template <class Record>
bool same(const Record& a, const Record& b) {
  return std::memcmp(&a, &b, sizeof a) == 0;
}

class Fight {
 public:
  explicit Fight(const Plan& plan) : plan_(plan), engine_(plan.master), chance_(plan.seed) {
    if (plan.checks) twin_ = std::make_unique<gvg::Engine>(plan.master);
  }

  // The inner loop ends when a wave is decided or the turns run out. In the latter case the battle
  // isn't finished, so neither a new wave nor a continue is tried. The outcome is filled in after
  // a fault too.
  Outcome run() {
    try {
      start();
      do
        while (!live().isFinished() && outcome_.turns < longestFight) playTurn();
      while (live().isFinished() && (nextWave() || takeContinue()));
    } catch (const Broken& broken) {
      outcome_.fault = "turn " + std::to_string(outcome_.turns) + ": " + broken.what;
    }
    outcome_.won = outcome_.wavesWon == std::ssize(plan_.waves);
    outcome_.timeUp = live().res.isTurnOver;
    outcome_.hash = engine_.hash(0);
    for (const SBattleAvatar& fighter : live().fighters())
      if (fighter.team() == blue) outcome_.statistics.push_back(fighter.param.aggregate);
    if (!outcome_.statistics.empty()) outcome_.falls = outcome_.statistics[0][EAggregateIndex::ePartyDead];
    return outcome_;
  }

 private:
  const SBattleContext& live() const { return engine_.context(0); }
  // Drawn from the plan's seed, so a plan with the same seed meets the same chances again.
  bool oneIn(unsigned times) { return chance_() % times == 0; }
  // The twin gets all that changes a battle, but is never asked, shown or put on auto.
  void onBoth(auto change) {
    change(engine_);
    if (twin_) change(*twin_);
  }

  // `addFighter` fills a plain context first, which then goes to both engines. The copy in
  // `beforeWave_` is taken before the passives work.
  void start() {
    gvg::initialize(*scratch_, plan_.mission);
    for (const Fighters* team : {&plan_.party, &plan_.waves.at(0)})
      for (const SBattleAvatar& fighter : *team)
        expect(gvg::addFighter(*scratch_, fighter), "a fighter is refused");
    scratch_->rSeed = static_cast<std::int32_t>(plan_.seed);
    *beforeWave_ = *scratch_;
    onBoth([&](gvg::Engine& engine) { engine.setContext(*scratch_), engine.applyPassives(); });
    for (const SBattleAvatar& fighter : live().fighters())
      engine_.setAutoMode(fighter.id(), !plan_.leader || fighter.team() == red);
  }

  // A win is counted only if blue has won, and before asking whether a wave is left. After the
  // first win `wavesWon` is 1, which is also the index of the second wave.
  bool nextWave() {
    if (live().res.winTeam != blue || ++outcome_.wavesWon == std::ssize(plan_.waves)) return false;
    onBoth([&](gvg::Engine& engine) {
      SBattleContext& battle = *scratch_ = engine.context(0);
      battle.battle = outcome_.wavesWon, battle.cmds.cmdSize = 0, battle.res.mres = 0;
      for (STeamInfo& team : battle.team) team.cmdAvatarID = {}, team.team_combo = 0;
      // `remove` moves the others to the front and returns the leftover tail, whose size comes off
      // the count.
      battle.avatars.avatarSize -= std::ranges::remove(battle.fighters(), red, &SBattleAvatar::team).size();
      expect(engine.setContext(battle), "the context of a new wave is refused");
      for (SBattleAvatar enemy : plan_.waves[outcome_.wavesWon]) {
        // The turn count runs on across waves, so a wave that enters at turn 4 gets 4000 added.
        // `enemy` is a copy, which leaves the plan as it is and gives both engines the same value.
        enemy.param.aiParam[6] += 1000 * battle.turn;
        expect(engine.addFighter(enemy), "a fighter is refused");
      }
      *beforeWave_ = engine.context(0);
      engine.applyPassives(red);
    });
    return true;
  }

  // The continue's log is applied to slot 1 and the result copied back to slot 0. The twin's slot
  // 1 doesn't follow the log, so it's brought up to date first.
  bool takeContinue() {
    const std::int64_t player = plan_.party.at(0).id();
    if (!plan_.meddles || !engine_.canContinue(player)) return false;
    if (twin_) twin_->copy(1, 0);
    onBoth([&](gvg::Engine& engine) {
      engine.applyLogs(1, 0, engine.generateContinueLogs(player).m_commandLogSize);
      engine.copy(0, 1);
    });
    expect(!live().isFinished() && !engine_.canContinue(player),
           "a continue doesn't go on, or keeps its card");
    return ++outcome_.continues;
  }

  void playTurn() {
    // Keeps the state before the turn in slot 1, to which the loop below applies the log entry by
    // entry.
    engine_.copy(1, 0);
    engine_.executeTurn();
    const auto entries = engine_.generateLogs().entries();
    if (plan_.onTurn) plan_.onTurn(engine_, entries);
    std::optional<Contract> contract;
    if (plan_.checks) {
      checkTurn(entries.size());
      contract.emplace(engine_.context(1));
    }
    for (int i = 0; const SBattleCommandLog& entry : entries) {
      // At this entry the orders for the next turn are given: first the leader's, until one is
      // refused or none comes, then the AI's.
      if (entry.m_type == ELogType::eLogType_TurnProgress) {
        while (plan_.leader && give(plan_.leader(engine_))) {
        }
        while (askAI(1000)) {
        }
      } else if (plan_.meddles && oneIn(12))
        meddle(1000 * i / std::ssize(entries));
      // Read before it's applied, since the contract compares the entry with what has been shown
      // so far.
      if (contract) contract->read(entry);
      engine_.applyLogs(1, i++, 1);
    }
    if (contract) {
      contract->end();
      // Compared with the scratch copy, as orders given during the replay may have changed slot 0
      // since. Nothing in between may write to the scratch context.
      expect(same(engine_.context(1), *scratch_), "the replay doesn't lead to what the turn left");
    }
    ++outcome_.turns;
  }

  bool give(SBattleCommand command) {
    // `addCommand` may change the command it gets, so the twin has its own copy, and both must
    // come out alike.
    SBattleCommand again = command;
    const bool accepted = engine_.addCommand(command);
    expect(!twin_ || (twin_->addCommand(again) == accepted && same(command, again)),
           "the twin takes a command otherwise");
    return accepted;
  }

  // Asks twice when checking, as asking must not change the answer. Returns false once nobody
  // wants to act.
  bool askAI(int progress) {
    const auto command = engine_.askAI(progress);
    if (!command) return false;
    expect(!plan_.checks || same(*command, engine_.askAI(progress).value()), "the AI changes its mind");
    expect(give(*command), "the AI offers what is refused");
    return true;
  }

  // What a player and the screen do while a turn is shown.
  void meddle(std::ptrdiff_t progress) {
    const auto all = live().fighters();
    const std::size_t who = chance_() % all.size();
    const std::int64_t id = all[who].id(), target = oneIn(2) ? all[chance_() % all.size()].id() : 0;
    const auto kind = static_cast<EBattleCommandID>(chance_() % 9);
    engine_.clientInfos(1, *infos_);
    const SBattleClientInfo& info = (*infos_)[who];
    // Indexed by the kind of command. Kinds with a plain 0 have no button here, so they may be
    // refused. The check goes one way only: an unlit button whose command is accepted is no fault.
    const int lit[] = {0,
                       info.attackCommand.Enable,
                       info.skillCardCommand.Enable,
                       info.skillCommand[0].Enable,
                       info.skillCommand[1].Enable,
                       info.skillCommand[2].Enable,
                       0,
                       info.positionChangeCommand.Enable,
                       0};
    expect(give({id, target, kind}) || !lit[static_cast<int>(kind)], "a lit button is refused");

    gvg::Engine::Selection list;
    // The answers are dropped. The twin isn't asked any of this, so a question that changes the
    // battle shows up when the hashes are compared.
    engine_.targetsOf(0, {id, target, kind}, list);
    engine_.targetsOfWaiting(id, list);
    engine_.avatarHint(id, target);
    engine_.commandHint(id, live().genUID, list);
    askAI(static_cast<int>(progress));
  }

  // Leaves slot 0 as the turn left it in the scratch context.
  void checkTurn(std::size_t entries) {
    *scratch_ = live();
    expect(!gvg::checkContext(live()), "a turn leaves a context that the check refuses");
    engine_.copy(2, 0);
    // Starts at a random entry and applies the rest to the finished turn. This must change
    // nothing, as the entries' results are already there.
    engine_.applyLogs(2, static_cast<int>(chance_() % entries), maxLogEntries);
    expect(same(engine_.context(2), live()), "the rest of a log changes what the turn left");

    // The twin hasn't played this turn yet, so a resumed one has to play it and reach the same
    // hash.
    if (oneIn(10)) saveAndResume();
    if (oneIn(20)) packAndExpand();
    char text[4096];
    twin_->executeTurn(text);
    expect(twin_->hash(0) == engine_.hash(0), "the twin's hash differs");
    expect(bool(json::members(text)), "the text log is no JSON");
  }

  // The resumed engine replaces the twin, so every later turn tests it as well.
  void saveAndResume() {
    const auto read = gvg::readImage(gvg::imageOf(twin_->context(0)));
    auto resumed = std::make_unique<gvg::Engine>(plan_.master);
    expect(read && resumed->setContext(**read) && same(resumed->context(0), twin_->context(0)),
           "resuming changes the battle");
    twin_ = std::move(resumed);
  }

  // The work image is laid over the context from before the wave, so it must carry all that has
  // changed since.
  void packAndExpand() {
    const auto entered = std::make_unique<SBattleContext>(*beforeWave_);
    expect(gvg::expandWork(gvg::packWork(live()), *entered) && same(*entered, live()),
           "the work image lacks something");
  }

  // Only a reference, so the plan must outlive the fight.
  const Plan& plan_;
  gvg::Engine engine_;
  std::unique_ptr<gvg::Engine> twin_;
  std::mt19937 chance_;
  const std::unique_ptr<SBattleContext> scratch_ = std::make_unique<SBattleContext>(),
                                        beforeWave_ = std::make_unique<SBattleContext>();
  const std::unique_ptr<SBattleClientInfo26> infos_ = std::make_unique<SBattleClientInfo26>();
  Outcome outcome_;
};

}  // namespace

Outcome fight(const Plan& plan) { return Fight(plan).run(); }

}  // namespace simulator
