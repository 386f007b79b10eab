/*
 * Plays the ways in which a guild gains members: the player's card and its buttons, the search,
 * and the lists of invitations and requests. Each test prepares a guild on the server, opens a
 * screen and taps through it, then compares the labels, the dialogs and the stored data. The
 * veteran leads a guild and so has all the buttons; the newcomer has none. A button's action
 * starts once the card has closed, so the dialogs answered here stand over the screen below.
 */
#include <gmock/gmock.h>

#include "engine/ui/Sprite.h"
#include "game/guild/GuildTaps_test.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "server/guild/Townspeople.h"

namespace {

using namespace guildTaps;
using testing::HasSubstr;

const std::string playerCard = "ui_guild_player_data(Clone)";

// A hidden button reads as empty, so "|さそう" means that only the second one is there.
std::string cardButtons(Playing& game) {
  return game.text("btn_three/btn_00") + "|" + game.text("btn_three/btn_01");
}
// Opens a card without a row to tap, which allows made-up players. With no guild given, the button
// to its detail is missing.
void openCard(Playing& game, const gdGuildPlayer& player, const gdGuild* itsGuild = nullptr) {
  UIGuildViewBase::OpenPlayerDetailDialog(itsGuild, player);
  game.settle();
}

TEST(PlayerCard, OffersWhatThePlayerMayDoWithWhomItShows) {
  std::uint64_t other = 0;
  Playing game(
      VeteranWith([&](server::Call& call, server::Guild&) { other = server::townGuildIds(call, 5).at(0); }),
      View::UIGuildMemberView);
  tap(game, rowOf(0));
  game.look("guild_community/card_own");
  EXPECT_EQ(cardButtons(game), "アバター|カード");
  EXPECT_TRUE(isShown(game, "status_00") && isShown(game, "top/guildpost_leader"));
  game.back();
  EXPECT_FALSE(game.find(playerCard));

  tap(game, rowOf(1));
  game.look("guild_community/card_member");
  // Another member's card has neither button.
  EXPECT_EQ(cardButtons(game), "|");
  EXPECT_TRUE(isShown(game, "status_00") && isShown(game, "top/guildpost_sub"));
  tap(game, playerCard + "/…/btn_close");

  // The members of another guild are reached from home, and the card then knows their guild and
  // offers its detail.
  game.open(View::UIGuildHomeView);
  ShownGuild::OpenMembers(other);
  game.settle();
  tap(game, rowOf(0));
  game.look("guild_community/card_other_guild");
  EXPECT_EQ(cardButtons(game), "ギルド情報|さそう");
  EXPECT_TRUE(isShown(game, "status_01") && !isShown(game, "status_00"));
  game.back();

  // With another leader the player no longer manages the guild, and the same row offers the detail
  // but no invitation.
  store().Appoint(store().Players[2].player_id, EGuildLeaderRoleType::eLeader);
  tap(game, rowOf(0));
  game.look("guild_community/card_for_a_member");
  EXPECT_EQ(cardButtons(game), "ギルド情報|");
  tap(game, "btn_three/btn_00");
  EXPECT_EQ(game.text("guild_name_data/label_guildname"), store().GetCachedGuildDetail(other)->Guild.name);
}

TEST(PlayerCard, CapsItsNumbersAndLeavesOutWhatIsNotKnown) {
  Playing game(Newcomer, View::UIGuildHomeView);
  // A copy of the player's own record, which is why the card has the full status and the button
  // for choosing an avatar.
  gdGuildPlayer player = store().Players[0];
  player.player_name = player.name = "あいうえおかきくけこさし";
  player.player_rank = 1000;
  // Each number but the last is just above its cap, and mop is exactly at it. Of the skills, the
  // first is not an active one and the third is not in the table, so only the second is shown.
  player.avatar_info = {.equip_id1 = 60000,
                        .lv = 1000,
                        .btl_power = 100'000,
                        .hp = 1'000'000,
                        .mop = 999'999,
                        .skillblock = {{121, "つねに効く"}, {101, "なみきり", "よみ"}, {60000, "しらない"}}};
  openCard(game, player);
  game.look("guild_community/card_longest");
  EXPECT_EQ(game.text("top/label_rank"), "999");
  EXPECT_EQ(game.text("status_00"), "レベル 999 戦闘力 99999 HP 999999 オーラ 999999");
  EXPECT_EQ(game.text("skill"), "スキル よみ なみきり");
  // Equipment 60000 is not in the table, so there is no attribute to show.
  EXPECT_EQ(game.find(playerCard + "/icon_type")->get<Sprite>()->spriteName(), "");
  EXPECT_FALSE(isShown(game, "card_00"));

  // The button is there without a guild too, but leads to an explanation instead of the selection.
  tap(game, "btn_three/btn_00");
  answer(game, Dialog::GUILD_AVATAR_CAN_NOT_SELECT);
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
}

TEST(PlayerCard, LeadsToTheAvatarAsFarAsItsOwnerAllows) {
  Playing game(Veteran, View::UIGuildPlayerRequestListView);
  // Copies, so that the range can be changed for each visit without touching the stored players.
  const gdGuildPlayer member = store().Players[1], outsider = store().Request[0];
  // Gives back all the text of the avatar's window, so that two visits can be compared as a whole.
  const auto statusOf = [&](gdGuildPlayer whom, std::uint8_t open_range) {
    whom.open_range = open_range;
    openCard(game, whom);
    tap(game, "btn_three/btn_02");
    EXPECT_EQ(game.view(), View::UIAvatarStatusView);
    // Only the outsider can be invited or taken in from there, never a member.
    EXPECT_EQ(isShown(game, "btn_solicitation"), whom.player_id == outsider.player_id);
    const std::string shown = game.text("main_window");
    game.back();
    return shown;
  };
  using Range = EAvatarOpenRange;
  const std::string open = statusOf(member, Range::ePublic);
  EXPECT_THAT(open, HasSubstr(member.player_name));
  // For a fellow member, "members only" shows the same as "public".
  EXPECT_EQ(statusOf(member, Range::eGuildMemberOnly), open);
  EXPECT_NE(statusOf(member, Range::ePrivate), open);
  EXPECT_NE(statusOf(outsider, Range::eGuildMemberOnly), statusOf(outsider, Range::ePublic));
  // Five visits to two players cost two requests, as the detail is kept after the first.
  EXPECT_EQ(game.asked(endpoints::GuildAvatarDetail).size(), 2u);
}

TEST(PlayerSearch, SendsAndKeepsItsConditions) {
  Playing game(Veteran, View::UIGuildPlayerSearchView);
  game.look("guild_community/search");
  choose(game, "style_00", 2);
  choose(game, "style_02", 1);
  write(game, "input_00", "[だれ]");
  tap(game, "btn00_m");
  answer(game, Dialog::GUILD_SEARCH_RESULT_NOTHING);
  // Square brackets go out in their full-width form, and the id left blank is sent as 0.
  EXPECT_THAT(
      game.asked(endpoints::GuildSearchPlayer).at(0),
      HasSubstr(R"("public_id":0,"player_name":"［だれ］","guild_join":0,"time_grp":0,"player_rank_grp":1)"));

  // This is 2 to the power of 64, one more than 64 bits can hold. It is refused before anything is
  // sent, so the count of requests stays at 1.
  write(game, "input_01", "18446744073709551616");
  tap(game, "btn00_m");
  answer(game, Dialog::GUILD_ERROR_INVALID_INPUT);
  EXPECT_EQ(game.asked(endpoints::GuildSearchPlayer).size(), 1u);

  tap(game, "btn00_s_01");
  fromMenu(game, 11);
  tap(game, "btn00_m");
  EXPECT_EQ(game.text("subwin_player/label_02"), gdTable::GetString(Text::GUILD_NotAffiliation));
  tap(game, "btn00_s_02");
  tap(game, "btn00_y_m");
  game.back();
  EXPECT_EQ(game.text("subwin_player/label_02"), gdTable::GetString(Text::GUILD_NotAffiliation));
  tap(game, "btn00_s_02");
  tap(game, "btn00_m");
  game.look("guild_community/found");
  tap(game, "btn_arrow_r_01");
  // One tap on this arrow goes ten pages on. With twenty to a page, page 11 begins at index 200.
  EXPECT_EQ(game.text("page/label_num_01"), "11");
  EXPECT_EQ(nameIn(game, 0), store().GetSearchPlayer(store().SearchPlayerIds.at(200))->player_name);
}

TEST(PlayerSearch, FindsByIdAndInvitesFromTheCardOrTheAvatar) {
  std::uint64_t id = 0, public_id = 0;
  Playing game(VeteranWith([&](server::Call& call, server::Guild&) {
                 id = server::freeTownspeople(call).at(0);
                 public_id = server::playerOf(call, id).public_id;
               }),
               View::UIGuildPlayerSearchView);
  write(game, "input_01", std::to_string(public_id));
  tap(game, "btn00_m");
  ASSERT_THAT(store().SearchPlayerIds, testing::ElementsAre(id));
  tap(game, rowOf(0));
  game.look("guild_community/card_found");
  // A player without a guild: nothing on the left, the invitation on the right.
  EXPECT_EQ(cardButtons(game), "|さそう");

  game.failNext(endpoints::GuildInvite, {.status = 475});
  tap(game, "btn_three/btn_01");
  answer(game, Dialog::GUILD_PLAYER_INVITE_CONFIRM);
  // Whatever dialogs follow the failure, none may say that the invitation was sent.
  while (!game.dialog().empty()) {
    EXPECT_THAT(game.dialog(), testing::Not(HasSubstr("招待を送りました")));
    game.frames(7), game.answer();
  }
  // The card was closed before the question came, and a failure doesn't bring it back.
  EXPECT_FALSE(game.find(playerCard));

  tap(game, rowOf(0));
  tap(game, "btn_three/btn_02");
  // The same invitation again, from the avatar's screen, and this time it succeeds.
  tap(game, "btn_solicitation");
  answer(game, Dialog::GUILD_PLAYER_INVITE_CONFIRM);
  answer(game, Dialog::GUILD_PLAYER_INVITE);
  game.open(View::UIGuildPlayerInviteListView);
  EXPECT_TRUE(store().ExistsInvitationByPlayer(id));
}

TEST(Candidates, InvitationsAreTakenBackOnTheCardOrAtTheAvatar) {
  Playing game(Veteran, View::UIGuildPlayerInviteListView);
  game.look("guild_community/invited");
  // Read before anything is cancelled, as the rows move up afterwards.
  const std::string first = nameIn(game, 0), second = nameIn(game, 1);
  tap(game, "btn01_b_00");
  EXPECT_THAT(game.text(rowOf(0)), HasSubstr("招待した日 2026 / / 01 01"));
  tap(game, rowOf(0));
  game.look("guild_community/card_invited");
  tap(game, "btn_three/btn_00");
  // Answering no must send nothing; the entry is still there for the second try.
  answer(game, {Dialog::GUILD_PLAYER_INVITE_CANCEL_CONFIRM, {first}}, Playing::No);
  EXPECT_TRUE(game.asked(endpoints::GuildInviteCancel).empty());

  tap(game, rowOf(0));
  tap(game, "btn_three/btn_00");
  answer(game, Dialog::GUILD_PLAYER_INVITE_CANCEL_CONFIRM);
  answer(game, Dialog::GUILD_PLAYER_INVITE_CANCEL);
  // The list was presented again after the success, without leaving the screen.
  EXPECT_EQ(nameIn(game, 0), second);

  tap(game, rowOf(0));
  tap(game, "btn_three/btn_02");
  game.look("guild_community/avatar_invited");
  tap(game, "btn_solicitation");
  answer(game, {Dialog::GUILD_PLAYER_INVITE_CANCEL_CONFIRM, {second}});
  answer(game, Dialog::GUILD_PLAYER_INVITE_CANCEL);
  game.back();
  EXPECT_EQ(game.text("guild_01"), "6 件");
}

TEST(Candidates, ARequestThatWasTakenBackLeavesTheList) {
  Playing game(Veteran, View::UIGuildPlayerRequestListView);
  const std::uint64_t gone = store().Request[0].player_id;
  const std::string second = nameIn(game, 1);
  // Taken back on the server only. The screen still shows the request, so the player approves
  // something that no longer exists.
  game.server().change(game.playerId(),
                       [&](server::Call& call) { server::remove(server::ownGuild(call).requests, gone); });
  tap(game, rowOf(0));
  tap(game, "btn_three/btn_01");
  answerAll(game);
  // Even so, the stale entry has to leave the list.
  EXPECT_EQ(nameIn(game, 0), second);
}

TEST(Candidates, TheLastAnswerToARequestLeadsHome) {
  Playing game(VeteranWith([](server::Call&, server::Guild& guild) { guild.requests.resize(2); }),
               View::UIGuildPlayerRequestListView);
  tap(game, "btn01_b_00");
  game.look("guild_community/requests");
  EXPECT_THAT(game.text(rowOf(0)), HasSubstr("ねがいがとどいた日 2025 / / 12 31"));
  // Copied first, because each answer shortens the stored list.
  const gdGuildPlayer denied = store().Request[0], accepted = store().Request[1];
  tap(game, rowOf(0));
  game.look("guild_community/card_request");
  tap(game, "btn_three/btn_00");
  answer(game, {Dialog::GUILD_PLAYER_REQUEST_DENIAL_CONFIRM, {denied.player_name}});
  answer(game, Dialog::GUILD_PLAYER_REQUEST_DENIAL);
  tap(game, rowOf(0));
  tap(game, "btn_three/btn_01");
  answer(game, Dialog::GUILD_PLAYER_REQUEST_APPROVAL_CONFIRM);
  // The new member is counted while the message of success is still open: the stored guild changes
  // with the server's answer, not with the tap on the dialog.
  EXPECT_EQ(store().Guild.player_num, 13u);
  answer(game, {Dialog::GUILD_PLAYER_REQUEST_APPROVAL, {accepted.player_name}});
  // No request is left, so the list reports that it is empty and gives way to the home screen.
  answer(game, Dialog::GUILD_PLAYER_REQUEST_LIST_NOTHING);
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_TRUE(store().IsGuildMember(accepted.player_id) && !store().IsGuildMember(denied.player_id));
}

}  // namespace
