#pragma once
#include "engine/base/DateTime.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/widgets/UICommonButton.h"

// An errand as it is listed. Rows, dialogs and tasks hold copies, since the list may be rebuilt under them.
struct CRequestInf {
  enum eFilter { ALL, ACCEPT, PROGRESS, COMPLETE };  // the first is no state

  std::uint16_t _request_id = 0;
  std::uint16_t _unit_id = 0;  // 0 while nobody is on it
  DateTime _ed_datetime;

  eFilter StateAt(DateTime now) const {
    return !_unit_id ? ACCEPT : now < _ed_datetime ? PROGRESS : COMPLETE;
  }
  bool operator==(const CRequestInf&) const = default;
};

// The row of an errand, in the list and in the dialog that starts or ends it.
class UIRequestListItem : public UIBase {
 public:
  UIRequestListItem();

  // An open errand shows this companion as the one who is about to go.
  void SetReqId(const CRequestInf& entry, std::uint16_t unit_id = 0);

  std::function<void(CRequestInf)> OnButtonJoin, OnButtonCancel, OnButtonComplete;
  std::function<void()> OnEnded;  // its countdown has run out

  void OnAwake() override;
  void OnUpdate() override;

 private:
  enum Face { Open, Chosen, Running, Ended };
  void showFace(Face face);
  void UpdateTime();
  void UpdateTimeSpan(TimeSpan span);

  CRequestInf _inf;
  Face face_ = Open;
  DateTime _count;  // when the countdown was last written
  Get<SceneObject> _completed, _in_progress, _character_icon_accept, _character_icon_progress,
      _need_time_label, _remaining_time_label;
  Get<Label> _time_hours, _time_minutes, _time_seconds, _request_title_value, _request_title_value_2;
  Get<Picture> _icon, _bg_img;
  Add<UICommonButton> _btn_reward, _btn_00, _btn_01, _btn_02;
};
