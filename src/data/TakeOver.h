/*
 * Copies the player's things from a reply into the stores of gdUserData. One template serves
 * replies of different shapes, because each store is touched only if the body's type has the
 * matching array. The awakened lists are kept apart and have to be taken over by a call of their
 * own.
 */
#pragma once
#include "data/gdItem.h"
#include "data/gdMission.h"
#include "data/gdParty.h"
#include "data/gdPvP.h"
#include "data/gdRequest.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"

// What a reply brings of the player's things, whichever of these arrays it has.
template <class Body>
void takeOver(const Body& body) {
  using Data = gdUserData;
// The test is made at compile time, so a body without the member still compiles and its line drops
// out.
#define IF_IT_HAS(member) if constexpr (requires { body.member; })
  IF_IT_HAS(u_status) Data::General().UpdateStatus(body.u_status);
  // One array feeds two stores, which must be updated together.
  IF_IT_HAS(u_avatar) {
    Data::Avatar().Update(body.u_avatar);
    Data::AuraMemory().Update(body.u_avatar);
  }
  IF_IT_HAS(u_equip) update(Data::Equipment().Equipment, body.u_equip);
  IF_IT_HAS(u_unit) update(Data::Unit().Character, body.u_unit);
  IF_IT_HAS(u_spcard) update(Data::SpCard().SpCards, body.u_spcard);
  IF_IT_HAS(u_inchip) update(Data::Inchip().QelInchip, body.u_inchip);
  IF_IT_HAS(u_skill_block) Data::SkillBlock().Add(body.u_skill_block);
  IF_IT_HAS(u_item) update(Data::Item().Item, body.u_item);
  IF_IT_HAS(u_code) update(Data::Code().Code, body.u_code);
  IF_IT_HAS(u_mission) update(Data::Mission().Mission, body.u_mission);
  IF_IT_HAS(u_party) update(Data::Party().PartyList, body.u_party);
  IF_IT_HAS(u_request) update(Data::Request().Request, body.u_request);
  IF_IT_HAS(u_pvp) {
    update(Data::PvP().UPvP, body.u_pvp);
    Data::PvP().SetTotals(body.u_pvp);
  }
#undef IF_IT_HAS
}

// What the player got a second time, and what that has awakened, is shown after the reply.
inline void takeAwakened(const auto& body) {
  refill(gdUserData::Unit().AwakeList, body.awake_list);
  refill(gdUserData::SkillBlock().AwakeList, body.awake_skillblock_list);
}
inline void forgetAwakened() {
  // Called before a request, so that a failed one doesn't show the last result.
  gdUserData::Unit().AwakeList.clear();
  gdUserData::SkillBlock().AwakeList.clear();
}
