/*
 * Gets a transfer code from the server and then shows it with the public id until the player is
 * done. Begin creates an object of its own for this, whose OnCreate starts flow. That waits for
 * the request, hands over to showNumbers and destroys the object at the end. The dialog itself
 * only reports which button was chosen, and showNumbers acts on it.
 */
#include "game/menus/UIOptionAccount.h"

#include "app/device/Clipboard.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "protocol/Account.h"
#include "tables/ids/eStatusCodeTable.h"

namespace {

// ---- what is seen

enum class OptionAccountProc { PROC_COPY_PUBLIC, PROC_COPY_ACCOUNT, PROC_RETURN_TITLE, PROC_FINISH };
using enum OptionAccountProc;

// All the buttons and the back key go through choose, so each of them closes the dialog, copying
// included.
struct UIOptionAccountDialog : UIModalBase {
  Add<UICommonButton> btnClose_{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> btnCancel_{this, "btn_dialog_l"};
  Add<UICommonButton> btnTitle_{this, "btn_dialog_r"};
  Add<UICommonButton> btnPublicIdCopy_{this, "btn00_mini"};
  Add<UICommonButton> btnAccountIdCopy_{this, "btn01_mini"};
  Get<Label> publicId_{this, "open_id/Label"};
  Get<Label> accountId_{this, "take_over/Label"};
  Question<OptionAccountProc> nextProc;  // answered once it has gone

  void OnAwake() override {
    publicId_->setText(std::to_string(gdUserData::General().PublicID));
    accountId_->setText(gdUserData::General().TransferCode);
    btnClose_->SetCallback([this] { choose(PROC_FINISH); });
    btnCancel_->SetCallback([this] { choose(PROC_FINISH); });
    btnTitle_->SetCallback([this] { choose(PROC_RETURN_TITLE); });
    btnPublicIdCopy_->SetCallback([this] { choose(PROC_COPY_PUBLIC); });
    btnAccountIdCopy_->SetCallback([this] { choose(PROC_COPY_ACCOUNT); });
  }
  void OnBack() override { choose(PROC_FINISH); }

  void choose(OptionAccountProc proc) {
    // The answer is given only from the callback of Close, so that showNumbers doesn't open its
    // next dialog while this one is still there.
    Close([this, proc] { nextProc.answer(proc); });
  }
};

// ---- what happens

Task<> showNumbers() {
  // Every choice closes the dialog, so each round makes a new one. After copying, the player thus
  // comes back to the numbers.
  for (;;) {
    const auto dialog = UIModalBase::Create<UIOptionAccountDialog>(Resource::ui_option_account_dialog);
    // A dialog that goes without an answer counts as finished, which ends the loop.
    const OptionAccountProc next = (co_await dialog->nextProc.answer()).value_or(PROC_FINISH);
    if (next == PROC_FINISH) co_return;
    if (next == PROC_RETURN_TITLE) {
      // Anything but the right button, so also closing the question, leads back to the numbers.
      if (co_await UIDialogHolder::Open(Dialog::OPTION_BACK_TO_TITLE) != UINormalDialog::Right) continue;
      co_return bsSceneManager::Instance()->Request(bsScene::TITLE);
    }
    const gdUserGeneral& player = gdUserData::General();
    Clipboard::SetStringValue(next == PROC_COPY_PUBLIC ? std::to_string(player.PublicID)
                                                       : player.TransferCode);
    co_await UIDialogHolder::Open(Dialog::PLAYERSTATUS_CLIPBOARD_COPY);
  }
}

}  // namespace

void UIOptionAccount::Begin() {
  const auto place = UIModalBackground::Place();
  const auto object = SceneObject::create("OptionAccount", place);
  object->setLayer(place->layer());
  object->add<UIOptionAccount>();
}

void UIOptionAccount::OnCreate() {
  // Before the request is sent, so that the screen is already covered while the reply is awaited.
  Push();
  run(flow());
}

Task<> UIOptionAccount::flow() {
  const auto reply = co_await netSeqTransferPublish::Ask();
  // A server that gives no further code leaves the one that is held in force.
  if (reply || reply.StatusCode() == eStatusCodeTable::SC_LimitedTransferCodePublish) co_await showNumbers();
  // Reached after any other failure as well. The numbers are then not shown, but the object must
  // still go or it would keep covering the screen.
  object()->destroy();
}
