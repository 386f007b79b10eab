/*
 * Runs the rooms: keeps their time, lets players in by ticket, passes messages to the room of a
 * link and collects what rooms say as mail. Calls into a room go through guarded, so an exception
 * closes that room and leaves the others running. Mail is held back while a room's deed is
 * unfinished, and a deed that fails costs the links that were in the room when it was left. The
 * state has one mutex, which HeldHall holds for as long as it lives.
 */
#include "server/battle/Hall.h"

#include "engine/base/Log.h"
#include "server/Call.h"

namespace server {

// The hall's time, which during advance is the moment the room was due, not the real one.
DateTime Room::now() const { return hall_.now(); }

const BattleContent::Waits& Room::waits() const { return hall_.content.battle_waits; }

void Room::sayBytes(PlayerId to, std::string_view type, std::string bytes) {
  hall_.post(*this, to, type, std::move(bytes));
}

std::string Room::textOf(std::string_view type, std::string_view members) const {
  return btl::packetText(type, "s", now().text(), members);
}

HeldHall::HeldHall(World& world) : hall_(*world.hall), guard_(hall_.mutex_) {}
HeldHall::HeldHall(const Call& call) : HeldHall(call.world) {}

// ---- time

Room* Hall::firstDue() const {
  // Rooms without a due time are passed over. Among equals the one that stands first in rooms_
  // wins.
  Room* first = nullptr;
  for (const auto& room : rooms_)
    if (room->due() && (!first || room->due() < first->due())) first = room.get();
  return first;
}

std::optional<DateTime> Hall::due() const {
  const Room* first = firstDue();
  return first ? first->due() : std::nullopt;
}

// Each thing happens at its own time, however late the hall is asked.
void Hall::advance(DateTime to) {
  // What would now wait for longer than anything should was reckoned while the clock was wrong.
  if (now_ - to > TimeSpan::seconds(content.battle_waits.lapse))
    for (Room* room : rooms<Room>()) close(*room);
  // Asked anew each round, because a step may change due times or close rooms. If advancing to
  // second 30 finds rooms due at 10 and 20, they see exactly 10 and 20 as now. A step has to move
  // its room's due time on, or this loop does not end.
  for (Room* room; (room = firstDue()) && room->due() <= to;) {
    now_ = std::max(now_, *room->due());
    guarded(*room, [&] { room->onDue(); });
  }
  // A clock that was set back holds up only what runs just then.
  now_ = rooms_.empty() ? to : std::max(now_, to);
  std::erase_if(tickets_, [&](const Ticket& ticket) { return ticket.until <= now_; });
  // Closed rooms are destroyed only here, since close may be called from within a method of the
  // very room.
  closed_.clear();
}

void Hall::stop() {
  for (Room* room : rooms<Room>()) guarded(*room, [&] { room->onStop(); });
}

// A room that fails ends alone.
void Hall::guarded(Room& room, const std::function<void()>& step) try { step(); } catch (...) {
  reportException("battle server");
  close(room);
}

void Hall::close(Room& room) {
  // Over a copy, because hangUp erases from links_.
  for (const Link& link : std::vector(links_))
    if (link.room == &room) hangUp(room, link.player_id);
  std::erase_if(tickets_, [&](const Ticket& ticket) { return ticket.room == &room; });
  const auto at = std::ranges::find(rooms_, &room, &std::unique_ptr<Room>::get);
  // A room may have been closed already by the step that then failed.
  if (at == rooms_.end()) return;
  closed_.push_back(std::move(*at));
  rooms_.erase(at);
}

// ---- tickets

Hall::Ticket& Hall::issue(Room& room, PlayerId player_id, std::string_view kind) {
  constexpr int mostOfOnePlayer = 8;
  // Counted over all rooms. Tickets are appended, so the first one found is the player's oldest,
  // and the ninth pushes it out.
  if (std::ranges::count(tickets_, player_id, &Ticket::player_id) >= mostOfOnePlayer)
    tickets_.erase(std::ranges::find(tickets_, player_id, &Ticket::player_id));
  return tickets_.emplace_back(Ticket{&room, player_id, now_ + TimeSpan::seconds(content.battle_waits.ticket),
                                      std::string(linkFolder) + std::string(kind) + "/" + World::code(32)});
}

// The caller picks the field to search. An empty value finds nothing, even if some ticket has that
// field empty.
const Hall::Ticket* Hall::ticketWith(std::string Ticket::*field, std::string_view value) const {
  const auto at = std::ranges::find(tickets_, value, field);
  return at == tickets_.end() || value.empty() ? nullptr : &*at;
}

// ---- links

const Hall::Link* Hall::linkOf(const Room& room, PlayerId player_id) const {
  // There is at most one, as admit hangs up the old link before it adds another.
  for (const Link& link : links_)
    if (link.room == &room && link.player_id == player_id) return &link;
  return nullptr;
}

bool Hall::admit(std::string_view path, LinkId link) {
  const Ticket* ticket = ticketWith(&Ticket::path, path);
  if (!ticket) return false;
  // Taken out before the erase, which leaves `ticket` dangling. A ticket is good for one entry.
  Room& room = *ticket->room;
  const PlayerId player_id = ticket->player_id;
  tickets_.erase(tickets_.begin() + (ticket - tickets_.data()));
  guarded(room, [&] {
    // The room hears of the replacement while the old link still stands, so it can say a last word
    // there. The new link is in place before onOpen, so what is said in it arrives.
    if (linkOf(room, player_id)) room.onReplaced(player_id);
    hangUp(room, player_id);
    links_.push_back({link, &room, player_id});
    room.onOpen(player_id);
  });
  return true;
}

void Hall::hear(LinkId id, std::string_view message) {
  const auto at = std::ranges::find(links_, id, &Link::id);
  if (at == links_.end()) return;
  // A copy, because the room may change links_ while it handles the packet. A message without a
  // readable header still reaches the room, with an empty type.
  const Link link = *at;
  const auto header = fromJson<btl::CPacketCommonHeader>(message);
  guarded(*link.room,
          [&] { link.room->onPacket(link.player_id, header ? header->type.value_or("") : "", message); });
}

void Hall::lose(LinkId id) {
  const auto at = std::ranges::find(links_, id, &Link::id);
  if (at == links_.end()) return;
  const Link link = *at;
  // The link goes before onGone, so nothing said there is posted to the lost player.
  hangUp(*link.room, link.player_id);
  guarded(*link.room, [&] { link.room->onGone(link.player_id); });
}

void Hall::hangUp(Room& room, PlayerId player_id) {
  const Link* link = linkOf(room, player_id);
  if (!link) return;
  // Mail without a type tells the receiver to close the link. It is queued behind what was said
  // before.
  mail_.push_back({link->id});
  links_.erase(links_.begin() + (link - links_.data()));
}

void Hall::dismiss(Room& room, PlayerId player_id) {
  // Tickets go too, or the player could come back with one. onGone is called even if there was no
  // link.
  std::erase_if(tickets_, [&](const Ticket& t) { return t.room == &room && t.player_id == player_id; });
  hangUp(room, player_id);
  guarded(room, [&] { room.onGone(player_id); });
}

void Hall::dismiss(PlayerId player_id) {
  for (Room* room : rooms<Room>()) dismiss(*room, player_id);
}

// ---- what comes out

void Hall::post(Room& room, PlayerId to, std::string_view type, std::string bytes) {
  // What is said to a player without a link is dropped.
  if (const Link* link = linkOf(room, to)) mail_.push_back({link->id, std::string(type), std::move(bytes)});
}

// While a duty is open the mail stays queued in its order, so no client hears of something before
// its deed is done.
std::vector<Hall::Mail> Hall::takeMail() {
  return duties_.empty() ? std::exchange(mail_, {}) : std::vector<Mail>();
}

void Hall::leave(Room& room, Deed deed) {
  // Remembers who is linked now; these are the ones to lose their links if the deed fails.
  Duty& duty = duties_.emplace_back(Duty{std::move(deed)});
  for (const Link& link : links_)
    if (link.room == &room) duty.links.push_back(link.id);
}

// A copy. The duty itself stays at the front, and holds the mail, until finishDeed.
Hall::Deed Hall::nextDeed() const { return duties_.empty() ? Deed() : duties_.front().deed; }

void Hall::finishDeed(bool done) {
  const std::vector<LinkId> links = std::move(duties_.front().links);
  duties_.pop_front();
  if (done) return;
  // After a failure the links are lost first and their mail is then cleared of all but the
  // closings, so the clients are cut off without hearing the unkept news.
  for (const LinkId link : links) lose(link);
  std::erase_if(mail_, [&](const Mail& m) { return !m.type.empty() && std::ranges::count(links, m.link); });
}

// An empty deed stays in the place of each, and holds the mail back until the answer is over.
std::vector<Hall::Deed> Hall::deedsOf(const std::function<void()>& step) {
  // Only deeds that this step adds are taken: if two were waiting and it leaves two more, those at
  // 2 and 3.
  std::size_t next = duties_.size();
  step();
  std::vector<Deed> deeds;
  for (; next < duties_.size(); ++next) deeds.push_back(std::exchange(duties_[next].deed, [](Call&) {}));
  return deeds;
}

}  // namespace server
