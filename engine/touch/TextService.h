#pragma once
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Manager.h"

// What the desktop does for somebody who types: its input method and its clipboard. Whoever owns the window
// overrides it and hands what is typed to Input; as it is here it serves where there is no window.
class TextService : public Manager<TextService> {
 public:
  virtual ~TextService() = default;

  // Text is wanted from here on. The input method shows its window at the cursor, which is given in screen
  // points; called again whenever that moves.
  virtual void start(const Rect& /*cursor*/) {}
  virtual void stop() {}

  virtual std::string clipboard() { return clipboard_; }
  virtual void setClipboard(const std::string& text) { clipboard_ = text; }

 private:
  std::string clipboard_;
};
