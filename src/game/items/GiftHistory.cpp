/*
 * Fetches the history of received gifts and shows it in a window. The window reads BoxHistory when
 * it awakes, so the reply has to be in before it is created.
 */
#include "game/items/GiftHistory.h"

#include "game/Screens.h"
#include "game/items/UIGiftRow.h"
#include "protocol/Box.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/list/UIListBase.h"

namespace {

struct UIGiftBoxReceiveHistoryListButton : UIGiftRow {
  // In this row the dates lie at a path of their own.
  UIGiftBoxReceiveHistoryListButton() { dates.bind(this, "menu_btn_parts00/menu_btn/rireki"); }
};

struct UIGiftBoxReceiveHistoryDialog : UIModalBase {
  Add<UIListBase> list{this, "scroll view/grid"};
  Add<UICommonButton> buttonCloseMark{this, "btn_close_anchor/btn_close"};
  Get<Label> description_{this, "label_00"};
  Get<SceneObject> nothing_{this, "nothing"};

  void OnAwake() override {
    const auto& history = gdUserData::GiftBox().BoxHistory;
    description_->setText(
        gdTable::GetString(history.empty() ? Text::GIFTBOX_NoHistory : Text::GIFTBOX_OnHistory));
    nothing_->setActive(history.empty());
    // The rows keep their own copy of the history, so later changes to the stored one don't shift
    // their indices.
    list->AddRow<UIGiftBoxReceiveHistoryListButton>(
        Resource::ui_list_25, "gift_history_list_{0:D3}", [history](auto& row, int index) {
          row.SetListButton(history[index], history[index].box_message, history[index].up_date);
        });
    // Of 35 received gifts the first 20 are listed; fewer are listed whole.
    list->InitListData(std::min<int>(std::ssize(history), 20));
    buttonCloseMark->SetCallback([this] { OnBack(); });
  }

  void OnBack() override { object()->destroy(); }
};

}  // namespace

Task<> SeqConnectGiftBoxHistory() {
  // Without a successful reply no window opens.
  if (co_await netSeqBoxHistory::Ask())
    UIModalBase::Create<UIGiftBoxReceiveHistoryDialog>(Resource::ui_gift_box_history);
}
