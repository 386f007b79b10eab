// The board over a guild battle: a tab for the chat and one for the log.
#include "engine/content/Resources.h"
#include "game/Screens.h"
#include "game/battle/board/BBS.h"
#include "game/battle/board/LogBoardBase.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/windows/BattleWindow.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "ui/list/UIBulletinBoardBase.h"
#include "ui/list/UITabs.h"

namespace btl {
namespace {

class BulletinBoard : public UIBulletinBoardBase {
 public:
  BulletinBoard() { firstBubble = Resource::ingame_list_07; }

  const Bindings& GetInitialData() const override {
    using Self = BulletinBoard;
    static const Bindings all{
        Bind::add("bbs_view/bbs_grid", &Self::list),
        Bind::get("right", &Self::objectGuildChat),
        Bind::get("right/label_num_01", &Self::labelWordCount),
        Bind::get("right/label_num_02", &Self::labelWordMax),
        Bind::get("right/input_00", &Self::inputBulletinBoard),
        Bind::add("right/btn_com", &Self::buttonFixedPhraseDialog),
        Bind::add("right/btn_stamp", &Self::buttonStampDialog),
        Bind::add("right/btn00_mini_00", &Self::buttonSayChat),
        Bind::get("page", &Self::objectGuildChatPage),
        Bind::get("page/marks", &Self::markerGuildChatPage),
        Bind::add("page/btn_page_00", &Self::buttonGuildChatPageLeft),
        Bind::add("page/btn_page_01", &Self::buttonGuildChatPageRight),
    };
    return all;
  }

  void OnStart() override {
    inputBulletinBoard->setPlaceholder(gdTable::GetString(Text::VIEWCOMMENT_GuildBulletinBoard));
    buttonFixedPhraseDialog->SetCallback([this] { guildBBS->OpenBBSSubWindow(true); });
    buttonStampDialog->SetCallback([this] { guildBBS->OpenBBSSubWindow(false); });
    guildBBS->onChat.subscribe(this, [this] { showPage(); });
    guildBBS->onChatLog.subscribe(this, [this] { SetActiveGuildChat(true); });
    SetActiveGuildChat(false);
    showPage();
    InGame::getProxy()->getChatLog(0);
  }

 private:
  void OnSay(const std::string& text) override { BBS::Say(CBattleProxy::EChatKind::eText, text); }

  void OnPage() override {
    showPage();
    const BBSLogData& chat = guildBBS->Chat();
    if (!chat.CheckPageLog(GetCurrentPage())) InGame::getProxy()->getChatLog(chat.GetLowerChatNo());
  }

  void showPage() {
    SetChatNum(guildBBS->Chat().GetChatNum());
    std::vector<Post> posts;
    for (const auto& line : guildBBS->Chat().GetLogData(GetCurrentPage())) posts.push_back(postOf(line));
    ShowChat(std::move(posts));
  }

  // Somebody whom the battle doesn't know has neither face nor name.
  static Post postOf(const BBSLogData::ChatLog& line) {
    const std::int64_t sender = line.avatarID;
    const bool isOwn = sender == BattleData::UserAvatarID;
    return {.icon =
                [sender](Ref<Picture> icon) {
                  icon->setTexture(sender ? InGame::StackManager->GetFaceTexture(sender)
                                          : Resources::get().texture("icon_notice"));
                },
            .name = isOwn    ? ""
                    : sender ? InGame::battle()->getAvatar(sender).name
                             : gdTable::GetString(Text::GUILD_BBSSystemName),
            .text = line.text,
            .stamp = line.stampID,
            .date = line.now.value_or(DateTime{}),
            .isOwn = isOwn};
  }

  const Ref<BBS> guildBBS = InGame::UI->board;
  Ref<UICommonButton> buttonFixedPhraseDialog, buttonStampDialog;
};

// It wakes when its tab is first shown.
class LogBoard : public LogBoardBase {
 public:
  void OnAwake() override {
    MyTeamNo = BattleData::UserTeamID == ETeamID::eBlue ? 1 : 0;
    InGame::UI->board->onNewTurn.subscribe(this, [this] { OnRefleshPage(); });
    InGame::UI->board->onEarlierTurns.subscribe(this, [this] { OnRefleshPage_AnyWhere(); });
    LogBoardBase::OnAwake();
  }

 private:
  const LogData& Data() const override { return InGame::UI->board->Log(); }
  void RequestBattleLog(int topTurn, int getTurn) override {
    InGame::getProxy()->getBattleLog(topTurn + getTurn);
  }
};

class BBSTab : public BattleWindow {
 public:
  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::add("btn_bbs", &BBSTab::btnBBS),
        Bind::add("btn_log", &BBSTab::btnLog),
        Bind::add("tab_bbs", &BBSTab::tabBBS),
        Bind::add("tab_log", &BBSTab::tabLog),
    };
    return all;
  }
  void OnAwake() override { tabs_.Set({{btnBBS, tabBBS->object()}, {btnLog, tabLog->object()}}); }

 private:
  Ref<UICommonButton> btnBBS, btnLog;
  Ref<BulletinBoard> tabBBS;
  Ref<LogBoard> tabLog;
  UITabs tabs_;
};

}  // namespace

void BBS::Open() {
  if (!BattleWindow::IsOpen(board_))
    board_ = BattleWindow::Open<BBSTab>({BattleResource::LoadTemplate(Resource::ui_ingame_bbs)});
}

}  // namespace btl
