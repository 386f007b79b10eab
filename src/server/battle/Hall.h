#pragma once
#include <deque>
#include <functional>
#include <mutex>

#include "protocol/BattlePackets.h"
#include "server/battle/BattleContent.h"

// All that runs on links: pairings, guild battles, the arena's lobby and its matches, each a room. The hall
// has no sockets and no clock. Messages and the server's time go in, and mail comes out:
//
//   HeldHall hall(world);
//   hall->advance(now);
//   if (hall->admit(path, link)) hall->hear(link, message);
//   for (const Hall::Mail& mail : hall->takeMail()) deliver(mail);
//
// Rooms never touch the store. They leave deeds, which the Dispatcher does in their own transactions, and no
// mail goes out until those are on the disk.
namespace server {

struct Call;
struct World;
class Hall;

using PlayerId = std::uint64_t;
using LinkId = std::uint64_t;

class Room {
 public:
  explicit Room(Hall& hall) : hall_(hall) {}
  virtual ~Room() = default;

  virtual void onOpen(PlayerId) {}
  // `type` is empty for what isn't a packet.
  virtual void onPacket(PlayerId, std::string_view /*type*/, std::string_view /*text*/) {}
  virtual void onReplaced(PlayerId) {}  // the last word on a link, before the player's next one opens
  virtual void onGone(PlayerId) {}      // may be told of one who never was here
  virtual std::optional<DateTime> due() const = 0;
  virtual void onDue() = 0;
  virtual void onStop() {}  // the server closes; what has no end by then is forgotten

 protected:
  DateTime now() const;
  DateTime in(double seconds) const { return now() + TimeSpan::seconds(seconds); }
  const BattleContent::Waits& waits() const;

  // These do nothing for one without a link.
  void sayBytes(PlayerId to, std::string_view type, std::string bytes);
  void say(PlayerId to, std::string_view type) { sayBytes(to, type, textOf(type, "{}")); }
  template <class Packet>
  requires requires { Packet::type; }
  void say(PlayerId to, const Packet& packet) { sayBytes(to, Packet::type, textOf(packet)); }
  template <class Packet>
  std::string textOf(const Packet& packet) const {
    return textOf(Packet::type, toJson(packet));
  }

  Hall& hall_;

 private:
  std::string textOf(std::string_view type, std::string_view members) const;
};

class Hall {
 public:
  static constexpr std::string_view linkFolder = "link/";
  static constexpr std::string_view imageType = "image";  // of mail that is no packet

  Hall(const BattleContent& with, const std::string& address) : content(with), address_(address) {}

  const BattleContent& content;

  // ---- time
  DateTime now() const { return now_; }
  std::optional<DateTime> due() const;  // when there is something to do next
  void advance(DateTime to);
  void stop();  // with the server; the deeds that it leaves are still to be done

  // ---- rooms
  template <class T, class... Args>
  T& open(Args&&... args) {
    return static_cast<T&>(*rooms_.emplace_back(std::make_unique<T>(*this, std::forward<Args>(args)...)));
  }
  template <class T>
  std::vector<T*> rooms() const {
    std::vector<T*> found;
    for (const auto& room : rooms_)
      if (T* one = dynamic_cast<T*>(room.get())) found.push_back(one);
    return found;
  }
  // With its links and tickets. It lasts until the hall advances again, so it may close itself.
  void close(Room& room);

  // ---- tickets
  struct Ticket {
    Room* room;
    PlayerId player_id;
    DateTime until;
    std::string path;
    // What its holder may download meanwhile, and the name under which it is given.
    std::string file;
    std::function<std::string()> download;
  };
  // Good for one link. The reference lasts until the next call of the hall.
  Ticket& issue(Room& room, PlayerId player_id, std::string_view kind);
  std::string addressOf(const Ticket& ticket) const { return "ws" + address_.substr(4) + ticket.path; }
  const Ticket* ticketWith(std::string Ticket::*field, std::string_view value) const;  // or null

  // ---- links
  bool admit(std::string_view path, LinkId link);  // false without a good ticket
  void hear(LinkId link, std::string_view message);
  void lose(LinkId link);
  void hangUp(Room& room, PlayerId player_id);
  // Takes link and tickets from a player, who then counts as gone.
  void dismiss(Room& room, PlayerId player_id);
  void dismiss(PlayerId player_id);

  // ---- what comes out
  struct Mail {
    LinkId link;
    std::string type;  // empty: hang up
    std::string bytes;
  };
  void post(Room& room, PlayerId to, std::string_view type, std::string bytes);
  std::vector<Mail> takeMail();  // none while deeds wait

  using Deed = std::function<void(Call&)>;
  void leave(Room& room, Deed deed);
  Deed nextDeed() const;  // or none
  // After a failure the room's clients are cut off, as they would be told what isn't true.
  void finishDeed(bool done);
  // For an answer that needs what its own step brings about: it does these deeds itself.
  std::vector<Deed> deedsOf(const std::function<void()>& step);

 private:
  friend class HeldHall;
  struct Link {
    LinkId id;
    Room* room;
    PlayerId player_id;
  };
  struct Duty {
    Deed deed;
    std::vector<LinkId> links;
  };
  const Link* linkOf(const Room& room, PlayerId player_id) const;
  Room* firstDue() const;
  void guarded(Room& room, const std::function<void()>& step);

  std::mutex mutex_;
  const std::string& address_;
  DateTime now_;
  std::vector<std::unique_ptr<Room>> rooms_, closed_;
  std::vector<Ticket> tickets_;
  std::vector<Link> links_;
  std::vector<Mail> mail_;
  std::deque<Duty> duties_;
};

// The hall, for this thread alone. Whoever holds it doesn't wait for the game's lock.
class HeldHall {
 public:
  explicit HeldHall(World& world);
  explicit HeldHall(const Call& call);
  Hall* operator->() const { return &hall_; }
  Hall& operator*() const { return hall_; }

 private:
  Hall& hall_;
  const std::lock_guard<std::mutex> guard_;
};

}  // namespace server
