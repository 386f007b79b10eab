#include "game/errands/UIRequestDialogInfo.h"

#include "game/Screens.h"

const Bindings& UIRequestDialogInfo::GetInitialData() const {
  using Self = UIRequestDialogInfo;
  static const Bindings all{
      Bind::add("btn_close_anchor/btn_close", &Self::_btn_close),
      Bind::add("btn/btn_cancel", &Self::_btn_cancel),
      Bind::add("btn/btn_decide", &Self::_btn_decide),
      Bind::add("list_request", &Self::_list_request),
      Bind::get("cap_header/Label_title", &Self::_Label_title),
      Bind::get("label_00", &Self::_label_00),
  };
  return all;
}

Ref<UIRequestDialogInfo> UIRequestDialogInfo::Open(eType type, std::uint16_t unit_id,
                                                   const CRequestInf& entry) {
  const auto dialog = Create<UIRequestDialogInfo>(Resource::ui_request_dialog_00);
  const bool starts = type == START;
  dialog->_type = type;
  dialog->_unit_id = unit_id;
  dialog->_list_request->SetReqId(entry, unit_id);
  dialog->_Label_title->setText(
      gdTable::GetString(starts ? Text::REQEST_DIALOG_CAP_02 : Text::REQEST_DIALOG_CAP_03));
  dialog->_label_00->setText(
      gdTable::GetString(starts ? Text::REQEST_DIALOG_MSG_02 : Text::REQEST_DIALOG_MSG_03));
  return dialog;
}

void UIRequestDialogInfo::OnAwake() {
  _btn_close->SetCallback([this] { OnBack(); });
  _btn_cancel->SetCallback([this] { OnBack(); });
  _btn_decide->SetCallback([this] { Close([this] { decided_.answer({}); }); });
}

// The companion answers: sorry to stay at home, or glad to carry on.
void UIRequestDialogInfo::OnBack() {
  using Voice = Table::eID_UnitVoice;
  gsSound::PlayUnitVoice(_unit_id, _type == START ? Voice::Cancel : Voice::Decided, false);
  Close();
}
