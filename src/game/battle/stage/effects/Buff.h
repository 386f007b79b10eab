#pragma once
#include <cstdint>

namespace btl {

// The marks of a fighter's ailments. None is shown yet.
class Buff {
 public:
  enum class Motion { Normal, Weak, Sleep };

  void Setup(std::int64_t /*avatarID*/) {}
  void Update() {}
  Motion GetMotion() const { return Motion::Normal; }
  void RemoveAll() {}
};

}  // namespace btl
