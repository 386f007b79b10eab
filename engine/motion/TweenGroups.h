#pragma once
#include <map>

#include "engine/motion/Tween.h"

enum class TweenDirection {
  Forward,
  Toggle,  // each the other way than before; forward from its start
  Reverse,
};
enum class Rewind {
  None,    // goes on from where it is
  Before,  // back to the beginning at once, before the wait
  After,   // back to the beginning after the wait
};

// Plays tweens together, by their group number, and tells when a whole group has ended. That is never inside
// the call that plays it, and it comes in every case: for a group that has no tweens, or only loops, in the
// next frame.
class TweenGroups : public Motion {
 public:
  // Those on the object; with `below` also those on the objects below it that aren't hidden. Each only once,
  // however often they are collected.
  void collect(Ref<SceneObject> object, bool below = true);
  void forget() {  // the tweens; who waits for the ends of groups still does
    for (auto& [number, group] : groups_) group.tweens.clear();
  }

  // False when there is no tween to play; its end comes all the same.
  bool play(int group, TweenDirection direction = TweenDirection::Forward, Rewind rewind = Rewind::None,
            float wait = 0);
  bool playing(int group) const;

  // Each time the group has ended. Handlers may clear it, play the group again or destroy this.
  Event<>& ended(int group) { return groups_[group].ended; }

  // To wait for the end: `co_await groups->end(0);`
  auto end(int group) {
    return until([self = Ref<TweenGroups>(this), group] { return !self || !self->playing(group); });
  }

  // All else is a matter of a line: `groups->each(0, [](Tween& tween) { tween.setFactor(1); });`
  template <class F>
  void each(int group, F what) const {
    const auto at = groups_.find(group);
    if (at != groups_.end()) at->second.each(what);
  }
  template <class F>
  void each(F what) const {
    for (auto& [number, group] : groups_) group.each(what);
  }

 protected:
  bool advance() override;
  MotionList& list() const override;

 private:
  struct Group {
    std::vector<Ref<Tween>> tweens;
    Event<> ended;
    bool playing = false;
    int since = 0;  // the frame in which it was played
    float wait = 0;
    TweenDirection direction = TweenDirection::Forward;
    Rewind rewind = Rewind::None;

    template <class F>
    void each(F&& what) const {
      for (std::size_t i = 0; i < tweens.size(); ++i)
        if (Tween* tween = tweens[i].get()) what(*tween);
    }
    bool busy() const;
    void start();
  };

  void settle(Group& group);

  std::map<int, Group> groups_;
};
