/*
 * Turns stored parties into what requests and battles need. A party holds only ids, so each use
 * looks them up in the stores of avatars, units and cards, where one may have gone since the party
 * was saved. A party that was sent is stored from the request and made the active one.
 */
#include "data/gdParty.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "entities/CMissionManager.h"
#include "protocol/Unit.h"
#include "rules/Limits.h"
#include "tables/gdTable.h"

gdParty::gdParty(const bsNetResCommonUParty& r)
    : party_id(r.party_id),
      avatar_no(r.avatar_no),
      unit_id{r.unit_id1, r.unit_id2, r.unit_id3, r.unit_id4},
      spcard_id(r.spcard_id) {}

gdParty::operator bsNetResCommonUParty() const {
  // An id that its store lacks becomes 0, the empty place: with units 7 and 9 of which 9 is gone,
  // 7 and 0 are sent.
  auto present = [](const auto& store, auto number) { return store.contains(number) ? number : 0; };
  bsNetResCommonUParty r;
  r.party_id = party_id;
  r.avatar_no = static_cast<std::uint8_t>(present(gdUserData::Avatar().Character, avatar_no));
  // r.unit_id holds pointers to members, which lets a loop reach the separately named fields. Each
  // unit keeps its place, so gaps aren't closed.
  for (std::size_t i = 0; i < unit_id.size(); ++i)
    r.*r.unit_id[i] = static_cast<std::uint16_t>(present(gdUserData::Unit().Character, unit_id[i]));
  r.spcard_id = static_cast<std::uint16_t>(present(gdUserData::SpCard().SpCards, spcard_id));
  return r;
}

const gdParty* gdUserDataParty::GetParty(int party_id) const {
  // The range is tested before the cast, which would otherwise turn 257 into 1 and find the wrong
  // party.
  return 1 <= party_id && party_id <= rules::mostParties
             ? lookUp(PartyList, static_cast<std::uint8_t>(party_id), "パーティID不正")
             : nullptr;
}

std::uint16_t gdUserDataParty::LeadingUnit() const {
  // Party 1 is also tried when the active party exists but its first unit is no longer held.
  for (const std::uint8_t id : {ActivePartyId, std::uint8_t{1}})
    if (const gdParty* party = PartyList.find(id))
      if (const auto unit_id = party->unit_id[0]; gdUserData::Unit().Character.contains(unit_id))
        return unit_id;
  return 0;
}

Result<btl::CMissionManager::Fighters> btl::CMissionManager::createSingleBattleAvatas(const gdParty* party,
                                                                                      int team) {
  if (!party) return Failure{"there is no such party"};
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(party->avatar_no);
  Party own{gdUserData::General().PlayerId,
            gdUserData::General().PlayerName(),
            avatar,
            avatar ? avatar->getAuraMemory(true) : nullptr,
            {},
            party->spcard_id};
  // Empty places are skipped, so places 7, 0, 9, 0 give two units in a row.
  for (const std::uint16_t unit_id : party->unit_id)
    if (unit_id) own.units.push_back(gdUserData::Unit().GetUnit(unit_id));
  return createBattleAvatars(*gdTable::Instance(), own, team);
}

RECEIVED(UnitParty, UpdateUnitParty) {
  // The record is wrapped in an optional because update takes one, as replies have it.
  update(gdUserData::Party().PartyList, std::optional(sent.u_party));
  gdUserData::Party().UpdateActiveParty(sent.party_id);
  takeOver(reply.body);
}
