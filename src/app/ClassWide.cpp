/*
 * Keeps a reset function for each registered value and runs them on request.
 */
#include "app/ClassWide.h"

#include <vector>

namespace {

struct Kept {
  std::function<void()> reset;
  bool isOfPlayer;
};

// Built at first use, since static members in other files register during their own
// initialisation.
std::vector<Kept>& kept() {
  static std::vector<Kept> all;
  return all;
}

}  // namespace

void ClassWide::add(std::function<void()> reset, bool isOfPlayer) {
  kept().push_back({std::move(reset), isOfPlayer});
}

void ClassWide::resetPlayer() {
  for (const Kept& one : kept())
    if (one.isOfPlayer) one.reset();
}

void ClassWide::resetAll() {
  for (const Kept& one : kept()) one.reset();
}
