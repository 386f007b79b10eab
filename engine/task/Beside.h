#pragma once
#include "engine/base/Workers.h"
#include "engine/task/Task.h"

// Has the workers make something, and waits for it as tasks do:
//
//   const Bytes plain = co_await beside([file] { return decipher(file); });
template <class Make, class T = std::invoke_result_t<Make>>
Task<T> beside(Make make) {
  const Job<T> job(std::move(make));
  co_await until([&] { return job.isReady(); });
  co_return job.take();
}

// Until all is made that has been begun by now, such as the pictures of what was just loaded.
inline auto madeSoFar() {
  return until([last = Workers::lastBegun()] { return Workers::isOver(last); });
}
