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

  // What is `Lasting`, such as an open link, is over whenever it has nothing on its way.
  enum Kind { Passing, Lasting };
  static Token note(IsOver isOver, Kind kind = Passing);  // until the token is dropped

  bool isOver() const;
  bool empty() const { return noted_->empty(); }  // all who waited have taken what came

 private:
  using Noted = std::list<IsOver>;
  const std::shared_ptr<Noted> noted_ = std::make_shared<Noted>(), lasting_ = std::make_shared<Noted>();
};
