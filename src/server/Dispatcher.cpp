#include "server/Dispatcher.h"

#include <set>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "protocol/Reply.h"
#include "server/account/AccountAnswers.h"
#include "server/account/PlayRecord.h"
#include "server/battle/Hall.h"

namespace server {

using namespace eStatusCodeTable;
using answering::Step;
using CommonBody = BaseResultProtocol::CommonBody;

std::vector<Step>& answering::steps() {
  static std::vector<Step> all;
  return all;
}
std::vector<answering::Welcome>& answering::welcomes() {
  static std::vector<Welcome> all;
  return all;
}
std::vector<answering::Told>& answering::toldRecords() {
  static std::vector<Told> all;
  return all;
}

struct Dispatcher::Route {
  unsigned flags = 0;
  const Step* answer = nullptr;
  std::vector<const Step*> before, also;
};

namespace {

constexpr std::string_view newDay = "api/base/date.json";

// A new day stops all requests but its own, and the one that a login in the middle of the game begins with:
// what is asked once more after that login mustn't find another change kept.
bool mayBeOfAnotherDay(std::string_view path) { return path == newDay || path == "api/base/player.json"; }

// The entries of a list that it didn't have before.
std::string changesOf(const records::Type& list, const void* before, const void* now) {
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
  return changes.empty() ? changes : changes + "]";
}

// A member of a reply, and the field of a record that has its name.
struct Match {
  const records::Field &member, &field;
};
std::vector<Match> matchesOf(const records::Record& reply, const records::Record& record) {
  std::vector<Match> matches;
  for (const auto* part = &reply; part->base; part = &part->base())  // but for the common members
    for (const records::Field& member : *part)
      for (const records::Field& field : record)
        if (member.name() == field.name()) matches.push_back({member, field});
  return matches;
}

// Lists that the answer wrote itself stay.
void fill(const std::vector<Match>& matches, void* body, const void* before, const void* now) {
  for (const auto& [member, field] : matches) {
    if (member.type->kind == records::Kind::Optional && member.type->elements(member.of(body)).count)
      continue;
    const std::string text = before && field.type->kind == records::Kind::List
                                 ? changesOf(*field.type, field.of(before), field.of(now))
                                 : json::write(*field.type, field.of(now));
    if (!text.empty()) json::read(text, *member.type, member.of(body));
  }
}

// Fills in the members of a reply that have the name of a field of the player's records.
void tell(const Call& call, const Shape& shape, void* body) {
  const records::Record& reply = shape.type.record();
  for (const auto& [kind, record] : answering::toldRecords()) {
    const std::vector<Match> matches = matchesOf(reply, record->type.record());
    if (matches.empty()) continue;
    const Transaction::Held& held = call.store.hold(kind, *record, call.player.player_id);
    fill(matches, body, call.everything ? nullptr : held.before.get(), held.now.get());
  }
  fill(matchesOf(reply, Call::Brought::record()), body, nullptr, &call.brought);
}

// What a player's last request to change anything has brought. Its reply may get lost, and then the game asks
// once more.
struct LastChange {
  static constexpr const char* kind = "last change";
  std::string id, path;  // of the request
  DateTime date;
  std::string body;  // as the answer has written it
  Call::Brought brought;
  RECORD(LastChange, id, path, date, body, brought)
};

// The id with which a request was first sent.
std::string firstIdOf(const Request& request) {
  const std::string repeated = request.header("x-repeats");
  return repeated.empty() ? request.header("x-request-id") : repeated;
}

}  // namespace

std::string Request::header(std::string_view name) const {
  const auto at = headers.find(name);
  return at == headers.end() ? "" : at->second;
}

Dispatcher::Dispatcher(World& world, std::function<DateTime()> now) : world_(world), now_(std::move(now)) {
  world.isLoggedIn = [this](std::uint64_t id) {
    // Nobody says that they go, but who is here asks at least every quarter of an hour.
    const DateTime recent = now_() - TimeSpan::minutes(20);
    return std::ranges::any_of(sessions_, [&](const auto& entry) {
      return entry.second.player_id == id && entry.second.last > recent;
    });
  };
}

const Dispatcher::Route* Dispatcher::routeOf(std::string_view path) {
  static const auto routes = [] {
    std::map<std::string_view, Route> found;
    for (const Step& step : answering::steps()) {
      const std::string_view at = step.where.path;
      Route& route = found[at.substr(at.find_first_not_of('/'))];
      route.flags = step.where.flags;
      if (step.how == Step::Also)
        route.also.push_back(&step);
      else if (step.how == Step::Before)
        route.before.push_back(&step);
      else if (std::exchange(route.answer, &step))
        throw std::logic_error(std::string(step.endpoint) + " has two answers");
    }
    std::erase_if(found, [](const auto& entry) { return !entry.second.answer; });
    return found;
  }();
  const auto at = routes.find(path);
  return at == routes.end() ? nullptr : &at->second;
}

Reply Dispatcher::answer(const Request& request) try {
  doDeeds();
  const Route* route = routeOf(request.path);
  if (!route) return refuse(SC_BadRequest);
  if (route->flags & Endpoint::WithoutCookie) return run(*route, request, nullptr);

  Session* session = sessionOf(request);
  if (!session) return refuse(SC_Unauthorized);
  // The game asks for one thing at a time, and its ids only rise. So it has given up on what comes late, and
  // may have asked for it again.
  if (const auto id = parseNumber<std::uint64_t>(request.header("x-request-id"))) {
    if (*id <= session->last_id) return refuse(SC_BadRequest);
    session->last_id = *id;
  }
  if (const std::optional<Reply> again = repeat(*route, request, *session)) return *again;
  // By a new day both ends reckon errands anew, which they need after a clock was set back, too.
  const bool isSetBack = now_() + TimeSpan::minutes(1) < session->last;
  if ((isSetBack || session->day != dayOf(now_())) && !mayBeOfAnotherDay(request.path))
    return refuse(SC_NewDate);
  return run(*route, request, session);
} catch (...) {
  reportException(request.path);
  return refuse(SC_InternalServerError);
}

// What was done already isn't done again: the player hears what it has brought, and how things stand by now.
std::optional<Reply> Dispatcher::repeat(const Route& route, const Request& request, Session& session) {
  const std::string id = request.header("x-repeats");
  if (id.empty()) return {};
  Transaction store(world_.database);
  const LastChange* last = store.find<LastChange>(session.player_id);
  if (!last || last->id != id || last->path != request.path) return {};

  const Shape& shape = *route.answer->body;
  const std::shared_ptr<void> body = shape.make();
  json::read(last->body, shape.type, body.get());
  Call call(world_, store, now_(), session.player_id);
  call.everything = true;
  call.brought = last->brought;
  tell(call, shape, body.get());
  if (request.path == newDay) session.day = dayOf(last->date);
  return replyOf(SC_OK, shape, body.get());
}

Reply Dispatcher::run(const Route& route, const Request& request, Session* session) {
  const Step& answer = *route.answer;
  const std::shared_ptr<void> sent = answer.sent->make(), body = answer.body->make();
  const std::uint64_t player_id = session ? session->player_id : 0;
  const DateTime now = now_();
  if (session) keepPoints(*session, now);
  try {
    Transaction store(world_.database);
    Call call(
        world_, store, now, player_id,
        {request.header("x-uuid"), request.header("x-backup-id"), request.header("x-master-max-update")});
    if (!call.hasNewDates) store.takeAsStored();
    const std::string unreadable = json::read(request.body, answer.sent->type, sent.get());
    if (!unreadable.empty()) Log::debug(unreadable);
    require(unreadable.empty());
    if (session) currentRecord(call);
    for (const Step* step : route.before) step->run(call, sent.get(), body.get());
    store.hasChanged();  // so far only by the time that has passed
    answer.run(call, sent.get(), body.get());
    for (const Step* step : route.also) step->run(call, sent.get(), body.get());
    if (session) {
      const std::string id = firstIdOf(request);
      const bool hasChanged = store.hasChanged() || call.retold == Call::Retold::Always;
      if (hasChanged && call.retold != Call::Retold::Never && !id.empty())
        store.replace<LastChange>(
            player_id, {id, request.path, now, json::write(answer.body->type, body.get()), call.brought});
      countBests(call);
      tell(call, *answer.body, body.get());
    }
    const bool login = route.flags & Endpoint::GivesCookie;
    const std::uint64_t loggedIn = login ? playerOn(store, call.caller.uuid) : 0;
    store.commit();

    Reply reply = replyOf(SC_OK, *answer.body, body.get());
    for (const auto& [name, value] : call.members)
      reply.body.insert(reply.body.size() - 1, "," + json::quoted(name) + ":" + value);
    if (login) reply.cookie = open(loggedIn, call.caller.uuid);
    if (session && request.path == newDay) session->day = dayOf(now);
    return reply;
  } catch (const Refusal& refusal) {
    Log::debug(refusal.what());
    if (session) {  // the device learns how things stand, such as the stamina that it lacks
      Transaction store(world_.database);
      tell(Call(world_, store, now, player_id), *answer.body, body.get());
    }
    return replyOf(refusal.status, *answer.body, body.get());
  }
}

// Points that come back with time are written only along with a change. When the clock is set back, those
// that the player has seen since are counted by it no more, so they are written first.
void Dispatcher::keepPoints(Session& session, DateTime now) {
  const DateTime last = std::exchange(session.last, now);
  if (now >= last) return;
  Transaction store(world_.database);
  const Call call(world_, store, last, session.player_id);
  store.commit();
}

void Dispatcher::doDeeds() {
  while (const Hall::Deed deed = HeldHall(world_)->nextDeed()) {
    bool done = false;
    try {
      Transaction store(world_.database);
      Call call(world_, store, now_(), 0);
      deed(call);
      store.commit();
      done = true;
    } catch (...) {
      reportException("storing what a battle brought");
    }
    HeldHall(world_)->finishDeed(done);
  }
}

void Dispatcher::change(std::uint64_t player_id, const std::function<void(Call&)>& how) {
  doDeeds();
  Transaction store(world_.database);
  Call call(world_, store, now_(), player_id);
  how(call);
  if (player_id) countBests(call);
  store.commit();
}

// Every body begins with the common members.
Reply Dispatcher::replyOf(int status, const Shape& shape, void* body) const {
  CommonBody& common = *static_cast<CommonBody*>(body);
  common.status_code = status;
  common.date = now_();
  common.master_max_update = common.master_max_opdate = world_.update.date;
  return {status, json::write(shape.type, body), {}};
}

Reply Dispatcher::refuse(int status) const {
  CommonBody body;
  return replyOf(status, shapeOf<CommonBody>, &body);
}

// A session ends as soon as its player has moved to another device.
Dispatcher::Session* Dispatcher::sessionOf(const Request& request) {
  for (const std::string& piece : split(request.header("cookie"), "; ")) {
    const auto at = piece.starts_with("ssid=") ? sessions_.find(piece.substr(5)) : sessions_.end();
    if (at == sessions_.end()) continue;
    Transaction store(world_.database);
    if (playerOn(store, at->second.uuid) == at->second.player_id) return &at->second;
    sessions_.erase(at);
  }
  return nullptr;
}

// A player is logged in once at a time.
std::string Dispatcher::open(std::uint64_t player_id, const std::string& uuid) {
  std::erase_if(sessions_, [&](const auto& entry) { return entry.second.player_id == player_id; });
  const std::string id = World::code(32);
  const DateTime now = now_();
  sessions_[id] = {player_id, uuid, dayOf(now), now};
  return "ssid=" + id;
}

}  // namespace server
