/*
 * Gives each Living a slot and the generation number that slot has at the time. Ending raises the
 * number and frees the slot for reuse, so references holding the old number turn empty even when a
 * new object takes the slot.
 */
#include "engine/base/Ref.h"

#include <vector>

#include "engine/base/Log.h"

namespace {

struct Slots {
  std::vector<std::uint32_t> generations;
  std::vector<std::uint32_t> free;
};

// Never destroyed: things that live in static memory end after it would have gone.
Slots& slots() {
  static Slots* all = new Slots;
  return *all;
}

}  // namespace

Living::Living() {
  Slots& all = slots();
  if (all.free.empty()) {
    slot_ = static_cast<std::uint32_t>(all.generations.size());
    all.generations.push_back(1);
    // Growing may move the array, and alive and Ref::get read through this pointer.
    generations = all.generations.data();
  } else {
    slot_ = all.free.back();
    all.free.pop_back();
  }
  generation_ = all.generations[slot_];
}

Living::~Living() { end(); }

void Living::end() {
  // The destructor calls this again after an early end; freeing the slot twice would give it to
  // two objects.
  if (!alive()) return;
  ++generations[slot_];
  slots().free.push_back(slot_);
}

void throwAbsent(const std::type_info& called) {
  throw AbsentError("called a " + nameOf(called) + " that is absent or was destroyed");
}
