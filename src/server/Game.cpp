/*
 * Leads a request to the answer for its path and stores the player afterwards. Game::answer finds
 * the endpoint and the session, puts a copy of the player into a Call and hands it to the run()
 * made for that endpoint's types. That one reads the request, calls the answer and fills the reply
 * with what has changed for the player. The copy is saved after a reply with SC_OK, so a refusal
 * leaves the stored player as it was. Sessions also remember the last request and the player
 * before it, for a game that asks again.
 */
#include "server/Game.h"

#include <set>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "net/Endpoint.h"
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
#include "protocol/PvP.h"
#include "protocol/Request.h"
#include "protocol/Unit.h"
#include "protocol/Zinda.h"
#include "server/Call.h"
#include "server/Stamina.h"

namespace server {

// The list is included twice: here to declare the answers, and in find() to build their table. A
// name in it needs a RequestBody and a ResultProtocol of the same name.
#define ANSWERS(name) ANSWER(name);
#include "server/Answers.inc"
#undef ANSWERS

namespace {

using namespace eStatusCodeTable;
using CommonBody = BaseResultProtocol::CommonBody;

// The entries of a list that it didn't have before.
std::string changesOf(const records::Type& list, const void* before, const void* now) {
  // Entries are compared by their JSON, so one with a single changed field counts as new and is
  // told whole. From [A,B] to [A,C] this gives [C]; that B is gone isn't told.
  std::set<std::string> known;
  auto each = [&](const void* of, auto use) {
    const records::Elements all = list.elements(of);
    for (std::size_t i = 0; i < all.count; ++i)
      use(json::write(*list.element, static_cast<const char*>(all.first) + i * list.element->size));
  };
  each(before, [&](std::string text) { known.insert(std::move(text)); });
  std::string changes;
  each(now, [&](const std::string& text) {
    if (!known.contains(text)) changes += (changes.empty() ? "[" : ",") + text;
  });
  // Empty, not "[]", when nothing is new: tell() then leaves the member alone.
  return changes.empty() ? changes : changes + "]";
}

// Fills in the members of a reply that have the name of a field here. Lists that the answer wrote itself
// stay.
void tell(const records::Record& reply, void* body, const records::Record& record, const void* before,
          const void* now) {
  for (const records::Field& member : reply)
    for (const records::Field& field : record) {
      if (member.name() != field.name()) continue;
      const bool written =
          member.type->kind == records::Kind::Optional && member.type->elements(member.of(body)).count;
      if (written) continue;
      // Without a `before`, lists are told whole. What isn't a list is told whole in either case.
      const std::string text = before && field.type->kind == records::Kind::List
                                   ? changesOf(*field.type, field.of(before), field.of(now))
                                   : json::write(*field.type, field.of(now));
      if (!text.empty()) json::read(text, *member.type, member.of(body));
    }
}

template <class Sent, class Body>
Reply run(Call& call, std::string_view text) {
  Body body;
  CommonBody& common = body;
  common.status_code = SC_OK;
  const Player before = call.player;
  // For a repeated request, call.known is the player before the first attempt. If that one brought
  // an avatar and its reply got lost, the avatar is still new compared with it, even when the
  // second attempt is refused. Without a session, the state before this answer serves instead.
  const Player* const known = call.known ? call.known : &before;
  try {
    const auto sent = fromJson<Sent>(text);
    if (!sent) Log::debug(sent.error());
    require(bool(sent));
    answer(call, *sent, body);
  } catch (const Refusal& refusal) {
    Log::debug(std::string(refusal.where.file_name()) + ":" + std::to_string(refusal.where.line()) +
               " refuses with " + std::to_string(refusal.status));
    common.status_code = refusal.status;
    call.player = before;
    // The answer may have set this before it refused; a refusal tells lists only by their changes.
    call.everything = false;
  }
  if (call.player.player_id) {
    tell(Body::record(), &body, Player::record(), call.everything ? nullptr : known, &call.player);
    tell(Body::record(), &body, Call::Brought::record(), nullptr, &call.brought);
  }
  common.date = call.now;
  common.master_max_update = common.master_max_opdate = call.world.update.date;
  std::string reply = toJson(body);
  // Goes in before the closing brace. The comma is right because the common members come before
  // it, and the value must already be JSON.
  for (const auto& [name, value] : call.members)
    reply.insert(reply.size() - 1, "," + json::quoted(name) + ":" + value);
  return {common.status_code, std::move(reply), {}};
}

struct Known {
  unsigned flags;
  Reply (*run)(Call& call, std::string_view text);
};

// The path must have something besides slashes, or substr throws. The result points into the
// argument, which has to outlive it.
std::string_view withoutSlash(std::string_view path) { return path.substr(path.find_first_not_of('/')); }

const Known* find(std::string_view path) {
  using enum Endpoint::Flags;
  static const std::map<std::string_view, Known> all = [] {
    const std::map<std::string_view, Reply (*)(Call&, std::string_view)> answers = {
#define ANSWERS(name) {#name, run<name##RequestBody, name##ResultProtocol::BODY>},
#include "server/Answers.inc"
#undef ANSWERS
    };
    std::map<std::string_view, Known> found;
// Joins both lists by name. An endpoint without an answer is left out, so its path is refused like
// an unknown one.
#define ENDPOINT(name, path, flags, ...)                        \
  if (const auto at = answers.find(#name); at != answers.end()) \
    found[withoutSlash(path)] = {flags, at->second};
#include "protocol/Endpoints.inc"
#undef ENDPOINT
    return found;
  }();
  const auto at = all.find(path);
  return at == all.end() ? nullptr : &at->second;
}

std::string header(const Request& request, std::string_view name) {
  const auto at = request.headers.find(name);
  return at == request.headers.end() ? "" : at->second;
}

}  // namespace

Reply Game::refuse(int status) const {
  CommonBody body;
  body.date = now_();
  body.status_code = status;
  body.master_max_update = body.master_max_opdate = world_.update.date;
  return {status, toJson(body), {}};
}

Game::Session* Game::sessionOf(const Request& request) {
  // Unknown ids are passed over, so an old cookie before the valid one does no harm.
  for (const std::string& piece : split(header(request, "cookie"), "; "))
    if (piece.starts_with("ssid="))
      if (const auto at = sessions_.find(std::string_view(piece).substr(5)); at != sessions_.end())
        return &at->second;
  return nullptr;
}

// A player is logged in on one device at a time.
std::string Game::open(std::uint64_t player_id) {
  std::erase_if(sessions_, [&](const auto& entry) { return entry.second.player_id == player_id; });
  const std::string id = world_.code(32);
  // The remembered request starts empty and thus differs from the first real one, which then sets
  // `known`.
  sessions_[id] = {player_id, dayOf(now_()), {}, {}};
  return "ssid=" + id;
}

Reply Game::answer(const Request& request) {
  if (request.path == World::Battle::path) return {SC_OK, world_.battle.master, {}};
  const Known* endpoint = find(request.path);
  if (!endpoint) return refuse(SC_BadRequest);

  Call call{.world = world_,
            .tables = world_.tables,
            .now = now_(),
            .uuid = header(request, "x-uuid"),
            .backup_id = header(request, "x-backup-id"),
            .master_date = header(request, "x-master-max-update")};
  Session* session = nullptr;
  const bool newDay = request.path == "api/base/date.json";
  if (!(endpoint->flags & Endpoint::WithoutCookie)) {
    session = sessionOf(request);
    if (!session) return refuse(SC_Unauthorized);
    // The request for the new date must pass, since it alone brings session->day up to date.
    if (session->day != dayOf(call.now) && !newDay) return refuse(SC_NewDate);
    call.player = *world_.players.find(session->player_id);
    // Comes before the answer and before `known` is taken, so both start from the points as they
    // are now.
    recover(call.player.u_status, call.now);
    // The same once more: perhaps the first reply got lost, and with it what had changed.
    if (const std::string asked = request.path + request.body; session->asked != asked) {
      session->asked = asked;
      session->known = call.player;
    }
    call.known = &session->known;
  }

  Reply reply = endpoint->run(call, request.body);
  // Leaves before the save, the cookie and the new day. After a refused date request, the others
  // still get SC_NewDate.
  if (reply.status != SC_OK) return reply;
  if (call.player.player_id) world_.players.save(call.player);
  if (endpoint->flags & Endpoint::GivesCookie) reply.cookie = open(call.player.player_id);
  if (newDay) session->day = dayOf(call.now);
  return reply;
}

}  // namespace server
