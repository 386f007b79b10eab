#pragma once
#include "engine/layout/CenterOnChild.h"
#include "engine/layout/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// A short book of pictures that explains something. It can be closed from its last page on.
class UITutorialDialog : public UIModalBase {
 public:
  UITutorialDialog();

  // A page: the picture's id in M_Resource, and the title's in StringTable.
  struct DT_INFO {
    std::uint32_t resId;
    int titleId;
  };
  // {{picture, title}, {picture, title}}, or a list that somebody has made. No std::initializer_list: the
  // compiler can't keep one over a co_await.
  struct Pages {
    Pages(DT_INFO first, DT_INFO second = {}, DT_INFO third = {}, DT_INFO fourth = {}, DT_INFO fifth = {});
    Pages(std::vector<DT_INFO> list) : all(std::move(list)) {}
    std::vector<DT_INFO> all;
  };

  void Show(std::vector<DT_INFO> pages, std::function<void()> tap);
  Answer<bool> answer() const { return question_.answer(); }  // true: read to its end

  void OnAwake() override;

 protected:
  void OnBack() override;

 private:
  int pageCount() const;
  void centerOn(int page);
  void turnTo(int page);

  Get<Label> labelTitle_, pageNow_, pageMax_;
  Add<UICommonButton> btnClose_, arrowL_, arrowR_;
  Get<SceneObject> arrows_, pageLabel_;
  Get<Picture> basePage_;
  Get<Grid> grid_;
  Get<CenterOnChild> coc_;
  std::vector<DT_INFO> info_;
  std::function<void()> tap_;
  Question<bool> question_;
  int currentPage_ = 0;
};
