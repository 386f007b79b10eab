#include "engine/run/Window.h"

#include <SDL.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <limits>
#include <stdexcept>

#include "engine/touch/Input.h"
#include "engine/ui/Screen.h"

namespace {

constexpr std::int64_t mouse = -1;  // as a finger

// In a composition, behind the part that is being converted; at its end when the input method doesn't say.
int cursorIn(int start, int length) {
  return start < 0 ? std::numeric_limits<int>::max() : start + std::max(length, 0);
}

bool underX() { return SDL_GetCurrentVideoDriver() == std::string_view("x11"); }

// The X library ends the program when a request fails, and one does when the window manager restarts.
void bearFailedRequests() {
  using Handler = int (*)(void* display, void* error);
  void* x11 = underX() ? SDL_LoadObject("libX11.so.6") : nullptr;
  if (!x11) return;
  if (void* set = SDL_LoadFunction(x11, "XSetErrorHandler"))
    reinterpret_cast<Handler (*)(Handler)>(set)([](void*, void*) { return 0; });
  SDL_UnloadObject(x11);
}

}  // namespace

Window::Window(const std::string& title, int width, int height) {
  // Each touch and each click is told once.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // Under X the click that brings the window to the front would be lost.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // Else what an input method composes comes in pieces of ten kana.
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  const auto fail = [](const std::string& what) {
    const std::string reason = SDL_GetError();
    SDL_Quit();
    throw std::runtime_error(what + (reason.empty() ? "" : ": ") + reason);
  };
  if (SDL_Init(SDL_INIT_VIDEO) != 0) fail("no display");
  // Whoever closes the terminal that the game was started from closes the game.
  if (std::signal(SIGHUP, SIG_IGN) != SIG_IGN) std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
  // What the library falls back to when there is none. Nobody would see the window.
  if (!std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
    SDL_ClearError();
    fail("there is no display; a headless run needs none");
  }
  // On a small desktop as large as fits below a title bar. Desktops put the frame's corner where we ask for.
  constexpr int titleBar = 40, panel = 40;
  SDL_Rect desktop{};
  SDL_GetDisplayUsableBounds(0, &desktop);
  if (SDL_RectEmpty(&desktop)) SDL_GetDisplayBounds(0, &desktop);  // panels elsewhere can take it all
  const int room = desktop.h - titleBar - (underX() ? 0 : panel);  // Wayland doesn't tell of its panels
  const int fits = std::min({width, desktop.w, room * width / height}) / 4 * 4;  // so its shape stays exact
  height = height * fits / width;
  width = fits;
  window_ = SDL_CreateWindow(title.c_str(), desktop.x + (desktop.w - width) / 2,
                             desktop.y + std::min((desktop.h - height) / 2, room - height), width, height,
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window_) fail("no window");
  bearFailedRequests();
  SDL_StopTextInput();  // until somebody wants text
  SDL_SetWindowMinimumSize(window_, Screen::virtualWidth / 4, Screen::virtualHeight / 4);
}

Window::~Window() {
  SDL_DestroyWindow(window_);
  SDL_Quit();
}

bool Window::reportEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event) || (hidden_ && !closed_ && SDL_WaitEvent(&event))) report(event);
  return !closed_;
}

void Window::report(const SDL_Event& event) {
  Input& input = Input::get();
  switch (event.type) {
    case SDL_QUIT:
      closed_ = true;
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_LEAVE) input.pointAt({});
      reportHidden();
      break;

    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.button == SDL_BUTTON_RIGHT) input.mouseHeld[1] = event.type == SDL_MOUSEBUTTONDOWN;
      if (event.button.button != SDL_BUTTON_LEFT) break;
      input.mouseHeld[0] = event.type == SDL_MOUSEBUTTONDOWN;
      const Vec2 at = screenPoint(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
      event.type == SDL_MOUSEBUTTONDOWN ? input.fingerDown(mouse, at) : input.fingerUp(mouse, at);
      break;
    }
    case SDL_MOUSEMOTION: {
      const Vec2 at = screenPoint(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
      input.pointAt(at);
      if (event.motion.state & SDL_BUTTON_LMASK) input.fingerMoved(mouse, at);
      break;
    }
    case SDL_MOUSEWHEEL:
      input.turnWheel(
          {event.wheel.preciseX, event.wheel.preciseY},
          screenPoint(static_cast<float>(event.wheel.mouseX), static_cast<float>(event.wheel.mouseY)));
      break;

    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      int width = 0, height = 0;
      SDL_GetWindowSize(window_, &width, &height);
      const Vec2 at = screenPoint(event.tfinger.x * static_cast<float>(width),
                                  event.tfinger.y * static_cast<float>(height));
      if (event.type == SDL_FINGERDOWN) input.fingerDown(event.tfinger.fingerId, at);
      if (event.type == SDL_FINGERMOTION) input.fingerMoved(event.tfinger.fingerId, at);
      if (event.type == SDL_FINGERUP) input.fingerUp(event.tfinger.fingerId, at);
      break;
    }

    case SDL_TEXTINPUT:
      input.typeText(event.text.text);
      break;
    case SDL_TEXTEDITING:
      input.compose(event.edit.text, cursorIn(event.edit.start, event.edit.length));
      break;
    case SDL_TEXTEDITING_EXT:
      input.compose(event.editExt.text, cursorIn(event.editExt.start, event.editExt.length));
      SDL_free(event.editExt.text);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      reportKey(event);
      break;
    default:
      break;
  }
}

void Window::reportKey(const SDL_Event& event) {
  Input& input = Input::get();
  const SDL_Keysym& key = event.key.keysym;
  const bool down = event.type == SDL_KEYDOWN;
  input.mirrorFinger((SDL_GetModState() & KMOD_CTRL) != 0);
  if (down) input.keyDown(SDL_GetKeyName(key.sym), (key.mod & KMOD_SHIFT) != 0, (key.mod & KMOD_CTRL) != 0);
  if (key.sym != SDLK_ESCAPE) return;
  // An input method that takes the key to end a composition lets only its release through.
  if (!down && escapeDown_) input.releaseBack();
  escapeDown_ = down;
}

void Window::reportHidden() {
  const bool hidden = (SDL_GetWindowFlags(window_) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0;
  if (hidden == hidden_) return;
  hidden_ = hidden;
  hidden ? Input::get().paused() : Input::get().resumed();
}

float Window::pixels() const {
  int height = 1;
  SDL_GetWindowSize(window_, nullptr, &height);
  return static_cast<float>(Screen::get().windowHeight()) / static_cast<float>(std::max(height, 1));
}

Vec2 Window::screenPoint(float x, float y) const { return Screen::get().fromWindow(Vec2{x, y} * pixels()); }

// ---- typing

void Window::start(const Rect& cursor) {
  const Vec2 corner = screenPoint(0, 0);
  const float unit = pixels();
  const SDL_Rect area{static_cast<int>((cursor.x - corner.x) / unit),
                      static_cast<int>((corner.y - cursor.top()) / unit),
                      static_cast<int>(cursor.width / unit), static_cast<int>(cursor.height / unit)};
  SDL_SetTextInputRect(&area);
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

void Window::stop() { SDL_StopTextInput(); }

std::string Window::clipboard() {
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void Window::setClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
