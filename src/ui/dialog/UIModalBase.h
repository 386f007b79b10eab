#pragma once
#include "tables/ids/eSoundSETable.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/dialog/UIModalBackground.h"
#include "ui/widgets/UITweenManager.h"

// A window that is to be dealt with before anything else goes on: what lies behind it is dark, blurred and
// out of reach. Its layout holds the tweens by which it comes (group 0) and goes (group 1).
//
//   class UIItemSellDialog : public UIModalBase {
//    public:
//     void OnAwake() override {
//       ok_->SetCallback([this] { Close([this] { sell(); }); });
//       cancel_->SetCallback([this] { Close(); });
//     }
//   };
//   UIModalBase::Create<UIItemSellDialog>(eM_Resource::ui_item_sell_dialog_00)->SetItem(item);
//
// It goes with the screen over which it was created, without another word: its handlers may use that screen.
// One that others wait for keeps a Question (Answer.h), and they hear that it was closed.
class UIModalBase : public UIBase {
 public:
  // One with the layout of this id in M_Resource, in front of all that is there; nothing when there is no
  // such layout.
  template <class Dialog>
  static Ref<Dialog> Create(std::uint32_t res_id) {
    const auto object = CreateObject(res_id);
    return object ? object->template add<Dialog>() : nullptr;
  }

  // Once. From here on nothing of it can be touched. When it has gone `then` is called, and its object
  // destroyed.
  void Close(std::function<void()> then = {});
  bool IsClosing() const { return isClosing_; }

  // For those who open it on nobody's screen: it stays when the player goes on to another one, and no lesson
  // keeps it from being answered.
  void OutliveScreen() { outlivesScreen_ = true; }
  bool OutlivesScreen() const { return outlivesScreen_; }
  static void ScreenHasGone();  // ends those that were created over it

  void wake() override;

 protected:
  enum Anim { OpenAnim, CloseAnim };

  // What happens when it is created. A modal that comes later or in a way of its own overrides it.
  virtual void OnCreate() { Open(); }
  virtual void OnBack() { Close(); }  // the back key
  virtual void OnBackground() {}      // a tap beside it

  void Open(int sound = Table::eSoundSETable::SE_LOG_OPEN);
  // Only to be in front, without tweens and back key; until it is destroyed.
  void Push(bool useBlur = true) { stacked_ = UIModalBackground::Instance()->Put(this, useBlur); }

  Ref<UITweenManager> tm_;

 private:
  friend class UIModalBackground;
  static Ref<SceneObject> CreateObject(std::uint32_t res_id);
  void tappedBeside() {
    if (!isClosing_) OnBackground();
  }

  bool hasToldAll() const { return isClosing_ && !then_; }

  Token stacked_, back_;
  std::function<void()> then_;  // until it has gone
  bool isClosing_ = false, outlivesScreen_ = false;
};
