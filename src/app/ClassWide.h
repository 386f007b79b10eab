#pragma once
#include <functional>
#include <memory>

// State that belongs to a class rather than to one of its objects. It is set back to its first value, so that
// nothing of one player, or of one test, reaches the next:
//
//   static inline int& LastTab = ClassWide::ofPlayer(0);
//   static inline auto& Seen = ClassWide::ofPlayer<std::vector<int>>();
class ClassWide {
 public:
  // Until another player's data are loaded, or the game ends.
  template <class T>
  static T& ofPlayer(T first = {}) {
    return keep(std::move(first), true);
  }
  // Until the game ends.
  template <class T>
  static T& ofGame(T first = {}) {
    return keep(std::move(first), false);
  }

  static void resetPlayer();
  static void resetAll();

 private:
  template <class T>
  static T& keep(T first, bool isOfPlayer) {
    const auto value = std::make_shared<T>(first);
    add([value, first] { *value = first; }, isOfPlayer);
    return *value;
  }
  static void add(std::function<void()> reset, bool isOfPlayer);
};
