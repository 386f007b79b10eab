#pragma once

// A manager of which the process has one at a time: made by whoever runs the engine (or by a test), found by
// its class.
template <class T>
class Manager {
 public:
  static T& get() { return *static_cast<T*>(current_); }
  static bool exists() { return current_ != nullptr; }

  Manager(const Manager&) = delete;
  Manager& operator=(const Manager&) = delete;

 protected:
  Manager() { current_ = this; }
  ~Manager() {
    if (current_ == this) current_ = nullptr;
  }

 private:
  static inline Manager* current_ = nullptr;
};
