#pragma once
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Token.h"

// Something that others wait to hear of. It calls those who were subscribed when it fired, in their order; a
// subscription that was dropped meanwhile, or whose owner is gone, is not called any more.
template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  Event() = default;
  Event(const Event&) {}  // a copy has no subscribers
  Event& operator=(const Event&) { return *this; }

  // Subscribed until the token is dropped.
  Token subscribe(Handler handler) {
    auto entry = add(std::move(handler), {}, false);
    return Token([entry] { entry->handler = nullptr; });
  }

  // Subscribed as long as the owner lives.
  template <class Owner>
  void subscribe(Ref<Owner> owner, Handler handler) {
    add(std::move(handler), Ref<const Living>(owner), true);
  }
  template <class Owner>
  requires std::derived_from<Owner, Living>
  void subscribe(Owner* owner, Handler handler) { subscribe(Ref<Owner>(owner), std::move(handler)); }

  // Takes the place of all subscribers.
  template <class Owner>
  void replace(Owner owner, Handler handler) {
    clear();
    if (handler) subscribe(owner, std::move(handler));
  }

  void clear() {
    if (!entries_) return;
    for (auto& entry : *entries_) entry->handler = nullptr;
    entries_.reset();
  }

  bool empty() const {
    if (!entries_) return true;
    for (auto& entry : *entries_)
      if (entry->live()) return false;
    return true;
  }

  void operator()(Args... args) const {
    if (!entries_) return;
    auto entries = entries_;  // a handler may destroy the event
    const std::size_t count = entries->size();
    for (std::size_t i = 0; i < count; ++i) {
      auto entry = (*entries)[i];
      if (!entry->live()) continue;
      auto handler = entry->handler;  // it may drop its own subscription while it runs
      try {
        handler(args...);
      } catch (...) {
        reportException("event handler");
      }
    }
  }

 private:
  struct Entry {
    Handler handler;
    Ref<const Living> owner;
    bool owned = false;
    bool live() const { return handler && (!owned || owner); }
  };
  using Entries = std::vector<std::shared_ptr<Entry>>;

  std::shared_ptr<Entry> add(Handler handler, Ref<const Living> owner, bool owned) {
    auto entry = std::make_shared<Entry>(Entry{std::move(handler), owner, owned});
    // A new list, so that one that is being called stays as it was; the dead are left out.
    auto next = std::make_shared<Entries>();
    if (entries_)
      for (auto& old : *entries_)
        if (old->live()) next->push_back(old);
    next->push_back(entry);
    entries_ = std::move(next);
    return entry;
  }

  std::shared_ptr<Entries> entries_;
};
