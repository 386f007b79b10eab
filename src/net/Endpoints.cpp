/*
 * Defines one `Endpoint` for each entry of protocol/Endpoints.inc, through the macro at the end.
 * `endpoint` wraps `forget`, `write`, `read` and `failed` in functions that take untyped pointers
 * and cast them back to the entry's request and reply. Overload resolution then picks the special
 * function for that type, or else the template. What an entry says after its flags becomes
 * `succeeded`.
 */
#include "app/bsJsonForm.h"
#include "data/gdMission.h"
#include "data/gdPvP.h"
#include "data/gdRequest.h"
#include "data/gdShop.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "data/gdZinda.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "entities/gdAuraMemory.h"
#include "entities/gdSkillBlock.h"
#include "net/Endpoint.h"
#include "net/bsNetworkManager.h"
#include "protocol/Account.h"
#include "protocol/Achievement.h"
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "protocol/Home.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "protocol/Master.h"
#include "protocol/Mission.h"
#include "protocol/PvP.h"
#include "protocol/Request.h"
#include "protocol/Shop.h"
#include "protocol/StatusCode.h"
#include "protocol/Unit.h"
#include "protocol/Zinda.h"

using enum Endpoint::Flags;
using namespace eStatusCodeTable;

namespace {

// What is sent, read and taken over in the same way for all; those that differ follow.

template <class Request>
void write(const Request& sent, bsJsonForm& form) {
  form.AddFields(Request::record(), &sent);
}

template <class Reply>
std::string read(std::string_view text, Reply& reply) {
  if (!trim(text).starts_with('{')) return "expected an object";  // `null` would read as an empty success
  // The whole body is tried first. If that fails, `body` stays as it was and only the common
  // members are taken, so `cmnbody` can be filled although the reading counts as failed.
  auto body = fromJson<typename Reply::BODY>(text);
  if (body) {
    reply.body = std::move(*body);
    reply.cmnbody = reply.body;
  } else if (auto common = fromJson<BaseResultProtocol::CommonBody>(text)) {
    reply.cmnbody = std::move(*common);  // an error has no more than these
  }
  // Still the reason why the whole body couldn't be read, even if the common members could.
  return body.error();
}

template <class Reply>
void failed(const Reply&) {}

template <class Request>
void forget(const Request&) {}

// The day on which the game was started, by Japan's clocks.
void write(RegistRequestBody sent, bsJsonForm& form) {
  const Clock& clock = Clock::get();
  // Rounded, because the two times are read one after the other and may lie a moment apart. At one
  // hour ahead of universal time this is 60, and 00:30 is sent as 08:30 of the same day.
  const auto zone = std::llround((clock.localTime() - clock.universalTime()).totalMinutes());
  sent.regist_date = sent.regist_date - TimeSpan::minutes(zone) + TimeSpan::hours(9);
  // The explicit type calls the template; without it this overload would call itself forever. The
  // changed date stays in the copy, for `sent` is taken by value.
  write<RegistRequestBody>(sent, form);
}

// The tables beside the other members are left as texts for the refresh.
std::string read(std::string_view text, MasterResultProtocol& reply) {
  const std::string reason = read<MasterResultProtocol>(text, reply);
  if (auto members = json::members(text)) reply.tables = std::move(*members);
  // A table sent as `null` is treated like one that wasn't sent at all.
  std::erase_if(reply.tables, [](const auto& table) { return table.second == "null"; });
  reply.tables.erase("m_loginbonus_sp");
  reply.tables.erase("m_loginbonus_cb");
  return reason;
}

// Its screens go on without a guild.
std::string read(std::string_view text, GuildHomeResultProtocol& reply) {
  const std::string reason = read<GuildHomeResultProtocol>(text, reply);
  // The reason is still returned, so the reply counts as failed, but these members now hold empty
  // values instead of nothing. `mg_gvg_guild` isn't filled, which is how a missing guild can be
  // told.
  if (!reason.empty()) {
    auto& body = reply.body;
    body.mg_gvg_guild_player.emplace();
    body.mg_gvg_bbs_log.emplace();
    body.u_gvg_notice.emplace();
    body.mg_gvg_notice_guild.emplace();
    body.mg_gvg_guild_role.emplace();
    body.u_gvg_guild_request.emplace();
  }
  return reason;
}

// The player is told of the shortage with the newest numbers.
void failed(const MissionStartResultProtocol& reply) {
  // Any other status leaves the player's data alone.
  if (reply.StatusCode() == SC_StaminaShortage) gdUserData::UpdateMissionStartStaminaShortage(reply);
}
// From there comes the version that the server wants.
void failed(const MasterResultProtocol& reply) {
  if (reply.StatusCode() == SC_RequiredNewestVersion) gdUserData::UpdateURLSore(reply.body.url_store);
}

// What the last reply brought is gone before the next one is asked for: if that fails, nothing old is shown.
void forgetAwakened() {
  gdUserData::Unit().AwakeList.clear();
  gdUserData::SkillBlock().AwakeList.clear();
}
// Goes further than `forgetAwakened`, since a mission's result also has skill blocks and a result
// of its own to clear.
void forgetMission() {
  forgetAwakened();
  gdUserData::SkillBlock().GetList.clear();
  gdUserData::Mission().MissionResult = {};
}
void forget(const MissionResultRequestBody&) { forgetMission(); }
void forget(const EventMissionResultRequestBody&) { forgetMission(); }
void forget(const BoxGetRequestBody&) { forgetAwakened(); }
void forget(const ShopDiaRequestBody&) { forgetAwakened(); }
void forget(const ShopCoinRequestBody&) { forgetAwakened(); }
void forget(const ShopCardRequestBody&) { gdUserData::Shop().ResultSpcardIdList.clear(); }
void forget(const RequestResultRequestBody&) { gdUserData::Request().Reward = {}; }
void forget(const PvPResultRequestBody&) { gdUserData::PvP().PvPResult = {}; }
void forget(const ZindaResultRequestBody&) {
  forgetAwakened();
  gdUserDataZinda& zinda = gdUserData::Zinda();
  zinda.Direction.reset();
  zinda.UnitList.clear();
  zinda.UnitReward.clear();
}

// The player's data and the network manager each hold the id, so both are set together.
void loggedIn(std::uint64_t player_id) {
  gdUserData::General().PlayerId = player_id;
  bsNetworkManager::Instance()->SetPlayerID(player_id);
}

void startMission(const MissionStartRequestBody& sent, const MissionStartResultProtocol& reply) {
  gdUserData::UpdateMissionStart(sent.mission_id, reply);
  // The mission's start is always taken over, but it is saved for resuming only once the tutorial
  // has reached this step.
  if (gdUserData::General().TutorialInit() >= PlayerTutorialRequestBody::FirstTutorialLastStep)
    gdUserData::Local().SaveSuspendPreStaticData(sent, reply);
}

// Special overloads have to be declared above this template: one that came later wouldn't be
// found, and the general one would be used without any error. The lambdas capture nothing, as they
// must become plain function pointers, and the values go by position, in the order of `Endpoint`'s
// members.
template <class Request, class Reply>
constexpr Endpoint endpoint(const char* path, unsigned flags,
                            void (*succeeded)(const void*, const BaseResultProtocol&)) {
  return {
      path,
      flags,
      [](const void* sent) { forget(*static_cast<const Request*>(sent)); },
      [](const void* sent, bsJsonForm& form) { write(*static_cast<const Request*>(sent), form); },
      []() -> std::shared_ptr<BaseResultProtocol> { return std::make_shared<Reply>(); },
      [](std::string_view text, BaseResultProtocol& reply) { return read(text, static_cast<Reply&>(reply)); },
      succeeded,
      [](const BaseResultProtocol& reply) { failed(static_cast<const Reply&>(reply)); }};
}

}  // namespace

// An entry's code sees the request as `sent` and the reply as `reply`, and may use neither. The
// casts are unchecked, so whoever calls an endpoint must pass the request and reply types made
// from the same name.
#define ENDPOINT(name, path, flags, ...)                                                       \
  const Endpoint endpoints::name = endpoint<name##RequestBody, name##ResultProtocol>(          \
      path, flags, [](const void* all, const BaseResultProtocol& common) {                     \
        [[maybe_unused]] const auto& sent = *static_cast<const name##RequestBody*>(all);       \
        [[maybe_unused]] const auto& reply = static_cast<const name##ResultProtocol&>(common); \
        __VA_ARGS__;                                                                           \
      });
#include "protocol/Endpoints.inc"
#undef ENDPOINT
