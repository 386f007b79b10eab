#pragma once
#include <map>
#include <optional>

#include "app/ClassWide.h"
#include "ui/view/UIView.h"

// Shows the views of the HOME scene, one at a time, and remembers those that lie behind it. It stands on
// "_exe".
//
// Changes may be asked for anywhere. They take place in one of the next frames, when the current view lets
// go.
class UIViewHolder : public Component {
 public:
  static constexpr int home = 2;

  static inline int& defaultView =
      ClassWide::ofPlayer(home);  // that the next HOME scene opens first; set back then
  // While the first tutorial goes on: the view that HOME opens in place of the one that was asked for, or 0
  // when it is about to leave the scene. Nothing when the tutorial has no say.
  static inline std::function<std::optional<int>(int asked)> TutorialView;

  // Whether the change was accepted: not while another one runs, to the same view, to one that doesn't exist,
  // or when the current view refuses.
  bool ChangeView(int viewId);
  bool BackView();  // to home when nothing lies behind
  // The same as soon as the frame accepts them, for a view that still fades in. Another change that is
  // accepted before takes their place.
  void ChangeViewSoon(int viewId);
  void BackViewSoon();
  void MoveBack();  // as the current view's back mode says: the back key, the header's button
  bool IsDisableChange() const { return locks_ > 0; }

  Ref<UIView> Current() const { return current_; }
  // One of the layouts that all views share, by its id in M_Resource: the headers, the background.
  Ref<SceneObject> Resident(std::uint32_t res_id) const {
    return residents_ ? residents_->Loaded(res_id) : nullptr;
  }
  // For a view without headers. The right one is back when the token goes; the next view opens the others.
  [[nodiscard]] Token hideHeaders();

  // ---- those that lie behind, the newest first
  template <class T>
  Ref<T> PeekBackStackHistory() const {
    for (auto view = history_.rbegin(); view != history_.rend(); ++view)
      if (const auto found = view->as<T>()) return found;
    return {};
  }
  Ref<UIView> PeekViewHistory() const { return history_.empty() ? nullptr : history_.back(); }
  void PopViewHistory();                  // forgets the newest
  bool ViewHistoryCrearSkipOnce = false;  // the next change keeps them, whatever the tables say

  const RestoreData* GetRestoreData(int viewId) const;  // of a view that was left; null: it kept none

  // The next change covers the whole screen, the header, too.
  void SetSystemFade(bool on) { systemFade_ = on; }
  Task<> Fade(std::function<Task<>()> fading);  // does this while the screen is covered

  void wake() override;
  void start() override;
  void update() override;
  void destroyed() override;

 private:
  struct Wish {
    int view;
    bool isBack;
  };

  bool isRefusing() const;
  bool accept(Wish wish);
  void ask(Wish wish);
  Token lock();
  Task<> open();
  Task<> change(Wish wish);
  int firstView() const;
  Ref<UIView> create(int viewId);
  bool stack(Ref<UIView> left, int next);
  void sceneEnds();

  Ref<UIView> residents_, current_;
  std::vector<Ref<UIView>> history_;
  std::map<int, std::unique_ptr<RestoreData>> restoreData_;
  std::optional<Wish> soon_, wish_, allowed_;
  int requests_ = 0;  // an older one's go-ahead is void
  int locks_ = 0;
  Running changing_;
  bool systemFade_ = true;  // the first view comes out of the dark
};
