/*
 * Runs the bulletin board in a loaded scene, with taps and typing where the player would use them.
 * GuildBoard binds the members to the layout and records what reaches the hooks; Boards loads the
 * screen, a stamp and the four bubble layouts, then waits until the view can be used. The list
 * lays itself out in a later frame, so the tests let frames pass after ShowChat before they look
 * at positions.
 */
#include "ui/list/UIBulletinBoardBase.h"

#include "engine/base/Format.h"
#include "ui/Scenes_test.h"
#include "ui/view/UIViewHolder.h"

namespace {

using Table::eM_Resource;
using testing::ElementsAre;

// Opens the protected hooks and the scroll position to the tests; each hook leaves a trace that
// can be compared.
struct GuildBoard : UIBulletinBoardBase {
  std::vector<std::string> said;
  std::vector<std::uint64_t> erased;
  int pages = 0;
  float shownFrom() const { return list->ScrollPosition(); }
  void scrollTo(float position) { list->SetScrollPosition(position); }

  GuildBoard() {
    list.bind(this, "scroll/scrollview/guild");
    labelWordCount.bind(this, "anchor_btn_top/right/label_num_01");
    labelWordMax.bind(this, "anchor_btn_top/right/label_num_02");
    inputBulletinBoard.bind(this, "anchor_btn_top/right/input_00");
    buttonSayChat.bind(this, "anchor_btn_top/right/btn00_mini_00");
    buttonGuildChatPageLeft.bind(this, "anchor_btn_bottom/btn_arrow_01_l");
    buttonGuildChatPageRight.bind(this, "anchor_btn_bottom/btn_arrow_01_r");
    markerGuildChatPage.bind(this, "anchor_btn_bottom/page");
    objectGuildChat.bind(this, "anchor_btn_top");
    objectGuildChatPage.bind(this, "anchor_btn_bottom");
  }
  void OnPage() override { ++pages; }
  void OnSay(const std::string& text) override { said.push_back(text); }
  void OnErase(const Post& post) override { erased.push_back(post.no); }
};

struct Boards : testing::Test, TestScenes {
  static constexpr std::uint32_t screen = 1, stamp = 2;
  Ref<GuildBoard> board;

  Boards() {
    add<GuildBoard>("UIGuildBulletinBoard");
    addLayout(screen, "UI/ui_guild_bbs");
    addLayout(stamp, "icon_i00001");
    // Four layouts in a row, as the board adds the kind's number to firstBubble.
    for (std::uint32_t i = 0; i < 4; ++i)
      addLayout(eM_Resource::ui_list_07 + i, formatText("UI/ui_list_{0:D2}", i + 7));
    addView({.key = UIViewHolder::home}, {{screen, "UIGuildBulletinBoard"}});
    // Taps would be lost on a view that is still changing, so the fixture waits for both
    // conditions.
    start().until([] { return UIBase::ViewHolder()->Current() && !UIBase::ViewHolder()->IsDisableChange(); });
    board = client().find("ui_guild_bbs(Clone)")->get<GuildBoard>();
  }
  static UIBulletinBoardBase::Post post(std::uint64_t no, std::string text) {
    // Even numbers are the player's own and can be erased, odd ones are another's; so a list of
    // mixed numbers uses bubbles of both sides.
    return {.no = no,
            .name = "ミント",
            .text = std::move(text),
            .date = DateTime::of(2026, 4, 1, 12, 30),
            .isOwn = no % 2 == 0,
            .mayErase = no % 2 == 0};
  }
};

}  // namespace

TEST_F(Boards, StackWhatWasSaidWithTheNewestInSight) {
  const std::string story =
      "とても長い話です。むかしむかしあるところに、おじいさんとおばあさんがいました。"
      "おじいさんは山へしばかりに、おばあさんは川へせんたくに行きました。[b]おしまい[/b]";
  std::vector<UIBulletinBoardBase::Post> posts{post(1, "おはよう"), post(2, story), post(3, story),
                                               post(4, ""), post(6, "またね")};
  // Post 4 is even and has a stamp now, so all but MemberStamp of the four kinds occur here.
  posts[3].stamp = stamp;
  board->ShowChat(posts);
  client().frames(3);
  EXPECT_GT(board->shownFrom(), 0);  // at the end

  // Bubbles are named after their index, not the post's number: index 4 is the fifth post, whose
  // number is 6.
  client().tap("ui_guild_bbs(Clone)/…/guild_chat_list_000004/btn_eraser");
  EXPECT_THAT(board->erased, ElementsAre(6));
  board->ShowChat({post(1, "おはよう")});
  client().frames(3);
  // A single bubble is lower than the window, so whatever place is asked for is cut to 0.
  EXPECT_EQ(board->shownFrom(), 0);
}

TEST_F(Boards, LetThePlayerReadOnUntilThereIsNews) {
  std::vector<UIBulletinBoardBase::Post> posts;
  while (posts.size() < 12) posts.push_back(post(posts.size() + 11, "おはよう"));
  // Where the fifteenth is after each change.
  const auto place = [&] {
    board->ShowChat(posts);
    client().frames(3);
    const auto at = std::ranges::find(posts, 15u, &UIBulletinBoardBase::Post::no) - posts.begin();
    const auto bubble = client().find(formatText("ui_guild_bbs(Clone)/…/guild_chat_list_{0:D6}", at));
    // NAN differs even from itself, so a comparison fails when the bubble has no row, rather than
    // passing on two missing ones.
    return bubble ? std::round(bubble->worldPosition().y) : NAN;
  };
  const auto readOn = [&] {
    // The board is empty before this, so the first call goes to the end. The one after scrollTo
    // gives the place to compare with.
    place();
    EXPECT_GT(board->shownFrom(), 300);  // at the end
    board->scrollTo(300);
    const float before = place();
    EXPECT_EQ(place(), before);
    // A taller post comes above the fifteenth, then the one below the new post goes, then the last
    // of the list. The first two need the scroll position corrected; the last changes nothing
    // above.
    posts.insert(posts.begin(), post(posts[0].no - 1,
                                     "とても長い話です。むかしむかしあるところに、おじいさんとおばあさんが"));
    EXPECT_EQ(place(), before);
    posts.erase(posts.begin() + 1);
    EXPECT_EQ(place(), before);
    posts.pop_back();
    EXPECT_EQ(place(), before);
    return before;
  };
  readOn();
  const float read = board->shownFrom();
  // On the first page a newer last post, 23 after 21, takes the player to the end.
  posts.push_back(post(23, "またね"));
  place();
  EXPECT_GT(board->shownFrom(), read);

  // With 21 posts there is a second page to turn to. Turning empties the board, so readOn starts
  // at the end again.
  board->SetChatNum(21);
  client().tap("ui_guild_bbs(Clone)/anchor_btn_bottom/btn_arrow_01_r");
  const float before = readOn();
  posts.push_back(post(24, "ただいま"));
  EXPECT_EQ(place(), before) << "on an older page";
}

TEST_F(Boards, TurnTheirPages) {
  const auto pages = [&](int posts) {
    board->SetChatNum(posts);
    return board->MaxChatPage();
  };
  EXPECT_EQ(pages(0), 1);
  EXPECT_EQ(pages(20), 1);
  EXPECT_EQ(pages(21), 2);
  // 900 posts would fill 45 pages; the limit holds.
  EXPECT_EQ(pages(900), 5);
  client().tap("ui_guild_bbs(Clone)/anchor_btn_bottom/btn_arrow_01_r");
  client().tap("ui_guild_bbs(Clone)/anchor_btn_bottom/btn_arrow_01_r");
  EXPECT_EQ(board->GetCurrentPage(), 3);
  EXPECT_EQ(board->pages, 2);
  // Page 3 has gone, so the board falls back to page 2, the last one, where the right arrow is
  // hidden.
  board->SetChatNum(21);  // others were taken back
  EXPECT_EQ(board->GetCurrentPage(), 2);
  EXPECT_FALSE(client().reaches("ui_guild_bbs(Clone)/anchor_btn_bottom/btn_arrow_01_r"));
}

TEST_F(Boards, SendWhatThePlayerWrites) {
  const std::string send = "ui_guild_bbs(Clone)/…/btn00_mini_00";
  EXPECT_FALSE(client().find(send)->get<UICommonButton>()->isEnabled());
  client().tap("ui_guild_bbs(Clone)/…/input_00");
  client().type("hi, [all]");
  // The counter shows the field's own length, 9 units, not that of the text as it will be sent.
  EXPECT_EQ(client().find("ui_guild_bbs(Clone)/…/label_num_01")->get<Label>()->text(), "9");
  client().tap(send);
  // The comma has become a space and the brackets their wide forms, so no markup can be sent.
  EXPECT_THAT(board->said, ElementsAre("hi  ［all］"));
  EXPECT_FALSE(client().find(send)->get<UICommonButton>()->isEnabled());

  const auto field = client().find("ui_guild_bbs(Clone)/…/input_00")->get<TextInput>();
  // Signs that can't be sent, blanks, and both together: nothing is left of them to send, so the
  // button stays disabled and the tap leaves the field as it was.
  for (const char* nothing : {"☀😀", " 　", "☀　"}) {
    field->setText("");
    client().tap("ui_guild_bbs(Clone)/…/input_00");
    client().type(nothing);
    client().tap(send);
    EXPECT_EQ(board->said.size(), 1u);
    EXPECT_EQ(field->text(), nothing);
  }
}
