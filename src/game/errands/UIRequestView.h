#pragma once
#include "app/ClassWide.h"
#include "game/errands/UIRequestListItem.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UITabs.h"
#include "ui/view/UIView.h"
#include "ui/widgets/UINoticeButton.h"

// The list of errands, with a filter that lasts while other screens are shown.
class UIRequestTop : public UIListBase {
 public:
  UIRequestTop();
  static CRequestInf::eFilter Filter() { return _filter; }
  static void ResetFilter() { _filter = CRequestInf::ALL; }
  void MakeList();
  std::function<void(UIRequestListItem&)> WireRow;  // gives a row's buttons their work

  void OnAwake() override;
  void OnUpdate() override;

 private:
  static inline auto& _filter = ClassWide::ofPlayer(CRequestInf::ALL);

  std::vector<CRequestInf> _org_itemIds, _dsp_itemIds;  // all, and those that the filter lets through
  DateTime _count;                                      // when their states were last looked at
  UITabs tabs_;
  Get<Label> _label_all, _label_accept, _label_progress, _label_complete, _page_guide, empty_;
  Add<UICommonButton> _btn_all, _btn_accepting, _btn_in_progress;
  Add<UINoticeNormalButton> _btn_completed;
};

class UIRequestView : public UIView {
 public:
  Task<> Load() override;
  void OnStart() override;
  void OnViewChange(int) override;

 private:
  Task<> callBack(CRequestInf entry);
  Task<> collect(CRequestInf entry);

  Ref<UIRequestTop> _ui_request_top;
  CRequestInf::eFilter left_ = CRequestInf::ALL;  // the list that stood here before somebody was chosen,
  float scrolled_ = 0;                            // and where
};
