/*
 * Plays series of battles from the command line and prints one line of averages for each. main
 * reads the options and hands either random teams or the chosen missions to report, which fights
 * one battle per seed. A broken invariant ends the whole run. The exit code is 0 if all went well,
 * 1 after a broken invariant and 2 after an exception, such as a wrong option.
 */
#include <cstdio>
#include <iostream>

#include "engine/base/Text.h"
#include "tools/simulator/Campaign.h"

namespace {

using namespace simulator;

// Also the list of valid options: Options looks each name up in this text. A new option has to
// start its own line after two spaces and be followed by a space, or it is refused.
constexpr const char* usage =
    R"(simulate [OPTION NUMBER]...   plays battles, and checks the engine's invariants in each
  --missions 10011   these, also a list with commas (all that have a play_index)
  --difficulty 2     1 normal, 2 hard (both)
  --level 20         of the party (the mission's play_index)
  --units 1,3,4,7    the companions (those of a new player, or the first who may join)
  --random 1         random teams with random skills, in place of missions
  --battles 100      for each line, with the seeds from
  --seed 1           on
  --show 1           prints the battles turn by turn
  --checks 0         without the invariants, which is much quicker
)";

class Options {
 public:
  explicit Options(std::span<char*> words) {
    for (std::size_t i = 0; i < words.size(); i += 2) {
      const std::string name = words[i];
      // A name without a number after it is refused like an unknown one. main prints the thrown
      // text, which is the usage.
      if (i + 1 == words.size() || std::string_view(usage).find("\n  " + name + ' ') == std::string::npos)
        throw std::invalid_argument(usage);
      // A repeated option adds to its list, and number() then goes by the first value given.
      for (const std::string& number : split(words[i + 1], ",")) values_[name].push_back(std::stoi(number));
    }
  }
  std::vector<int> list(const char* name) const {
    return values_.contains(name) ? values_.at(name) : std::vector<int>();
  }
  int number(const char* name, int otherwise) const {
    return values_.contains(name) ? values_.at(name)[0] : otherwise;
  }

 private:
  std::map<std::string, std::vector<int>> values_;
};

// One line of the report. False after a battle that broke an invariant, which is printed.
bool report(const Options& options, const std::string& name, const std::function<Plan(std::uint32_t)>& planOf,
            const std::function<Campaign::Assessment(const Plan&, const Outcome&)>& assess = {}) {
  // At least one battle, since the averages below divide by this.
  const int battles = std::max(1, options.number("--battles", 100)), first = options.number("--seed", 1);
  double wins = 0, timeUps = 0, turns = 0, falls = 0;
  std::vector<int> scores;
  std::array<int, 6> ranks{};
  for (int seed = first; seed < first + battles; ++seed) {
    Plan plan = planOf(seed);
    plan.checks = options.number("--checks", 1);
    const auto print = std::bind_front(printTurn, std::ref(std::cout));
    if (options.number("--show", 0)) plan.onTurn = print;
    const Outcome outcome = fight(plan);
    if (!outcome.fault.empty()) {
      // If the battle wasn't shown yet, it is fought again with printing on. The plan holds the
      // seed, so the same battle comes out. With --show 1 it has been printed already.
      if (!std::exchange(plan.onTurn, print)) fight(plan);
      std::cout << name << ", seed " << seed << ", " << outcome.fault << '\n';
      return false;
    }
    wins += outcome.won, timeUps += outcome.timeUp, turns += outcome.turns, falls += outcome.falls;
    // Only battles that were won are scored, and random teams come without an assessment.
    if (!assess || !outcome.won) continue;
    const auto [score, rank] = assess(plan, outcome);
    scores.push_back(score), ++ranks[rank];
  }
  std::printf("%-32s wins %3.0f%%  time-ups %3.0f%%  turns %4.1f  falls %.2f", name.c_str(),
              100 * wins / battles, 100 * timeUps / battles, turns / battles, falls / battles);
  // Sorts first and then asks whether there is anything to print. The middle one is the upper of
  // two: of 10, 20, 30 and 40 it is 30.
  if (std::ranges::sort(scores); !scores.empty())
    std::printf("  score %d to %d, mostly %d  C %d B %d A %d S %d", scores.front(), scores.back(),
                scores[scores.size() / 2], ranks[2], ranks[3], ranks[4], ranks[5]);
  std::puts("");
  return true;
}

bool playMissions(const Options& options) {
  const Campaign campaign;
  std::vector<Campaign::Trial> trials = campaign.trials();
  if (const auto chosen = options.list("--missions"); !chosen.empty()) {
    std::erase_if(trials, [&](const auto& trial) { return !std::ranges::count(chosen, trial.mission_id); });
    // A mission that was asked for but isn't among the trials is played all the same, with
    // difficulty 1 and level 1.
    for (const int id : chosen)
      if (!std::ranges::count(trials, id, &Campaign::Trial::mission_id)) trials.push_back({id, 1, 1});
  }
  // Stops at the first report that returns false, so the missions after a broken invariant aren't
  // played.
  return std::ranges::all_of(trials, [&](const Campaign::Trial& trial) {
    // Without the option, the difficulty is compared with itself and nothing is skipped. A skipped
    // trial counts as fine, so that the rest go on.
    if (trial.difficulty != options.number("--difficulty", trial.difficulty)) return true;
    const int level = options.number("--level", trial.level);
    const auto units = options.list("--units");
    const Fighters party =
        campaign.startingParty(level, units.empty() ? campaign.companionsFor(trial.mission_id) : units);
    const std::string name = "mission " + std::to_string(trial.mission_id) +
                             (trial.difficulty == 2 ? " hard" : "") + ", level " + std::to_string(level);
    return report(
        options, name,
        [&](std::uint32_t seed) { return campaign.plan(trial.mission_id, trial.difficulty, party, seed); },
        [&](const Plan& plan, const Outcome& outcome) {
          return campaign.assess(plan, trial.difficulty, outcome);
        });
  });
}

}  // namespace

int main(int count, char** words) try {
  const Options options(std::span(words, count).subspan(1));
  // Both branches return true for success, and the negation makes an exit code of 0 from it.
  return !(options.number("--random", 0) ? report(options, "random teams", randomPlan)
                                         : playMissions(options));
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 2;
}
