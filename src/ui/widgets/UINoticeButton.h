#pragma once
#include "tables/ids/eM_Resource.h"
#include "ui/widgets/UICommonButton.h"

// A button with a badge on its corner ("pos_bagge"): how many things wait behind it, or an exclamation mark.
class UINoticeButton : public UICommonButton {
 public:
  using Inert = UINoticeButton;

  int NoticeCount() const { return count_; }
  void SetNoticeCount(int count);  // none is shown for 0
  bool NoticeExclamationMark() const { return isMarked_; }
  void SetNoticeExclamationMark(bool on);  // in place of the count
  int NoticeDepth();                       // of the badge's panel
  void SetNoticeDepth(int depth);

  int MaxNumber = 999;  // the largest count that is shown

 protected:
  virtual std::uint32_t badgeId() const { return Table::eM_Resource::ui_bagge; }

 private:
  void show();
  Ref<SceneObject> badge();

  Ref<SceneObject> badge_;
  int count_ = 0;
  bool isMarked_ = false;
};

// Its badge has a plus for more than can be shown.
class UINoticeNormalButton : public UINoticeButton {
 public:
  using Inert = UINoticeNormalButton;

 protected:
  std::uint32_t badgeId() const override { return Table::eM_Resource::ui_bagge_normal; }
};

// Its badge is only ever the mark.
class UINoticeMenuButton : public UINoticeButton {
 public:
  using Inert = UINoticeMenuButton;

 protected:
  std::uint32_t badgeId() const override { return Table::eM_Resource::ui_bagge_menu; }
};
