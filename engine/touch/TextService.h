#pragma once
#include <string>

#include "engine/base/Geometry.h"

// What the desktop does for somebody who types: its input method and its clipboard. Whoever owns the window
// overrides it and hands what is typed to Input; as it is here it serves where there is no window.
class TextService {
 public:
  static TextService& get() { return *current_; }
  static bool exists() { return current_ != nullptr; }

  TextService() { current_ = this; }
  TextService(const TextService&) = delete;
  TextService& operator=(const TextService&) = delete;
  virtual ~TextService() {
    if (current_ == this) current_ = nullptr;
  }

  // Text is wanted from here on. The input method shows its window at the cursor, which is given in screen
  // points; called again whenever that moves.
  virtual void start(const Rect& /*cursor*/) {}
  virtual void stop() {}

  virtual std::string clipboard() { return clipboard_; }
  virtual void setClipboard(const std::string& text) { clipboard_ = text; }

 private:
  static inline TextService* current_ = nullptr;
  std::string clipboard_;
};
