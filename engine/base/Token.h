#pragma once
#include <functional>
#include <utility>

// Holds something open until it is dropped: a subscription, an input lock, a fade, a back-key handler.
class [[nodiscard]] Token {
 public:
  Token() = default;
  explicit Token(std::function<void()> release) : release_(std::move(release)) {}
  Token(Token&& other) noexcept : release_(std::exchange(other.release_, nullptr)) {}
  Token& operator=(Token&& other) noexcept {
    if (this != &other) {
      drop();
      release_ = std::exchange(other.release_, nullptr);
    }
    return *this;
  }
  ~Token() { drop(); }

  void drop() {
    if (auto release = std::exchange(release_, nullptr)) release();
  }
  explicit operator bool() const { return release_ != nullptr; }

 private:
  std::function<void()> release_;
};
