/*
 * Tests what a player does ahead of a guild battle: registering an avatar and a card, looking at
 * the paired guilds, and finding the card packs opened after the first battle. Each test works the
 * screens by taps and then compares the view, the store and the requests that were sent. Server
 * data is changed behind the client's back where a test has to show that a screen fetches it anew.
 * A refused request is set up just before the tap or the visit that sends it.
 */
#include <gmock/gmock.h>

#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "engine/content/Resources.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/guild/GuildTaps_test.h"
#include "game/tutorial/TutorialProgress.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Account.h"
#include "protocol/GuildBattle.h"
#include "server/account/PlayRecord.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/rows/M_SpCard.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UIViewHolder.h"

namespace {

using guildTaps::answer;
using guildTaps::answerAll;
using guildTaps::tap;
using testing::ElementsAre;
using testing::HasSubstr;

// A reference into the store, so each call sees what the last answer has written.
gdGuildPartyGvG& registered() { return gdUserData::Guild().PartyGvG; }

// The side is "r" or "l" and completes the button's name. The frames let the carousel come to
// rest, so that the avatar now in the middle is the one reported to the view.
void turnCarousel(Playing& game, const std::string& side) {
  tap(game, "avatar_left/…/btn_arrow_" + side);
  game.frames(30);
}

TEST(GuildAvatarSelect, RegistersTheOneInTheMiddleAndOpensOnItWhereverThatStands) {
  Playing game(
      [](server::Call& call) {
        Veteran(call);
        // The second avatar gets the number 3, so its number no longer follows from its position
        // in the list. The screen has to go by the number: avatar 3 is expected at index 2,
        // although it stands at index 1 of u_avatar.
        call.player.u_avatar[1].avatar_no = 3;
      },
      View::UIGuildAvatarSelectView);
  tap(game, "btn00_mini_00");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_TRUE(game.asked(endpoints::GuildAvatar).empty()) << "nothing has changed";

  game.open(View::UIGuildAvatarSelectView);
  turnCarousel(game, "r");
  // The first attempt is refused and the screen stays. The second tap sends the choice again
  // without another turn, since the change still counts as unsaved.
  game.failNext(endpoints::GuildAvatar, {.status = eStatusCodeTable::SC_LimitedGuildOperation});
  tap(game, "btn00_mini_00");
  answerAll(game);
  EXPECT_EQ(game.view(), View::UIGuildAvatarSelectView);
  tap(game, "btn00_mini_00");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_EQ(registered().avatar_no, 3);
  game.checkStore();

  game.open(View::UIGuildAvatarSelectView);
  game.look("guild_battle/avatar");
  EXPECT_TRUE(guildTaps::isShown(game, "ui_avatar_top(Clone)/bg"));
  EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotNo(), 3);
  EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotIndexNo(), 2);
  // Nothing lies to the right of avatar 3, so its arrow cannot be reached.
  EXPECT_FALSE(game.reaches("avatar_left/…/btn_arrow_r"));
}

TEST(GuildAvatarSelect, AsksBeforeAChoiceIsLeftBehindButForTheStatusScreen) {
  Playing game(Veteran, View::UIGuildAvatarSelectView);
  turnCarousel(game, "r");
  game.back();
  // With No the player stays, and the avatar turned to is kept.
  answer(game, Dialog::GUILD_INPUT_DATA_SAVE_CONFIRM, Playing::No);
  EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotNo(), 2);

  tap(game, "btn_detail");
  EXPECT_EQ(game.view(), View::UIAvatarStatusView);
  // The status screen is entered without a question, but the choice does not survive it: on the
  // way back the view starts again from the registered avatar, number 1.
  game.back();
  EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotNo(), 1);

  turnCarousel(game, "r");
  // Right and then left ends on the registered avatar, yet the question still comes, because the
  // view remembers that the carousel was turned and does not compare the ends.
  turnCarousel(game, "l");
  tap(game, "anchor/btn_menu");
  tap(game, "btn_icon_guid");
  answer(game, Dialog::GUILD_INPUT_DATA_SAVE_CONFIRM);
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_TRUE(game.asked(endpoints::GuildAvatar).empty());
}

// Covers no card, a new card, the same card again and taking it off. Only the second and the last
// may reach the server.
TEST(GuildCardSelect, SavesACardOrNoneAndOnlyAfterAChange) {
  Playing game(Newcomer, View::UIGuildSpecialCardSelectView);
  // The newcomer carries no card, so taking it off changes nothing and the back key asks no
  // question.
  tap(game, "remove");
  game.back();
  EXPECT_EQ(game.view(), View::UIGuildHomeView) << "there was none to take off";

  game.open(View::UIGuildSpecialCardSelectView);
  // The card is chosen by way of its detail dialog, which a long tap opens.
  game.longTap("cards_001");
  tap(game, "btn_dialog_r_guild");
  const std::string left = game.text("subwin/label_03");
  game.look("guild_battle/card");
  game.back();
  // After No the chosen card is still there, so the next tap can save it.
  answer(game, Dialog::GUILD_INPUT_DATA_SAVE_CONFIRM, Playing::No);
  tap(game, "btn00_s_01");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_NE(registered().spcard_id, 0);
  game.checkStore();

  game.open(View::UIGuildSpecialCardSelectView);
  EXPECT_EQ(game.text("subwin/label_03"), left);
  tap(game, "btn00_s_01");
  // Still the one request from before: the view opened on the saved card, and deciding on it again
  // sends nothing.
  EXPECT_EQ(game.asked(endpoints::GuildSpcard).size(), 1u);

  game.open(View::UIGuildSpecialCardSelectView);
  tap(game, "remove");
  tap(game, "btn00_s_01");
  EXPECT_EQ(registered().spcard_id, 0);
  game.checkStore();
}

TEST(GuildCardSelect, StaysWhereItIsWhicheverCardIsTapped) {
  Playing game(
      [](server::Call& call) {
        Newcomer(call);
        call.player.u_spcard.clear();
        // The player gets a card for each row of the table, which makes the list long enough to
        // scroll.
        for (const auto& row : call.tables.SpCard) call.player.u_spcard.push_back({row.spcard_id, 5});
      },
      View::UIGuildSpecialCardSelectView);
  tap(game, "cards_012");
  const auto list = game.find("cards_012")->getInParents<UIListBase>();
  list->SetScrollPosition(40);
  game.frames(10);
  // Read back after some frames rather than taken as 40, since the list settles its position
  // itself.
  const float scrolled = list->ScrollPosition();
  // In a list that stands at its top the comparisons below would prove nothing.
  ASSERT_GT(scrolled, 0);
  // The first card is the one already chosen and the second is another, so both a repeated choice
  // and a new one must leave the list where it is.
  for (const char* card : {"cards_012", "cards_011"}) {
    tap(game, card);
    EXPECT_EQ(list->ScrollPosition(), scrolled) << card;
  }
}

TEST(GuildMatching, ShowsBothGuildsAndTheTimeThatThePairingHasSet) {
  Playing game(Veteran, View::UIGuildMatchingView);
  EXPECT_EQ(game.view(), View::UIGuildHomeView) << "there is no opponent yet";

  game.frames(60);
  // The start time as the client knows it before the pairing, kept to show that the matching
  // screen fetches a newer one.
  const DateTime polled = gdUserData::Home().NextGvGDate;
  // Changed on the server alone. The client's copy of the guild stays old until the matching view
  // asks for it while loading, so 77 on the screen proves that request.
  game.server().change(game.playerId(), [](server::Call& call) { server::ownGuild(call).win_cnt = 77; });
  tap(game, "btn04_m");
  ASSERT_EQ(game.view(), View::UIGuildMatchingView);
  game.look("guild_battle/matching");
  // Copied, as the store is changed further down and the names are still compared with this
  // opponent.
  const gdGuild opponent = gdUserData::Guild().BtlStart.MatchGuild;
  const DateTime start = gdUserData::Home().NextGvGDate;
  EXPECT_NE(start, polled);
  EXPECT_EQ(game.text("guild_time/label_num_00") + game.text("guild_time/label_num_01"), start.text("HHmm"));
  EXPECT_EQ(game.text("guild/label_guildname"), gdUserData::Guild().Name());
  EXPECT_EQ(game.text("guild/label_win_num"), "77") << "the guild is shown as it is now";
  EXPECT_EQ(game.text("guild_enemy/label_guildname"), opponent.name);
  EXPECT_EQ(game.text("guild_enemy/subwin/label_g_num_00"), std::to_string(opponent.guild_btl_power));

  tap(game, "g_btn00_s_02");
  EXPECT_EQ(game.text("label_guildname"), opponent.name);
  game.back();
  tap(game, "g_btn00_s_03");
  EXPECT_THAT(game.text("ui_guild_member(Clone)"),
              HasSubstr(gdUserData::Guild().BtlStart.MatchPlayers.begin()->player_name));

  // Set in the store while the member list is open. Going back builds the matching screen from the
  // store without asking the server again, so the flag is still set when the buttons are enabled
  // or disabled.
  gdUserData::Guild().BtlStart.cpu_flag = true;
  game.back();
  tap(game, "g_btn00_s_02");
  tap(game, "g_btn00_s_03");
  EXPECT_EQ(game.view(), View::UIGuildMatchingView) << "the computer's guild has no screens";
  // The own guild's button works on, as only the opponent's two are switched off.
  tap(game, "g_btn00_s_01");
  EXPECT_EQ(game.text("label_guildname"), gdUserData::Guild().Name());
}

// The corps has no leader's picture to show, so its side keeps the empty face, while the
// opponent's side gets a real one. The textures are compared as objects and not by their pixels.
TEST(GuildMatching, ShowsNobodysFaceForTheCorps) {
  Playing game(guildTaps::CorpsMember, View::UIGuildHomeView);
  tap(game, "btn04_m");
  ASSERT_EQ(game.view(), View::UIGuildMatchingView);
  game.look("guild_battle/matching_corps");
  const auto nobody = Resources::get().texture("icon_avatar_none");
  const auto face = [&](const char* path) { return game.find(path)->get<Picture>()->texture(); };
  EXPECT_EQ(face("guild/icon/ic"), nobody);
  EXPECT_NE(face("guild_enemy/icon/ic"), nobody);
}

TEST(CardPacks, AreAnnouncedAtHomeAfterTheFirstGuildBattle) {
  Playing game([](server::Call& call) {
    Veteran(call);
    const auto* lesson = tutorial::GetAlreadyTutorial(Table::eIdTutorial::eT_SBCardChange);
    call.player.tutorial_scene &= ~(std::uint64_t{1} << (lesson->already + 32));
  });
  // Goes through the shop so that the home screen is entered anew, as that is when it looks for
  // something to announce. The frames give the notice time to appear.
  const auto comeHome = [&] {
    game.open(View::UIShopTop);
    game.open(View::UIHomeView);
    game.frames(60);
  };
  // Opens the shop to read the button, so whoever calls it is no longer at home afterwards.
  const auto hasClosed = [&] {
    game.open(View::UIShopTop);
    return game.text("shop_button04").find("準備中") != std::string::npos;
  };
  EXPECT_TRUE(hasClosed());
  game.look("shop/closed");
  comeHome();
  EXPECT_TRUE(gsTutorial::IsLock(TLF_ChangeCard));
  // Counts a guild battle on the server only; the client has to learn of it by asking for the play
  // record at home.
  game.server().change(game.playerId(),
                       [](server::Call& call) { server::count(call, &server::Play::gvg_btl_play); });
  // The refused request must leave the packs locked and the home screen usable. The next visit
  // asks again and then brings the notice.
  game.failNext(endpoints::PlayerPlay, {.status = eStatusCodeTable::SC_LimitedGuildOperation});
  comeHome();
  answerAll(game);
  EXPECT_TRUE(gsTutorial::IsLock(TLF_ChangeCard));
  game.back();
  EXPECT_NE(game.dialog(), "") << "the back key works, as the welcome has come to its end";
  answer(game, Dialog::OPTION_BACK_TO_TITLE, Playing::No);

  comeHome();
  answer(game, {Dialog::UNLOCK_NOTICE, {"\n" + gdTable::GetString(Text::UNLOCK_TITLE_CHANGECARD) + "\n"}});
  EXPECT_FALSE(gsTutorial::IsLock(TLF_ChangeCard) || hasClosed());

  // Once the packs are open, another visit must neither show the notice nor ask for the record, so
  // the number of requests stays as it is here.
  const std::size_t asked = game.asked(endpoints::PlayerPlay).size();
  comeHome();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.asked(endpoints::PlayerPlay).size(), asked);
}

}  // namespace
