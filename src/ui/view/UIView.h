#pragma once
#include <map>

#include "engine/base/Token.h"
#include "ui/UIBase.h"

class UIViewHolder;

// What a view wants to find again when it is opened the next time. Screens derive from it.
struct RestoreData {
  virtual ~RestoreData() = default;
};

// A screen. What it consists of stands in the view tables: the layouts, the part on each, header, background
// and music. A screen without rules of its own needs no class; one that has some overrides what it needs and
// is named there.
//
// It lives on while others are shown over it, with its fields but without its layouts. What it runs, the
// tokens that it keeps and the dialogs over it end each time it is left.
class UIView : public Component {
 public:
  // Where the back key leads; the last: to OnBackButtonMethod.
  enum class BackMode { HomeView, BackView, Original };

  int ViewId() const { return viewId_; }
  static Ref<UIViewHolder> Holder() { return UIBase::ViewHolder(); }
  bool IsFromTheBackButton() const { return fromBack_; }  // it is shown again after another view

  // One of its layouts, by its id in M_Resource; there from `OnStart` until it is left.
  Ref<SceneObject> Loaded(std::uint32_t res_id) const;
  // The same, shown, and the part on it.
  template <class T>
  Ref<T> Show(std::uint32_t res_id) {
    const auto layout = Loaded(res_id);
    layout->setActive(true);
    return layout->template get<T>();
  }

  // ---- what happens to it, in this order
  virtual void OnAwake() {}  // once, when it has become the current view
  virtual Task<> Load();     // its layouts; a screen that needs more loads that first and then calls this one
  // All is there, and the screen is still covered: shows its layouts. A screen that keeps some of them hidden
  // at first overrides it and shows the others (`Show`).
  virtual void OnStart();
  virtual void RestoreView(const RestoreData*) {}  // what GetSaveData gave last, or null
  virtual void OnUpdate() {}                       // each frame, once it can be seen
  // Somebody wants to leave it for another view: now, later or never it calls what it is given.
  virtual void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess);
  virtual void OnViewChange(int nextViewId) { (void)nextViewId; }  // it is being left
  virtual std::unique_ptr<RestoreData> GetSaveData() { return nullptr; }
  virtual void OnDestroy() {}  // each time it is left

  virtual BackMode BackButtonMode() const { return BackMode::BackView; }
  virtual void OnBackButtonMethod() {}
  virtual bool IsChangeRefused() const { return false; }  // requests to leave it are answered with no

  // Held until it is left: handlers of the back key, subscriptions, locks.
  void Keep(Token token) { kept_.push_back(std::move(token)); }

  void wake() override { OnAwake(); }
  void update() override;
  void disabled() override;

 private:
  friend class UIViewHolder;
  void show(bool isBack);
  Task<> load();
  void begin(const RestoreData* data);
  std::unique_ptr<RestoreData> leave(int next);
  void finish();
  void unload();
  void InitTitleWindow();  // the left part of the header: that of home, or the title that the tables give

  std::map<std::uint32_t, Ref<SceneObject>> loadedStore;
  int viewId_ = 0;
  bool fromBack_ = false;
  bool seen_ = false;
  std::vector<Token> kept_;
};
