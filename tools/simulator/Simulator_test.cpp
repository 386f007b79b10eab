/*
 * Fights many battles and looks at them from three sides: that the invariants hold, that the text
 * log is complete, and that a battle depends on its plan alone and not on the thread. The first
 * two tests watch each turn through onTurn, and also demand that enough different things happened
 * for their result to mean something.
 */
#include <gmock/gmock.h>

#include <set>
#include <thread>

#include "engine/data/Json.h"
#include "gvg/Statuses.h"
#include "tables/gdTable.h"
#include "tables/rows/M_GVGBtlLogTxt.h"
#include "tools/simulator/Campaign.h"

namespace simulator {
namespace {

TEST(Simulator, RandomBattlesKeepTheInvariants) {
  std::set<int> types, actions, shown;
  int continues = 0, laterWaves = 0, fullLogs = 0, doubles = 0;
  for (std::uint32_t seed = 1; seed <= 150; ++seed) {
    Plan plan = randomPlan(seed);
    plan.checks = true;
    plan.onTurn = [&](const gvg::Engine& engine, auto entries) {
      // Slot 0 is the state after the turn, and battle counts from 0, so anything above it is a
      // later wave.
      laterWaves += engine.context(0).battle > 0, fullLogs += entries.size() > 500;
      for (const SBattleCommandLog& entry : entries) {
        types.insert(static_cast<int>(entry.m_type)), actions.insert(static_cast<int>(entry.action()));
        if (entry.action() == EAvatarAction::eCreateEffect) shown.insert(entry.m_param1);
        doubles += entry.action() == EAvatarAction::eAttackBeginFlag && entry.m_param1 == 2;
      }
    };
    const Outcome outcome = fight(plan);
    ASSERT_EQ(outcome.fault, "") << "simulate --random 1 --seed " << seed;
    continues += outcome.continues;
  }
  // The invariants say little about what never happened.
  using gvg::Status;
  EXPECT_THAT(types, testing::IsSupersetOf({5, 18, 19, 25, 28, 29, 30, 31, 33, 100, 102}));
  EXPECT_THAT(actions, testing::IsSupersetOf(
                           {14, 15, 16, 17, 18, 19, 100, 101, 102, 103, 104, 105, 106, 107, 108, 150}));
  EXPECT_THAT(shown, testing::IsSupersetOf<std::vector<int>>(
                         {int(EEffectCreateType::eBomb), int(EEffectCreateType::eFirstDown), Status::Cover,
                          Status::Parry, Status::Barrier, Status::Counter}));
  // Each counter has to be above 0, so a change to randomPlan that no longer brings about, say, a
  // continue is noticed here.
  EXPECT_THAT((std::array{continues, laterWaves, fullLogs, doubles}), testing::Each(testing::Gt(0)));
}

// Receives the JSON of the text log. The defaults are values that mark a gap as unfilled, and the
// test below compares with exactly these.
struct Told {
  struct Sentence {
    int mid = -1, n1 = -1, sp_card = -1;
    std::string tgt = "nobody", s1 = "nothing";
    RECORD(Sentence, mid, n1, sp_card, tgt, s1)
  };
  struct Entry {
    std::vector<Sentence> msg;
    RECORD(Entry, msg)
  };
  std::vector<Entry> p;
  RECORD(Told, p)
};

TEST(Simulator, EverySentenceOfTheTextLogHasItsRowAndFillsItsGaps) {
  const Campaign campaign;
  std::set<int> told;
  std::set<std::string> faults;
  for (std::uint32_t seed = 1; seed <= 40; ++seed) {
    Plan plan = randomPlan(seed);
    // A second engine on the same master, so that telling a turn doesn't disturb the battle being
    // fought.
    gvg::Engine teller(plan.master);
    plan.onTurn = [&](const gvg::Engine& engine, auto) {
      char text[16'384];
      // Slot 1 is the state before the turn. From there the teller plays the same turn once more,
      // this time writing it as text.
      teller.setContext(engine.context(1));
      teller.executeTurn(text);
      const Told turn = *fromJson<Told>(text);
      for (const Told::Entry& entry : turn.p)
        for (const Told::Sentence& s : entry.msg) {
          told.insert(s.mid);
          const auto* row = campaign.tables().GVGBtlLogTxt.Item(s.mid);
          const std::string words = row ? std::string(row->text) : "";
          const auto lacks = [&](const char* gap, bool isEmpty) {
            return isEmpty && words.find(gap) != words.npos;
          };
          // A gap is a fault only if the row's text contains it and the value was never set:
          // "%n1%" with n1 at -1 is one, with n1 at 0 it isn't. A missing row is a fault in
          // itself.
          if (!row || lacks("%n1%", s.n1 < 0) || lacks("%tgt%", s.tgt == "nobody") ||
              lacks("%s1%", s.s1 == "nothing") || lacks("%sp_card%", s.sp_card < 1))
            faults.insert(std::to_string(s.mid) + " " + words);
        }
    };
    fight(plan);
  }
  EXPECT_THAT(faults, testing::IsEmpty());
  // No faults would mean little if few sentences had been told, so over 200 different ones are
  // required.
  EXPECT_GT(told.size(), 200u);
}

TEST(Simulator, EnginesOnSeveralThreadsFightAsTheyDoAlone) {
  const Campaign campaign;
  const Campaign::Trial trial = campaign.trials().back();
  const Plan plan = campaign.plan(trial.mission_id, trial.difficulty, campaign.startingParty(trial.level), 7);
  std::array<int, 3> hashes{};
  {
    // The threads are joined at the end of this block, so the hashes are complete before they are
    // compared.
    std::vector<std::jthread> threads;
    // All three threads read the same const plan, and each writes to its own element.
    for (int& hash : hashes) threads.emplace_back([&] { hash = fight(plan).hash; });
  }
  EXPECT_THAT(hashes, testing::Each(fight(plan).hash));
  Plan other = plan;
  ++other.seed;
  // Another seed must end differently, or equal hashes would prove nothing.
  EXPECT_NE(fight(other).hash, hashes[0]);
}

}  // namespace
}  // namespace simulator
