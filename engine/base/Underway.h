#pragma once
#include <functional>
#include <list>
#include <memory>

#include "engine/base/Manager.h"
#include "engine/base/Token.h"

// Work that takes real time outside the frames: a request on the wire, a job in another thread.
//
//   underway_ = Underway::note([this] { return poll() != nullptr; });
//
// A test's frames take no time, so its Driver waits for all of it before each one. In the game nobody does,
// and nothing is noted. For the main thread.
class Underway : public Manager<Underway> {
 public:
  using IsOver = std::function<bool()>;

  static Token note(IsOver isOver);  // until the token is dropped

  bool isOver() const;
  bool empty() const { return noted_->empty(); }  // all who waited have taken what came

 private:
  const std::shared_ptr<std::list<IsOver>> noted_ = std::make_shared<std::list<IsOver>>();
};
