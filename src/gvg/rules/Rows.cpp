/*
 * Moves fighters between the front row and the rear. A fighter in front changes places at once,
 * while one in the rear only leaves requests, which count later when a relief is picked. The
 * fallen in front are replaced by the same choice and the same exchange, and couldChange decides
 * for all of these who may take part.
 */
#include "gvg/rules/Commands.h"
#include "gvg/rules/Turn.h"

// The front row and the rear.
namespace gvg {
namespace {

// Support members stay where they are.
bool couldChange(const Fighter& a, const Fighter& b) {
  // Only `b` must be able to fight. So a fallen front fighter can be relieved, but can't be asked
  // for its place.
  return !areFoes(a, b) && a.isInFront() != b.isInFront() && !a.isSupport() && fights(b);
}

// Who has asked for the place comes first, then who has the largest share of its HP.
const Fighter* reliefFor(const SBattleContext& battle, const Fighter& front) {
  // Pairs compare from left to right, so a request beats any share of HP. The share is in
  // millionths: 300 of 400 HP gives 750000. On a tie the earlier fighter stays.
  auto claim = [&](const Fighter& rear) {
    return std::pair(hasAsked(front, rear), Wide{rear.param.bs.hp} * 1'000'000 / rear.param.bs_max.hp);
  };
  const Fighter* best = nullptr;
  for (const Fighter& rear : battle.fighters())
    if (couldChange(front, rear) && (!best || claim(rear) > claim(*best))) best = &rear;
  return best;
}

void exchangePlaces(Play& play, const Fighter& front, const Fighter& rear, bool isAction) {
  play.changePlaces(front, rear);
  play.show(EAvatarAction::eChangePosition, &front, &rear);
  play.narrate(front, isAction);
  play.tell(Message::eBtlLog_Msg0400, &rear);
}

}  // namespace

bool canChangePlaces(const SBattleContext& battle, const Fighter& fighter) {
  return std::ranges::any_of(battle.fighters(),
                             [&](const Fighter& other) { return couldChange(fighter, other); });
}

// A request counts only as long as the change is still possible, so old ones needn't be cleared
// for this test.
bool hasAsked(const Fighter& front, const Fighter& rear) {
  const auto requests = std::span(front.chngReq.reqs).first(front.chngReq.reqSize);
  return front.isInFront() && couldChange(front, rear) &&
         std::ranges::count(requests, rear.id(), &SChangeRequest::avatar_id);
}

bool changePlaces(Play& play, const Fighter& fighter, std::int64_t named) {
  if (fighter.isInFront()) {
    // A `named` of 0 leaves the choice to reliefFor.
    const Fighter* rear = named ? play.battle.find(named) : reliefFor(play.battle, fighter);
    if (!rear || !couldChange(fighter, *rear)) return false;
    exchangePlaces(play, fighter, *rear, true);
    return true;
  }
  bool asked = false;
  // From the rear, nobody moves yet: the request goes to the named front fighter, or to each one
  // that could change.
  for (const Fighter& front : play.battle.fighters())
    if (couldChange(fighter, front) && (!named || front.id() == named)) {
      play.addRequest(front, fighter);
      asked = true;
    }
  return asked;
}

// Where no relief is found, the fallen fighter keeps its place.
void replaceFallen(Play& play) {
  for (const Fighter& front : play.battle.fighters())
    if (front.isInFront() && !front.isAlive())
      if (const Fighter* rear = reliefFor(play.battle, front)) exchangePlaces(play, front, *rear, false);
}

}  // namespace gvg
