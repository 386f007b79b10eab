#pragma once
#include "app/bsTimer.h"
#include "engine/layout/CenterOnChild.h"
#include "engine/layout/Grid.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/layout/WrapContent.h"
#include "ui/UIBase.h"

// The home screen's banners, which go round by themselves and lead to their pages.
class UIScrollBanner : public UIBase {
 public:
  using Inert = UIScrollBanner;
  UIScrollBanner();

  void UpdateBannerList();  // makes them anew, and begins with the middle one

  void OnAwake() override;

 private:
  Task<> show();
  void StartAutoScroll();
  void OnAutoScroll();
  void UpdateBannerPos();

  Get<Grid> grid_, gridPos_;
  Get<CenterOnChild> coc_;
  Get<WrapContent> wrap_;
  Get<UIScrollViewEx> scrollView_;
  Get<SceneObject> btnOrg_, labelPos_;  // that banners and dots are made like
  Running showing_;
  int gridIdx_ = 0;  // of the one in the middle
  bsTimer timer_;
};
