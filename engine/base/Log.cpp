/*
 * Sends log lines to stderr or to a sink set in its place, and turns exceptions and type names
 * into readable text. One mutex guards both the level and the sink.
 */
#include "engine/base/Log.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <memory>
#include <mutex>

namespace {

// Indexed by Level, so the order must match the enum.
constexpr const char* names[] = {"debug", "info", "warning", "error"};
Log::Level least = Log::Level::Warning;
std::function<void(Log::Level, std::string_view)> sink;
std::mutex mutex;  // the save worker and the links to the servers log from threads of their own

}  // namespace

void Log::write(Level level, std::string_view text) {
  // Held while the sink runs, so a sink must not log or change the settings itself: this mutex
  // can't be locked twice by one thread.
  std::lock_guard lock(mutex);
  // A sink gets lines of every level, since the threshold is tested after it.
  if (sink) return sink(level, text);
  if (level < least) return;
  std::fprintf(stderr, "%s: %.*s\n", names[static_cast<int>(level)], static_cast<int>(text.size()),
               text.data());
}

void Log::setLevel(Level level) {
  std::lock_guard lock(mutex);
  least = level;
}

void Log::setSink(std::function<void(Level, std::string_view)> taker) {
  std::lock_guard lock(mutex);
  sink = std::move(taker);
}

std::string nameOf(const std::type_info& type) {
  // The demangled name is allocated with malloc, hence std::free; on failure it is null and the
  // raw name serves.
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  return name ? name.get() : type.name();
}

void reportException(std::string_view where) {
  try {
    // Throws the current exception again to learn its type, so this must be called from within a
    // catch block; otherwise the program terminates.
    throw;
  } catch (const std::exception& error) {
    Log::error(std::string(where) + ": " + error.what());
  } catch (...) {
    Log::error(std::string(where) + ": unknown exception");
  }
}
