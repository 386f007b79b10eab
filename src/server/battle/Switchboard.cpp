/*
 * Carries bytes between the clients' sockets and the hall, on one thread of its own. Other threads
 * hand in sockets and ring the bell, an eventfd that ends the thread's poll. Each round takes new
 * arrivals, reads every socket, advances the hall's time, passes the messages on, has the deeds
 * done, and only then frames and writes the mail. The mutex guards what other threads touch, such
 * as arrivals, faults and the stop flag; the hall has its own lock, held briefly and never while
 * deeds are done.
 */
#include "server/battle/Switchboard.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cmath>

#include "engine/base/Log.h"
#include "protocol/Framing.h"

namespace server {
namespace {

using Steady = std::chrono::steady_clock;

// A client that doesn't read lets its output pile up; beyond this write() gives the link up.
constexpr std::size_t mostUnread = 2 * btl::longestPacket;
// A client may send so many messages at once, and so many more each second. A long one counts for several.
constexpr double messagesAtOnce = 300, messagesASecond = 50, bytesOfAMessage = 16 << 10;

bool wouldHaveWaited() { return errno == EAGAIN || errno == EINTR; }

}  // namespace

struct Switchboard::Link {
  Link(Arrival from, LinkId number) : arrival(std::move(from)), id(number) {
    const int on = 1;
    ::setsockopt(arrival.socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  }
  ~Link() { arrival.release(); }

  // The allowance grows by the faster of two clocks, since that of a test may stand or race.
  bool allows(const std::string& message, DateTime now) {
    const Steady::time_point real = Steady::now();
    const double seconds =
        std::max(std::chrono::duration<double>(real - std::exchange(heardReally, real)).count(),
                 (now - std::exchange(heard, now)).totalSeconds());
    allowance = std::min(messagesAtOnce, allowance + seconds * messagesASecond);
    // A message costs 1 and its share of 16 KiB: an empty one 1, one of 32 KiB 3. At 50 a second,
    // a used up allowance of 300 is full again after six seconds.
    return (allowance -= 1 + static_cast<double>(message.size()) / bytesOfAMessage) >= 0;
  }
  // It has a moment to take its last mail and to say goodbye.
  void hangUp(std::uint16_t code = Framing::normal) {
    // The first code stands, and later calls don't prolong the two seconds.
    if (closing) return;
    framing.close(code);
    closing = Steady::now() + std::chrono::seconds(2);
  }
  void write() {
    std::string& due = framing.output();
    if (stalled) return due.clear();
    const ssize_t count =
        due.empty() ? 0 : ::send(arrival.socket, due.data(), due.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    // The socket may take only a part; the rest stays for the next round.
    if (count > 0) due.erase(0, count);
    dead |= (count < 0 && !wouldHaveWaited()) || due.size() > mostUnread;
  }
  bool isOver() {
    if (dead || !closing) return dead;
    // A closing link ends once the peer has closed too and all output is gone, or when its time is
    // up. A stalled one stays until it is dead.
    return !stalled && ((framing.closedByPeer() && framing.output().empty()) || Steady::now() > *closing);
  }

  const Arrival arrival;
  const LinkId id;
  Framing framing{Framing::Server};
  std::vector<std::string> inbox;
  bool admitted = false, stalled = false, dead = false;
  std::optional<Steady::time_point> closing;
  double allowance = messagesAtOnce;
  DateTime heard;
  Steady::time_point heardReally;
};

Switchboard::Switchboard(World& world, std::function<DateTime()> now, std::function<void()> doDeeds)
    : world_(world),
      now_(std::move(now)),
      doDeeds_(std::move(doDeeds)),
      bell_(::eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
  if (bell_ < 0) throw std::runtime_error("the battle server doesn't start");
  thread_ = std::thread(&Switchboard::run, this);
}

Switchboard::~Switchboard() {
  stop();
  ::close(bell_);
}

void Switchboard::adopt(Arrival arrival) {
  std::unique_lock guard(mutex_);
  // Once stopped, no round would pick the socket up, so it is released here, after the lock.
  if (stopped_) return guard.unlock(), arrival.release();
  arrivals_.push_back(std::move(arrival));
  ++count_;
  wake();
}

void Switchboard::wake() { ::eventfd_write(bell_, 1); }

void Switchboard::stop() {
  // The guard lives only as long as this `if`. The thread needs the mutex to see the flag, so
  // joining under it would never end. Later callers return at once.
  if (const std::lock_guard guard(mutex_); std::exchange(stopped_, true)) return;
  wake();
  thread_.join();
}

void Switchboard::setFaults(LinkFaults faults) {
  const std::lock_guard guard(mutex_);
  faults_ = std::move(faults);
}

// The last exchange learns who has just left.
void Switchboard::run() {
  for (bool isLast = false; !isLast;) {
    wait();
    {
      // Arrivals and the flag are read under one lock, so whoever was adopted before the stop
      // still gets a link and a last exchange.
      const std::lock_guard guard(mutex_);
      for (Arrival& arrival : std::exchange(arrivals_, {}))
        links_.emplace_back(std::move(arrival), ++lastId_);
      isLast = stopped_;
    }
    try {
      exchange();
    } catch (...) {
      // A failed round is reported and the thread goes on, or all links would end with it.
      reportException("battle server");
    }
  }
  links_.clear();
}

// Never long while something is to come: the server's clock needn't be the one that this waits by.
void Switchboard::wait() {
  constexpr double longest = 0.25;
  // POLLOUT is asked for only while output waits, as a writable socket would otherwise end each
  // poll at once.
  std::vector<pollfd> watched{{bell_, POLLIN}};
  for (Link& link : links_)
    watched.push_back(
        {link.arrival.socket, static_cast<short>(POLLIN | (link.framing.output().empty() ? 0 : POLLOUT))});
  const std::optional<DateTime> due = HeldHall(world_)->due();
  // Something due in 0.1 s gives 100 ms, and a fraction is rounded up so the loop doesn't spin.
  // With nothing due and no links, only the bell ends the wait.
  const double seconds = due ? std::clamp((*due - now_()).totalSeconds(), 0., longest) : longest;
  ::poll(watched.data(), watched.size(),
         due || !links_.empty() ? static_cast<int>(std::ceil(seconds * 1000)) : -1);

  // Reading resets the bell, or the next poll would return at once. It doesn't block when nobody
  // rang.
  eventfd_t rings;
  ::eventfd_read(bell_, &rings);
}

bool Switchboard::survives(Link& link, const std::string& type, std::string& message) {
  // The function is copied under the lock and called without it, so it can't hold up adopt() or
  // stop().
  std::unique_lock guard(mutex_);
  const LinkFaults faults = faults_;
  guard.unlock();
  if (!faults || link.stalled || link.dead) return !link.stalled && !link.dead;
  // Mail brings its type along; for a message coming in it is read from the JSON, and is empty if
  // there is none.
  const auto header =
      type.empty() ? fromJson<btl::CPacketCommonHeader>(message) : btl::CPacketCommonHeader{type};
  const LinkFault fault = faults(header ? header->type.value_or("") : "");
  if (fault == LinkFault::Garbage) message = "<html>";
  if (fault == LinkFault::Cut) message.resize(message.size() / 2);
  if (fault == LinkFault::Oversized) message.resize(btl::longestPacket + 1, ' ');
  // What was framed before the fault still goes out, since write() discards the output of a
  // stalled link.
  if (fault == LinkFault::Drop || fault == LinkFault::Stall) link.write();
  link.dead |= fault == LinkFault::Drop;
  link.stalled = fault == LinkFault::Stall;
  return fault != LinkFault::Lose && !link.stalled && !link.dead;
}

void Switchboard::read(Link& link, std::string_view bytes) {
  if (link.stalled) return;
  for (std::string& message : link.framing.receive(bytes))
    if (!link.closing && survives(link, "", message)) link.inbox.push_back(std::move(message));
}

// The time is read after the sockets and the output written last, so a pong follows all that was due when its
// ping was sent.
void Switchboard::exchange() {
  std::array<char, 64 << 10> buffer;
  for (Link& link : links_) {
    // Bytes that came along with the handshake precede those of the socket, and are read in the
    // first round only.
    if (!link.admitted) read(link, link.arrival.early);
    // At most 64 KiB per link and round, so one busy client doesn't keep the others waiting. The
    // rest makes the next poll return at once.
    const ssize_t count = ::recv(link.arrival.socket, buffer.data(), buffer.size(), MSG_DONTWAIT);
    if (count > 0) read(link, {buffer.data(), static_cast<std::size_t>(count)});
    link.dead |= count == 0 || (count < 0 && !wouldHaveWaited());
  }

  const DateTime now = now_();
  HeldHall(world_)->advance(now);
  for (Link& link : links_) {
    const HeldHall hall(world_);
    if (!std::exchange(link.admitted, true) && !hall->admit(link.arrival.path, link.id))
      link.hangUp(Framing::againstPolicy);
    for (const std::string& message : std::exchange(link.inbox, {})) {
      // Once a message is refused the link is closing, and those behind it no longer reach the
      // hall.
      if (message.size() > btl::longestPacket || !link.allows(message, now))
        link.hangUp(Framing::againstPolicy);
      if (!link.closing) hall->hear(link.id, message);
    }
    if (link.framing.closedByPeer() || link.framing.isBroken()) link.hangUp();
    if (link.closing || link.dead) hall->lose(link.id);
  }

  while (HeldHall(world_)->nextDeed()) doDeeds_();
  // The deeds come first, as the hall hands out no mail while any wait.
  std::vector<Hall::Mail> all = HeldHall(world_)->takeMail();
  for (Hall::Mail& mail : all) {
    const auto link = std::ranges::find(links_, mail.link, &Link::id);
    if (link == links_.end() || link->closing) continue;
    if (mail.type.empty())
      link->hangUp();
    else if (survives(*link, mail.type, mail.bytes))
      link->framing.send(mail.bytes);
  }
  for (Link& link : links_)
    if (!link.dead) link.write();

  count_ -= links_.remove_if([&](Link& link) {
    if (!link.isOver()) return false;
    // The link may have died in this round's writing, after the hall was last told. The bell makes
    // the next round follow at once, for whatever the loss brings about.
    HeldHall(world_)->lose(link.id);
    wake();
    return true;
  });
}

}  // namespace server
