/*
 * Builds the dialog for sending a companion out or calling one back, and reports the decision to
 * its opener. Open picks the texts by type and fills the errand's row; only the decide button
 * answers the question, while the close and cancel buttons share the way out through OnBack.
 */
#include "game/errands/UIRequestDialogInfo.h"

#include "game/Screens.h"

UIRequestDialogInfo::UIRequestDialogInfo() {
  _btn_close.bind(this, "btn_close_anchor/btn_close");
  _btn_cancel.bind(this, "btn/btn_cancel");
  _btn_decide.bind(this, "btn/btn_decide");
  _list_request.bind(this, "list_request");
  _Label_title.bind(this, "cap_header/Label_title");
  _label_00.bind(this, "label_00");
}

Ref<UIRequestDialogInfo> UIRequestDialogInfo::Open(eType type, std::uint16_t unit_id,
                                                   const CRequestInf& entry) {
  const auto dialog = Create<UIRequestDialogInfo>(Resource::ui_request_dialog_00);
  const bool starts = type == START;
  dialog->_type = type;
  dialog->_unit_id = unit_id;
  // The companion is passed beside the entry because an open errand has none of its own yet.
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
  // The answer is given from the callback handed to Close, so the opener carries on after the
  // closing and not in the middle of the tap.
  _btn_decide->SetCallback([this] { Close([this] { decided_.answer({}); }); });
}

// The companion answers: sorry to stay at home, or glad to carry on.
void UIRequestDialogInfo::OnBack() {
  using Voice = Table::eID_UnitVoice;
  // ABORT takes the other voice, since backing out there means that the errand goes on.
  gsSound::PlayUnitVoice(_unit_id, _type == START ? Voice::Cancel : Voice::Decided, false);
  Close();
}
