// Takes a player over from another device, by the id and the code that its account dialog shows.
#include "app/StringExtensions.h"
#include "engine/base/Text.h"
#include "engine/touch/TextInput.h"
#include "game/Screens.h"
#include "game/title/WayIn.h"
#include "protocol/Account.h"

namespace {

// Asks for an id and a code, has the server say whom they belong to, and moves that player here
// once the choice is confirmed. The dialog tidies both fields at each change and enables its OK
// button only at full length. Its answer travels through question_ to InheritanceProc, which
// checks the id, sends the confirming request and hands the token from that reply to the second,
// final request. An exit before the final request has succeeded gives false.
constexpr int idLength = 12, codeLength = 16;

// What is copied from a note often has blanks around it.
std::string tidied(std::string_view written) {
  const std::string sound = StringExtensions::SanitizeBBCode(written, true);
  std::string_view text = sound;
  // Each pass takes at most one blank of each kind from either end, so passes repeat until one has
  // left the size unchanged. With a space before "ab" and two after it, the size goes 5, 3, 2, and
  // the next pass removes nothing. An empty text ends the loop at once.
  for (std::size_t before = 0; std::exchange(before, text.size()) != text.size();)
    for (const std::string_view blank : {" ", "　"}) {
      if (text.starts_with(blank)) text.remove_prefix(blank.size());
      if (text.ends_with(blank)) text.remove_suffix(blank.size());
    }
  return std::string(text);
}

class UITitleAccountDialog : public UIModalBase {
 public:
  struct Account {
    std::string id, code;
  };
  // The answer comes once it has gone.
  static Answer<Account> Open() {
    return Create<UITitleAccountDialog>(Resource::ui_account_dialog)->question_.answer();
  }

  void OnAwake() override {
    _btnClose->SetCallback([this] { Close(); });
    _btnCancel->SetCallback([this] { Close(); });
    _btnOk->SetCallback([this] {
      // The fields are read at the tap, but the answer is given only in the callback of Close. The
      // other two buttons close without answering.
      Close([this, account = Account{_inputID->text(), _inputOver->text()}] { question_.answer(account); });
    });
    _inputID->setRule(TextRule::Integer);
    _inputID->setLimit(idLength);
    for (const auto& input : {_inputID, _inputOver}) input->changed.subscribe(this, [this] { OnChange(); });
    OnChange();
  }

 private:
  void OnChange() {
    // A text is written back only if tidying changed it, so a handler set off by setText finds
    // nothing more to write.
    for (const auto& input : {_inputID, _inputOver})
      if (const std::string text = tidied(input->text()); text != input->text()) input->setText(text);
    _btnOk->setEnabled(utf16Length(_inputID->text()) == idLength &&
                       utf16Length(_inputOver->text()) == codeLength);
  }

  Add<UICommonButton> _btnClose{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _btnOk{this, "btn_dialog_r"};
  Add<UICommonButton> _btnCancel{this, "btn_dialog_l"};
  Get<TextInput> _inputID{this, "open_id"};
  Get<TextInput> _inputOver{this, "take_over"};
  Question<Account> question_;
};

}  // namespace

Task<bool> title::InheritanceProc() {
  co_await sendBackupId();
  const auto account = co_await UITitleAccountDialog::Open();
  if (!account) co_return false;
  const auto id = parseNumber<std::uint64_t>(account->id);
  // Text that is no number gets the general error, even if it is also too short; the length error
  // is for a number of fewer than 12 bytes.
  if (!id || account->id.size() < idLength) {
    co_await UIDialogHolder::Open(id ? Dialog::SYSTEM_INPUT_PUBLICID_LENGTH_ERROR
                                     : Dialog::SYSTEM_INPUT_PUBLICID_ERROR);
    co_return false;
  }

  std::string code = account->code;
  // Only a to z are raised, by adding -32: 'a' (97) becomes 'A' (65). Both requests below send
  // this form.
  for (char& letter : code)
    if (letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
  const auto found = co_await netSeqTransferConfirm::Ask({*id, code});
  if (!found) co_return false;
  const auto who =
      found->body.savedata_transfer_code.value_or(TransferConfirmResultProtocol::SavedataTransferCode{});
  const auto tapped = co_await UIDialogHolder::OpenVariable(
      {Dialog::SYSTEM_INHERITING_FINAL_COMFIRM,
       {who.player_name, who.player_rank, who.last_login_date.text("yyyy/MM/dd")}});
  if (tapped != UINormalDialog::Right) co_return false;

  if (!co_await netSeqTransferInput::Ask({*id, code, found->body.token})) co_return false;
  gdUserData::ClearSuspendData();  // that battle was the former player's
  co_await UIDialogHolder::Open(Dialog::SYSTEM_INHERITING_COMPLETION);
  co_return true;
}
