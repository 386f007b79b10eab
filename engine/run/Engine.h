#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Manager.h"
#include "engine/draw/Image.h"

struct SteppedTime;

struct EngineOptions {
  std::string title = "Client";
  std::filesystem::path content = "content";  // layouts, pictures, texts
  std::filesystem::path data;                 // for what must last
  bool headless = false;                      // draws into memory, without a display
  int width = 960, height = 720;
  int frameRate = 30;
  int drawEvery = 1;                  // frames; the others only pass, where nobody watches
  std::optional<std::uint64_t> seed;  // of the random source; nothing: a new one each time
  SteppedTime* time = nullptr;        // moves on by one frame's length each frame; nothing: real time
};

// Makes the engine's managers, runs them frame by frame and ends them in the reverse order.
class Engine : public Manager<Engine> {
 public:
  explicit Engine(const EngineOptions& options = {});
  ~Engine();

  const EngineOptions& options() const { return options_; }
  // What the game itself made for the whole run. It goes after the scene, before the engine's managers.
  void keep(std::shared_ptr<void> managers);

  void frame();
  void run(std::optional<int> frames = {});  // at the frame rate, until `quit` or for so many
  void quit() { quitting_ = true; }          // after this frame
  bool quitting() const { return quitting_; }

  void setFrameRate(int framesPerSecond) { options_.frameRate = framesPerSecond; }
  void setDrawEvery(int frames) { options_.drawEvery = frames; }
  void openAddress(const std::string& address);  // in the player's browser; web pages only
  Image picture();                               // of what is to be seen now

 private:
  struct Managers;

  EngineOptions options_;
  bool quitting_ = false;
  std::unique_ptr<Managers> managers_;
};
