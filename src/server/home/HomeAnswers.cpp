#include "protocol/Home.h"
#include "protocol/Master.h"
#include "server/Call.h"

// What title and home ask for again and again. Other features add to both answers.
namespace server {
namespace {

struct Announcements {
  std::vector<bsNetResCommonHomeMessage> m_home_message;
  RECORD(Announcements, m_home_message)
};

}  // namespace

ANSWER(Master) {
  const auto& update = call.world.update;
  if (call.caller.master_date != update.date.text()) call.members = update.members;
}

ANSWER(BaseInterval) { body.m_home_message = call.content<Announcements>().m_home_message; }

}  // namespace server
