// The board on which the members of a guild write to each other, and its pickers of phrases and stamps.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/base/Log.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/community/board/UIFixedMessageList.h"
#include "protocol/GuildBBS.h"
#include "tables/ids/Values.h"
#include "ui/list/UIBulletinBoardBase.h"
#include "ui/view/UICameraHolder.h"

namespace {

using BoardMessage = Table::eM_FixedMessageType;

// Nothing for what no bubble can show.
std::optional<UIBulletinBoardBase::Post> bubbleOf(const gdGuildBBSLog& log) {
  UIBulletinBoardBase::Post post{.no = log.posting_no, .name = log.player_name, .date = log.in_date};
  if (log.message_type == BoardMessage::eText) {
    post.text = log.post_message;
  } else if (log.message_type != BoardMessage::eFixedPhrase && log.message_type != BoardMessage::eStamp) {
    // Posts of any type other than text, phrase and stamp are dropped here.
    return {};
  } else if (const auto id = parseNumber<std::uint16_t>(log.post_message); !id) {
    // Phrases and stamps carry their id as text. If that is no number, the post is logged and left
    // out, and the rest of the page still appears.
    Log::warning("post " + std::to_string(log.posting_no) + " names no phrase or stamp");
    return {};
  } else if (log.message_type == BoardMessage::eStamp) {
    post.stamp = UIBulletinBoardBase::GetStampResourceID(*id);
  } else {
    post.text = UIBulletinBoardBase::GetFixedPhraseMessage(*id);
  }

  // An author who is not found, such as one who has left the guild, keeps the name written in the
  // post and gets a neutral icon. Posts of one's own show no name.
  if (const gdGuildPlayer* author = gdUserData::Guild().GetPlayer(log.player_id)) {
    post.isOwn = log.player_id == UIGuildViewBase::ownId();
    post.name = post.isOwn ? "" : author->player_name;
    // The look is copied, because the picture is requested later, when the bubble is there to take
    // it.
    post.icon = [look = AvatarLook(*author)](Ref<Picture> into) {
      UICameraHolder::Instance()->RequestIcon(into, look);
    };
  } else {
    post.icon = [](Ref<Picture> into) {
      PictureClaim(into).set(Resources::get().texture("icon_avatar_none"));
    };
  }
  // Managers may erase everything, also what was left by someone no longer found.
  post.mayErase = post.isOwn || UIGuildViewBase::IsManager();
  return post;
}

// ---- what is seen

struct UIGuildBulletinBoard : UIBulletinBoardBase {
  Get<SceneObject> spriteBG{this, "bg_bbs"};
  Get<SceneObject> markerEmpty{this, "label_empty"};
  Add<UICommonButton> buttonFixedPhraseDialog{this, "anchor_btn_top/right/btn_com"};
  Add<UICommonButton> buttonStampDialog{this, "anchor_btn_top/right/btn_stamp"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_bottom/btn00_s_01"};
  // The view sets these three right after it has made the board. An empty one would throw when
  // called, so they must be there before the first turn, post or erasure.
  std::function<void()> turned;
  std::function<void(const std::string& text)> said;
  std::function<void(std::uint64_t posting_no)> erased;

  UIGuildBulletinBoard() {
    list.bind(this, "scroll/scrollview/guild");
    objectGuildChat.bind(this, "anchor_btn_top");
    labelWordCount.bind(this, "anchor_btn_top/right/label_num_01");
    labelWordMax.bind(this, "anchor_btn_top/right/label_num_02");
    inputBulletinBoard.bind(this, "anchor_btn_top/right/input_00");
    buttonSayChat.bind(this, "anchor_btn_top/right/btn00_mini_00");
    objectGuildChatPage.bind(this, "anchor_btn_bottom");
    markerGuildChatPage.bind(this, "anchor_btn_bottom/page");
    buttonGuildChatPageLeft.bind(this, "anchor_btn_bottom/btn_arrow_01_l");
    buttonGuildChatPageRight.bind(this, "anchor_btn_bottom/btn_arrow_01_r");
  }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildBulletinBoard);
    // Input and background stay hidden until the first page has arrived.
    SetActiveGuildChat(false);
    spriteBG->setActive(false);
  }

  void OnPage() override { turned(); }
  void OnSay(const std::string& text) override { said(text); }
  void OnErase(const Post& post) override { erased(post.no); }
};
PART(UIGuildBulletinBoard);

// It fills the right of the picture, from 63 % of its width on. A tap on the rest closes it, or the back key.
struct UIGuildBoardPicker : UIModalBase {
  Get<Label> labelTitle{this, "title/label"};
  Add<UIGuildFixedPhraseList> phrases{this, "scroll/scroll_view/grid_template"};
  Add<UIGuildStampList> stamps{this, "scroll/scroll_view/grid_stamp"};
  Add<UICommonButton> buttonFixedPhrase{this, "anchor_btn_bottom/btn_com"};
  Add<UICommonButton> buttonStamp{this, "anchor_btn_bottom/btn_stamp"};
  Add<UICommonButton> buttonSayChat{this, "anchor_btn_bottom/btn00_mini_00"};
  Token backKey;

  void OnCreate() override {
    Push(false);
    // The handler keeps a reference that it tests, as the picker may be gone when the key is
    // pressed.
    backKey = bs::App->PushApplicationBack([self = Ref(this)] {
      if (self) self->OnBackground();
    });
    gsSound::PlaySE(SE::SE_LOG_OPEN);
  }
  // Closing goes through the screen, whose CloseDialog also gives back the ways out that were
  // blocked for the picker.
  void OnBackground() override { UIGuildViewBase::Current()->CloseDialog(); }

  // Shows one of the two lists and disables the button of that kind; the other button leads to the
  // other list. Sending is off until something is chosen.
  void Offer(bool isOfStamps, std::function<void(std::uint16_t messageID)> send) {
    labelTitle->setText(gdTable::GetString(isOfStamps ? Text::GUILD_Stamp : Text::GUILD_FixedPhrase));
    stamps->SetActive(isOfStamps);
    phrases->SetActive(!isOfStamps);
    (isOfStamps ? buttonStamp : buttonFixedPhrase)->setEnabled(false);
    const auto list = isOfStamps ? Ref<UIFixedMessageList>(stamps) : Ref<UIFixedMessageList>(phrases);
    list->Offer();
    list->OnChoose = [this] { buttonSayChat->setEnabled(true); };
    buttonSayChat->setEnabled(false);
    // The id is read at the tap, not now, when it is still 0.
    buttonSayChat->SetCallback([list, send] { send(list->messageID); });
  }
};

// ---- what happens

class UIGuildBulletinBoardView : public UIGuildViewBase {
  static constexpr double refreshSeconds = 30;

  // Null until OnGuildStart has run.
  Ref<UIGuildBulletinBoard> uiScriptMain;
  double BBSUpdateDate = 0;   // in real time: the last page, or the last attempt to get one
  std::uint64_t newest_ = 0;  // the posting number of which the player has heard last

  // Without a guild there is no board to show.
  bool HasSomethingToShow() const override { return guild().GuildId() != 0; }
  void GatherShown(gsDownload::Gather& gather) const override {
    gsDownload::UtilGatherAddUserDataGuild(gather);
  }

  void OnGuildStart() override {
    uiScriptMain = Show<UIGuildBulletinBoard>(Resource::ui_guild_bbs);
    UIGuildBulletinBoard& board = *uiScriptMain;
    board.turned = [this] { GetChatLogData(); };
    board.said = [this](const std::string& text) { run(post(BoardMessage::eText, 0, text)); };
    board.erased = [this](std::uint64_t posting_no) { run(erase(posting_no)); };
    board.buttonFixedPhraseDialog->SetCallback([this] { openPicker(BoardMessage::eFixedPhrase); });
    board.buttonStampDialog->SetCallback([this] { openPicker(BoardMessage::eStamp); });
    LeadsTo(board.buttonGuildHome, View::UIGuildHomeView);
    run(keepFresh());
  }

  // Fetches the board, waits and begins again for as long as the screen runs its tasks.
  Task<> keepFresh() {
    for (;;) {
      if (co_await Connect(netSeqGuildBBS::Ask({guild().GuildId()}))) {
        // An inactive background marks the first success, so the opening sound is heard once and
        // not at each refresh.
        if (!uiScriptMain->spriteBG->isActive()) gsSound::PlaySE(SE::SE_UI_OPEN);
        uiScriptMain->spriteBG->setActive(true);
        GetChatLogData();
      }
      // Needed after a failure, when GetChatLogData hasn't set the time; otherwise a lost
      // connection would be retried at once, over and over.
      BBSUpdateDate = Clock::get().realTime();
      // The time is read anew at each check, and every page shown moves it on. If the player turns
      // a page 20 seconds after a fetch, the next one comes after 50 seconds, not 30.
      co_await until([this] { return Clock::get().realTime() - BBSUpdateDate > refreshSeconds; });
    }
  }

  // The first page has the newest posts.
  void GetChatLogData() {
    constexpr int perPage = UIBulletinBoardBase::ChatPageObjects;
    const std::vector<std::uint64_t> numbers = guild().BBSPostNoList();
    const int count = static_cast<int>(numbers.size());
    // Has to come before GetCurrentPage: when an erasure empties the last page, the board must
    // first learn the new count to fall back to a page that exists.
    uiScriptMain->SetChatNum(count);
    uiScriptMain->markerEmpty->setActive(count == 0);
    // Counted from the end of the list. With 41 posts, page 1 ends at 41 and takes indices 21 to
    // 40, page 2 takes 1 to 20, and page 3 ends at 1 and has index 0 alone.
    const int end = count - perPage * (uiScriptMain->GetCurrentPage() - 1);
    std::vector<UIBulletinBoardBase::Post> posts;
    // A post that no bubble can show still counts for the paging, so a page may have fewer than
    // its full number.
    for (int i = std::max(0, end - perPage); i < end; ++i)
      if (auto post = bubbleOf(*guild().BBSLogs.find(numbers[i]))) posts.push_back(std::move(*post));
    uiScriptMain->ShowChat(std::move(posts));
    uiScriptMain->SetActiveGuildChat(true);
    // Chimes when the last number is higher than the one before, which includes the first page, as
    // newest_ starts at 0. After 7, a 9 is heard; if 9 is erased, the number goes back to 7 in
    // silence.
    if (count > 0 && numbers.back() > std::exchange(newest_, numbers.back())) gsSound::PlaySE(SE::SE_CHAT_IN);
    BBSUpdateDate = Clock::get().realTime();
  }

  // The text is taken by value: the task may still wait when the caller's string has gone.
  Task<> post(std::uint8_t message_type, std::uint16_t fixed_message_id, std::string text) {
    const GuildBBSPostRequestBody request{guild().GuildId(), message_type, fixed_message_id, text,
                                          guild().BBSLatestUpdate};
    // On success the stored posts are shown at once, without another fetch; on failure the board
    // stays as it was.
    if (co_await Connect(netSeqGuildBBSPost::Ask(request))) GetChatLogData();
  }

  // Works with the posting number, which still means the same post if a refresh moves the bubbles
  // while the question is open.
  Task<> erase(std::uint64_t posting_no) {
    if (!co_await Confirm(Dialog::GUILD_BULLENTIN_BOARD_MESSAGE_DELETE_CONFIRM)) co_return;
    const GuildBBSDeleteRequestBody request{guild().GuildId(), posting_no, guild().BBSLatestUpdate};
    if (co_await Connect(netSeqGuildBBSDelete::Ask(request))) GetChatLogData();
  }

  // ---- the pickers

  void openPicker(std::uint8_t message_type) {
    const auto picker = OpenDialog<UIGuildBoardPicker>(Resource::ui_guild_bbs_subwin);
    if (!picker) return;
    // The post is started before the picker closes, since this function is held by a button of the
    // picker and must not need anything of its own afterwards.
    picker->Offer(message_type == BoardMessage::eStamp, [this, message_type](std::uint16_t messageID) {
      run(post(message_type, messageID, ""));
      CloseDialog();
    });
    picker->buttonFixedPhrase->SetCallback([this] { switchPicker(BoardMessage::eFixedPhrase); });
    picker->buttonStamp->SetCallback([this] { switchPicker(BoardMessage::eStamp); });
    offerWaysOut(false);
  }

  void switchPicker(std::uint8_t message_type) {
    // In this order, because closing turns the ways out on and opening turns them off again. The
    // other way round, the new picker would be the one to close.
    CloseDialog();
    openPicker(message_type);
  }

  // Overridden so that each way of closing, by sending, by the back key or by a tap beside the
  // picker, ends the blocking.
  void CloseDialog() override {
    UIGuildViewBase::CloseDialog();
    offerWaysOut(true);
  }

  void offerWaysOut(bool on) {
    // A dialog may be closed before the board has been made.
    if (uiScriptMain) uiScriptMain->buttonGuildHome->setEnabled(on);
    SetHeaderRightActive(on);
  }
};
PART(UIGuildBulletinBoardView);

}  // namespace
