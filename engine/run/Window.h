#pragma once
#include <cstdint>
#include <string>

#include "engine/touch/TextService.h"

struct SDL_Window;
union SDL_Event;

// The window on the player's desktop. It tells `Input` what happens in it.
class Window : public TextService {
 public:
  Window(const std::string& title, int width, int height);  // throws where there is no display
  ~Window();

  SDL_Window* native() const { return window_; }

  // All that has happened since the last call. Waits while the window is hidden, as a game on a phone stands
  // still in the background. False once the player has closed it.
  bool reportEvents();
  bool isHidden() const { return hidden_; }

  void start(const Rect& cursor) override;
  void stop() override;
  std::string clipboard() override;
  void setClipboard(const std::string& text) override;

 private:
  void report(const SDL_Event& event);
  void reportKey(const SDL_Event& event);
  void reportHidden();
  float pixels() const;                      // drawn in one of the units of events and cursors
  Vec2 screenPoint(float x, float y) const;  // of a point in those units

  SDL_Window* window_;
  bool hidden_ = false;
  bool closed_ = false;
  bool escapeDown_ = false;
};
