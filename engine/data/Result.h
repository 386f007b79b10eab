#pragma once
#include <string>
#include <utility>
#include <variant>

// Why something failed, in one line fit for the log: `return Failure{"not a gzip file"};`
struct Failure {
  std::string text;
};

// What came of reading data from outside: a value, or the reason why there is none.
template <class T>
class [[nodiscard]] Result {
 public:
  Result(T value) : state_(std::in_place_index<0>, std::move(value)) {}
  Result(Failure failure) : state_(std::in_place_index<1>, std::move(failure)) {}

  explicit operator bool() const { return state_.index() == 0; }
  // Only when there is a value; std::bad_variant_access otherwise.
  T& operator*() & { return std::get<0>(state_); }
  const T& operator*() const& { return std::get<0>(state_); }
  T&& operator*() && { return std::get<0>(std::move(state_)); }
  T* operator->() { return &**this; }
  const T* operator->() const { return &**this; }
  // Empty when there is a value.
  std::string error() const { return *this ? std::string() : std::get<1>(state_).text; }

 private:
  std::variant<T, Failure> state_;
};
