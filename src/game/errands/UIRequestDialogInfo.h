#pragma once
#include <variant>

#include "game/errands/UIRequestListItem.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"

// Asks whether a companion is to go on an errand, or to be called back from one. It is gone by the time that
// the reply comes, so the request is the opener's:
//
//   if (co_await UIRequestDialogInfo::Open(UIRequestDialogInfo::START, unit_id, {request_id})->Decided()) …
class UIRequestDialogInfo : public UIModalBase {
 public:
  UIRequestDialogInfo();

  enum eType { START, ABORT };
  static Ref<UIRequestDialogInfo> Open(eType type, std::uint16_t unit_id, const CRequestInf& entry);

  Answer<std::monostate> Decided() const { return decided_.answer(); }  // nothing when it was only closed
  Add<UIRequestListItem> _list_request;

  void OnAwake() override;

 private:
  void OnBack() override;

  eType _type = START;
  std::uint16_t _unit_id = 0;
  Question<std::monostate> decided_;
  Add<UICommonButton> _btn_close, _btn_cancel, _btn_decide;
  Get<Label> _Label_title, _label_00;
};
