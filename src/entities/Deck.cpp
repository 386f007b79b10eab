/*
 * Writes the fighters of a side as the JSON of a deck and reads them back. Reading first counts
 * the entries, then parses them in full, and last adds them one after another to a battle context
 * made for the trial, so a deck passes only if the engine accepts its fighters together.
 */
#include "entities/Deck.h"

#include <memory>

#include "gvg/Setup.h"

namespace btl {
namespace {

struct CPvPTemp {
  std::vector<SBattleAvatar> avatars;
  RECORD(CPvPTemp, avatars)
};
// A fighter has 9 kB even where its text is "{}", so they are counted before they are read.
struct DeckCount {
  struct Skipped {
    RECORD(Skipped)
  };
  std::vector<Skipped> avatars;
  RECORD(DeckCount, avatars)
};

}  // namespace

CDeck deckOf(std::span<const SBattleAvatar> fighters) {
  return {toJson(CPvPTemp{{fighters.begin(), fighters.end()}})};
}

Result<std::vector<SBattleAvatar>> fightersOf(const CDeck& deck) {
  const auto counted = fromJson<DeckCount>(deck.data);
  if (!counted || counted->avatars.empty() || std::ssize(counted->avatars) > maxTeamSize)
    return Failure{"a deck has 1 to 13 fighters"};
  auto read = fromJson<CPvPTemp>(deck.data);
  if (!read) return Failure{read.error()};
  // The context is dropped on return; only the answers of addFighter matter.
  const auto trial = std::make_unique<SBattleContext>();
  for (const SBattleAvatar& fighter : read->avatars)
    if (!gvg::addFighter(*trial, fighter)) return Failure{"a fighter of a deck is unsound"};
  return std::move(read->avatars);
}

}  // namespace btl
