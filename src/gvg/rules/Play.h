#pragma once
#include <bitset>

#include "gvg/LoadedMaster.h"
#include "gvg/rules/Dice.h"
#include "gvg/rules/Fighter.h"
#include "gvg/rules/Story.h"

namespace gvg {

// A battle while the rules are at work on it. They see it as constant, and change it only through the
// operations here, each of which writes a log entry and applies it. So a replay can't differ from its turn.
class Play {
 public:
  Play(const Master& rules, SBattleContext& context, SBattleCommandLogs& logs, Story* story = nullptr);

  const Master& master;
  const SBattleContext& battle;
  Dice dice;

  // Entries beyond the list are applied and counted, but not kept.
  int entries() const { return entries_; }
  bool overflows() const { return entries_ > maxLogEntries; }

  // Fighters
  void setPool(const Fighter& fighter, Aspects pool, Wide points);  // within its limits
  void fitMaxima(const Fighter& fighter, bool raisesHP = false);    // to its effects
  void setDown(const Fighter& fighter, bool down);
  void setTargetPoints(const Fighter& fighter, Wide points);
  void setUses(const Fighter& fighter, const std::array<int, 4>& skills, int card);
  void changePlaces(const Fighter& front, const Fighter& rear);
  void addRequest(const Fighter& front, const Fighter& rear);
  void resume(const Fighter& fighter, const Fighter& live, int readyAt);  // with the switches of `live`

  // Effects. An effect to be replaced or removed is one in the fighter's own list.
  bool addEffect(const Fighter& fighter, const SEffect& effect);  // false when the list is full
  void replaceEffect(const Fighter& fighter, const SEffect& old, const SEffect& effect);
  bool removeEffects(const Fighter& fighter, auto which) {  // false when there was none
    std::bitset<maxEffects> places;
    for (int i = 0; i < fighter.param.effects.m_nSize; ++i)
      if (const SEffect& effect = fighter.effects()[i]; effect.m_eEffectID && which(effect)) places.set(i);
    return clearEffects(fighter, places);
  }

  // Commands. They are passed by value, as every change sorts them anew.
  void changeCommand(SBattleCommand command, ECommandChangeReason reason);
  void removeCommand(SBattleCommand command, ECommandRemoveReason reason);
  void swapCommands(SBattleCommand a, SBattleCommand b, ECommandChangeReason reason);

  // The battle
  void setFirstCommand(const Fighter& fighter);
  void setRun(int team, const std::array<std::int64_t, 3>& members, int combo);
  void nextTurn(int turn);
  void finish(int winner, bool timeUp);
  void reopen(int turn);
  void mark(ELogType type, const Fighter& fighter);  // an entry that changes nothing

  // Statistics change at once, and get their entries with the seed's when all is done.
  void count(const Fighter& fighter, EAggregateIndex figure,
             Wide more = 1);  // a party's figure for all of it
  void writeFigures();

  // What is only shown. Gives the entry, unless the list is full.
  using Numbers = std::array<int, 6>;
  SBattleCommandLog* show(EAvatarAction action, const Fighter* source, const Fighter* target = nullptr,
                          const Numbers& numbers = {});
  void showOn(const Fighter& fighter, int status) {
    show(EAvatarAction::eCreateEffect, &fighter, nullptr, {status, 1});
  }
  void showOn(const Fighter& fighter, EEffectCreateType what) { showOn(fighter, static_cast<int>(what)); }

  // The text log: what is told from here on is an entry of this fighter's.
  void narrate(const Fighter& actor, bool isAction);
  void tell(int message, const Fighter* target = nullptr, int number = -1,
            const SCommandInfo* named = nullptr);

 private:
  using Params = std::array<int, 7>;
  SBattleCommandLog* write(ELogType type, std::int64_t source, std::int64_t target, const Params& params);
  void writePools(const Fighter& fighter, int hp, int aura, int maxHP, int maxAura);
  void writeEffect(const Fighter& fighter, int place, const SEffect& effect);
  bool clearEffects(const Fighter& fighter, const std::bitset<maxEffects>& places);
  void writeFigures(const Fighter& fighter, std::uint64_t figures);
  int indexOf(std::int64_t avatar_id) const;  // -1 for nobody

  SBattleContext& context_;
  SBattleCommandLogs& logs_;
  int entries_ = 0;
  std::array<std::uint64_t, maxFighters> changedFigures_{};
  std::array<std::uint64_t, 2> changedPartyFigures_{};
  Story* story_;
  Story::Sentence next_{};
};

// An entry has new values, never differences: the rest of a log may be applied to the state that it leads to.
void apply(const SBattleCommandLog& entry, SBattleContext& battle);

// What follows from other values, and so has no entries.
void sumTeams(SBattleContext& battle);
void sortCommands(std::span<SBattleCommand> commands);

}  // namespace gvg
