// The window in which the player picks a phrase or a stamp, over the board or over the battle itself.
#include "game/Screens.h"
#include "game/battle/board/BBS.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/hud/windows/BattleWindow.h"
#include "game/guild/community/board/UIFixedMessageList.h"
#include "ui/list/UITabs.h"

namespace btl {
namespace {

class BBSSubWindowDialog : public BattleWindow {
 public:
  const Bindings& GetInitialData() const override {
    using Self = BBSSubWindowDialog;
    static const Bindings all{
        Bind::get("title/label", &Self::title_),
        Bind::add("phrases/scroll_view/grid_template", &Self::fixedlist_),
        Bind::add("stamps/scroll_view/grid_stamp", &Self::stamplist_),
        Bind::below("anchor_btn_bottom"),
        Bind::add("btn_com", &Self::btn_fixed_),
        Bind::add("btn_stamp", &Self::btn_stamp_),
        Bind::add("btn00_mini_00", &Self::btn_on_),
    };
    return all;
  }

  void OnAwake() override {
    fixedlist_->OnChoose = stamplist_->OnChoose = [this] { btn_on_->setEnabled(true); };
    tabs_.Set(
        {{btn_fixed_, object()->find("phrases")}, {btn_stamp_, object()->find("stamps")}},
        [this](int tab) { UpdateDispType(tab == 0); }, BBS::IsFixed ? 0 : 1);
    btn_on_->SetCallback([this] {
      using enum CBattleProxy::EChatKind;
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
    BBS::IsFixed = isFixed;
    title_->setText(gdTable::GetString(isFixed ? Text::GUILD_FixedPhrase : Text::GUILD_Stamp));
    shownList().Offer();
    btn_on_->setEnabled(false);
  }

  Ref<Label> title_;
  Ref<UIGuildFixedPhraseList> fixedlist_;
  Ref<UIGuildStampList> stamplist_;
  Ref<UICommonButton> btn_fixed_, btn_stamp_, btn_on_;
  UITabs tabs_;
};

}  // namespace

void BBS::OpenBBSSubWindow(bool isFixed) {
  if (BattleWindow::IsOpen(subWindow_)) return;
  IsFixed = isFixed;
  subWindow_ = BattleWindow::Open<BBSSubWindowDialog>(
      {.layout = BattleResource::LoadTemplate(Resource::ui_ingame_bbs_subwin),
       .layer = board_ ? BattleWindow::OverAll : BattleWindow::OverHud});
}

}  // namespace btl
