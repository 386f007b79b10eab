#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

// Something whose end others can notice. A copy is a new thing with a life of its own.
class Living {
 public:
  bool alive() const { return generation_ == generations[slot_]; }

  Living(const Living&) : Living() {}
  Living& operator=(const Living&) { return *this; }

 protected:
  Living();
  ~Living();
  // From here on every reference to this is empty, though its memory may live a little longer.
  void end();

 private:
  template <class T>
  friend class Ref;
  static inline std::uint32_t* generations = nullptr;  // one number a slot, raised when its holder ends
  std::uint32_t slot_;
  std::uint32_t generation_;
};

// Thrown when something of the game's own is called through an empty reference. It ends the task, hook or
// callback that did so, and is logged there.
struct AbsentError : std::logic_error {
  using std::logic_error::logic_error;
};
[[noreturn]] void throwAbsent(const std::type_info& called);

// The one weak reference: empty from the moment its target is destroyed. Cheap to copy, main thread only.
//
// A class that declares `using Inert = ItsOwnName;` may be called through an empty reference: the call
// reaches a fresh spare that nobody sees. So code that sets a label which a layout lacks needs no test.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target_(target) {
    if (!target) return;
    slot_ = static_cast<const Living*>(target)->slot_;
    generation_ = static_cast<const Living*>(target)->generation_;
  }
  Ref(T& target) : Ref(&target) {}
  template <class U>
  requires(!std::same_as<T, U> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
      : target_(other.target_), slot_(other.slot_), generation_(other.generation_) {}

  T* get() const { return target_ && Living::generations[slot_] == generation_ ? target_ : nullptr; }
  explicit operator bool() const { return get() != nullptr; }
  T* operator->() const {
    T* target = get();
    return target ? target : spare();
  }
  T& operator*() const { return *operator->(); }

  template <class U>
  Ref<U> as() const {
    return Ref<U>(dynamic_cast<U*>(get()));
  }

  // Equal when both are the same living thing, or both are empty.
  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.get() == nullptr; }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

 private:
  template <class U>
  friend class Ref;

  static T* spare() {
    if constexpr (requires { requires std::same_as<typename T::Inert, std::remove_const_t<T>>; }) {
      static std::remove_const_t<T> one;
      std::destroy_at(&one);
      std::construct_at(&one);
      one.end();
      return &one;
    } else {
      throwAbsent(typeid(T));
    }
  }

  T* target_ = nullptr;
  std::uint32_t slot_ = 0;
  std::uint32_t generation_ = 0;
};
