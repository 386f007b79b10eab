// The window in which the player picks a phrase or a stamp, over the board or over the battle itself.
#include "game/Screens.h"
#include "game/battle/board/BBS.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/hud/windows/BattleWindow.h"
#include "game/guild/community/board/UIFixedMessageList.h"
#include "ui/list/UITabs.h"

namespace btl {
namespace {

// Both lists live in one dialog, and BBS::IsFixed decides which of them is shown, offered and sent
// from. As that flag outlives the dialog, the next opening can start on the same page.
class BBSSubWindowDialog : public BattleWindow {
 public:
  void OnAwake() override {
    fixedlist_->OnChoose = stamplist_->OnChoose = [this] { btn_on_->setEnabled(true); };
    tabs_.Set(
        {{btn_fixed_, object()->find("phrases")}, {btn_stamp_, object()->find("stamps")}},
        [this](int tab) { UpdateDispType(tab == 0); }, BBS::IsFixed ? 0 : 1);
    btn_on_->SetCallback([this] {
      using enum CBattleProxy::EChatKind;
      // The kind and the list both follow IsFixed, so an id can't go out as the wrong kind.
      BBS::Say(BBS::IsFixed ? eFixedPhrase : eStamp, std::to_string(shownList().messageID));
      Close();
    });
  }

 private:
  UIFixedMessageList& shownList() const {
    if (BBS::IsFixed) return *fixedlist_;
    return *stamplist_;
  }

  void UpdateDispType(bool isFixed) {
    // This comes first because shownList() below reads it.
    BBS::IsFixed = isFixed;
    title_->setText(gdTable::GetString(isFixed ? Text::GUILD_FixedPhrase : Text::GUILD_Stamp));
    shownList().Offer();
    // A choice doesn't carry over to the other page: sending stays off until OnChoose reports a
    // new one.
    btn_on_->setEnabled(false);
  }

  Get<Label> title_{this, "title/label"};
  Add<UIGuildFixedPhraseList> fixedlist_{this, "phrases/scroll_view/grid_template"};
  Add<UIGuildStampList> stamplist_{this, "stamps/scroll_view/grid_stamp"};
  Add<UICommonButton> btn_fixed_{this, "anchor_btn_bottom/btn_com"};
  Add<UICommonButton> btn_stamp_{this, "anchor_btn_bottom/btn_stamp"};
  Add<UICommonButton> btn_on_{this, "anchor_btn_bottom/btn00_mini_00"};
  UITabs tabs_;
};

}  // namespace

void BBS::OpenBBSSubWindow(bool isFixed) {
  // A request while the window is open ends here, before IsFixed changes; otherwise the flag could
  // disagree with the page on view.
  if (BattleWindow::IsOpen(subWindow_)) return;
  IsFixed = isFixed;
  subWindow_ = BattleWindow::Open<BBSSubWindowDialog>(
      {.layout = BattleResource::LoadTemplate(Resource::ui_ingame_bbs_subwin),
       .layer = board_ ? BattleWindow::OverAll : BattleWindow::OverHud});
}

}  // namespace btl
