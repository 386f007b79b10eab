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
  BulletinBoard() {
    firstBubble = Resource::ingame_list_07;
    list.bind(this, "bbs_view/bbs_grid");
    objectGuildChat.bind(this, "right");
    labelWordCount.bind(this, "right/label_num_01");
    labelWordMax.bind(this, "right/label_num_02");
    inputBulletinBoard.bind(this, "right/input_00");
    buttonSayChat.bind(this, "right/btn00_mini_00");
    objectGuildChatPage.bind(this, "page");
    markerGuildChatPage.bind(this, "page/marks");
    buttonGuildChatPageLeft.bind(this, "page/btn_page_00");
    buttonGuildChatPageRight.bind(this, "page/btn_page_01");
  }

  // Both subscriptions stand before the request for the log, so that no answer can come while
  // nobody listens. The chat is switched off until onChatLog is raised.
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

  // What is known shows at once, even if the page has gaps. Only then is the server asked, and
  // only if CheckPageLog finds something missing.
  void OnPage() override {
    showPage();
    const BBSLogData& chat = guildBBS->Chat();
    if (!chat.CheckPageLog(GetCurrentPage())) InGame::getProxy()->getChatLog(chat.GetLowerChatNo());
  }

  // No bubble offers it: the server of a battle keeps all that was said.
  void OnErase(const Post& post) override { run(erase(static_cast<int>(post.no))); }

  // The number is taken by value, since the coroutine sleeps while the dialog is open and a
  // reference could outlive its post. Any answer but the right button leaves the line alone.
  Task<> erase(int chat_no) {
    if (co_await UIDialogHolder::Open(Dialog::GUILD_BULLENTIN_BOARD_MESSAGE_DELETE_CONFIRM) ==
        UINormalDialog::Right)
      guildBBS->NoticeDeleteChat(chat_no);
  }

  // The page is built anew from the stored lines, so the start, a new line and a turned page can
  // all use this.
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
    // The closure holds copies of the sender and the flag, so it doesn't need `line` when it runs.
    // Erasure is tested before the sender: an erased notice gets icon_avatar_none too, not
    // icon_notice. Sender 0 is the system, which takes its name from the text table.
    return {.no = static_cast<std::uint64_t>(line.chat_no),
            .icon =
                [sender, isErased = line.isErased](Ref<Picture> icon) {
                  icon->setTexture(isErased ? Resources::get().texture("icon_avatar_none")
                                   : sender ? InGame::StackManager->GetFaceTexture(sender)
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

  // Fetched while the tab is being made, so InGame::UI and its board must exist by then.
  const Ref<BBS> guildBBS = InGame::UI->board;
  Add<UICommonButton> buttonFixedPhraseDialog{this, "right/btn_com"};
  Add<UICommonButton> buttonStampDialog{this, "right/btn_stamp"};
};

// It wakes when its tab is first shown.
class LogBoard : public LogBoardBase {
 public:
  // MyTeamNo must be set before the base wakes, because that already shows the first page and
  // gives each entry its side. The two events differ: a new turn redraws the list only for someone
  // on the last page, while earlier turns redraw whichever page is open.
  void OnAwake() override {
    MyTeamNo = BattleData::UserTeamID == ETeamID::eBlue ? 1 : 0;
    InGame::UI->board->onNewTurn.subscribe(this, [this] { OnRefleshPage(); });
    InGame::UI->board->onEarlierTurns.subscribe(this, [this] { OnRefleshPage_AnyWhere(); });
    LogBoardBase::OnAwake();
  }

 private:
  const LogData& Data() const override { return InGame::UI->board->Log(); }
  // The server is given the turn after the last one wanted: for turns 11 to 20 this is called with
  // 11 and 10, and sends 21.
  void RequestBattleLog(int topTurn, int getTurn) override {
    InGame::getProxy()->getBattleLog(topTurn + getTurn);
  }
};

class BBSTab : public BattleWindow {
 public:
  void OnAwake() override { tabs_.Set({{btnBBS, tabBBS->object()}, {btnLog, tabLog->object()}}); }

 private:
  Add<UICommonButton> btnBBS{this, "btn_bbs"};
  Add<UICommonButton> btnLog{this, "btn_log"};
  Add<BulletinBoard> tabBBS{this, "tab_bbs"};
  Add<LogBoard> tabLog{this, "tab_log"};
  UITabs tabs_;
};

}  // namespace

// While the window is open, another call does nothing. Once it has been closed a new one is built,
// and its chat starts from the lines that the BBS has kept.
void BBS::Open() {
  if (!BattleWindow::IsOpen(board_))
    board_ = BattleWindow::Open<BBSTab>({BattleResource::LoadTemplate(Resource::ui_ingame_bbs)});
}

}  // namespace btl
