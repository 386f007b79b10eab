#pragma once
#include "engine/content/Parts.h"
#include "ui/UIComponentBase.h"

class UIView;
class UIViewHolder;

// A part that knows the screen it belongs to.
class UIBase : public UIComponentBase {
 public:
  static Ref<UIViewHolder> ViewHolder();  // nothing in scenes without one
  Ref<UIView> View() const;               // whose layout it stands in, at whatever depth
  void SetView(Ref<UIView> view) { view_ = view; }

  void SetActive(bool show) { object()->setActive(show); }
  // The line at the foot of its layout (UI/parts/page_guide) says this:
  // SetPageGuide(Text::VIEWCOMMENT_GiftBox)
  void SetPageGuide(int text);

 private:
  Ref<UIView> view_;
};
