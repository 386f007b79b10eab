#pragma once
#include <atomic>
#include <list>
#include <thread>

#include "server/battle/Hall.h"
#include "server/battle/LinkFault.h"

namespace server {

// Gives the hall its sockets and its clock, in one thread that waits for none of them.
//
//   switchboard.adopt({socket, path, early, [] { release(); }});
class Switchboard {
 public:
  // `doDeeds` has the hall's deeds done.
  Switchboard(World& world, std::function<DateTime()> now, std::function<void()> doDeeds);
  ~Switchboard();

  struct Arrival {
    int socket;
    std::string path;               // with the ticket
    std::string early;              // what came with the handshake
    std::function<void()> release;  // closes the socket
  };
  void adopt(Arrival arrival);
  void wake();  // the hall may have something new
  // Ends all links, and those that come later. The rooms only hear of who had left, so nobody else loses.
  void stop();

  void setFaults(LinkFaults faults);
  std::size_t links() const { return count_; }

 private:
  struct Link;
  void run();
  void wait();
  void exchange();
  void read(Link& link, std::string_view bytes);
  bool survives(Link& link, const std::string& type, std::string& message);

  World& world_;
  const std::function<DateTime()> now_;
  const std::function<void()> doDeeds_;
  const int bell_;

  std::mutex mutex_;
  std::vector<Arrival> arrivals_;
  LinkFaults faults_;
  bool stopped_ = false;
  std::atomic<std::size_t> count_ = 0;

  // The thread's own.
  std::list<Link> links_;
  LinkId lastId_ = 0;
  std::thread thread_;
};

}  // namespace server
