#pragma once
#include <cstdint>
#include <vector>

class Mixer;

// Has the device play what the mixer mixes. Without one all is silent, and sounds still take their time.
class Speaker {
 public:
  explicit Speaker(bool wantsDevice);
  Speaker(const Speaker&) = delete;
  ~Speaker();

  void feed(Mixer& mixer, float seconds);  // once in each frame, with its length

 private:
  std::uint32_t device_ = 0;
  std::vector<float> mixed_;
  float waited_ = 0;  // seconds since the device last wanted more
};
