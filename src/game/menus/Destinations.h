#pragma once
#include <functional>
#include <vector>

#include "ui/widgets/UINoticeButton.h"

struct Destination;

// The buttons of a layout that lead to a view or a web page. One table (Destinations.cpp) says what they are
// called in each place, where they lead, what locks them and what their badges tell:
//
//   void OnAwake() override { Destinations(object(), Destinations::Options); }
class Destinations {
 public:
  enum Place { Harbour, Menu, Options };

  Destinations() = default;
  // Gives them their taps. `mayGo` is asked at each.
  Destinations(Ref<SceneObject> layout, Place place, std::function<bool()> mayGo = {});

  Ref<UINoticeButton> To(int view) const;
  void Lock() const;  // disables those whose features aren't open yet
  void SetNoticeDepth(int depth) const;
  void ShowBadges() const;  // one that is disabled keeps its badge

  static bool IsAnythingWaiting();    // behind any that isn't locked
  static bool CheckEventInSession();  // and open to this player

 private:
  std::vector<std::pair<const Destination*, Ref<UINoticeButton>>> buttons_;
};
