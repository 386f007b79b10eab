/*
 * Sends single requests to the server outside the game and blocks the calling thread until each is
 * answered, while every object keeps its own identity and session cookie.
 */
#include "tests/tools/Peer.h"

#include <thread>

#include "data/Received.h"
#include "engine/base/Text.h"
#include "net/NetRequest.h"

std::shared_ptr<BaseResultProtocol> Peer::exchange(const Endpoint& endpoint, const Receiver& receiver,
                                                   const void* sent, int expected) {
  bsJsonForm form;
  receiver.write(sent, form);
  const auto transfer = Http::connected()->start({
      .url = server_ + endpoint.path,
      .post = form.PopForm(),
      .headers = {{"X-Uuid", uuid_}, {"X-Backup-Id", backupId}, {"Cookie", cookie_}},
      .idleSeconds = 60,
  });
  while (!transfer->poll()) std::this_thread::sleep_for(std::chrono::microseconds(200));
  // Only the part before the first semicolon is sent back later: "a=1; Path=/" is kept as "a=1".
  // Of several such headers the last one stays.
  for (const auto& [name, value] : transfer->poll()->headers)
    if (lowerCase(name) == "set-cookie") cookie_ = split(value, ";").front();

  NetRequest request{endpoint, receiver};
  request.Receive(transfer->poll());
  if (const int status = request.reply->StatusCode(); status != expected)
    throw std::runtime_error(std::string(endpoint.path) + " was answered with " + std::to_string(status));
  return request.reply;
}
