/*
 * Plays the guild screens as a player would, by taps, typing and going back, and compares what is
 * shown with the guild data that the game holds in store() and with the requests it has sent. A
 * change made through game.server().change reaches the server alone, which is how some tests bring
 * the two sides out of step. Dialogs must be answered in the order in which they come up, as a
 * screen goes on after its answer. Several tests also count requests, because a repeated or
 * needless one would go unseen on the screen.
 */
#include <gmock/gmock.h>

#include "data/gdHome.h"
#include "engine/puppet/Puppet.h"
#include "engine/ui/Sprite.h"
#include "game/guild/GuildFacts.h"
#include "game/guild/GuildTaps_test.h"
#include "game/guild/detail/ShownGuild.h"
#include "net/bsNetClient.h"
#include "protocol/Guild.h"
#include "protocol/GuildRoster.h"
#include "server/guild/Townspeople.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UINoticeButton.h"

namespace {

using namespace guildTaps;
using server::Call;
using testing::HasSubstr;
using testing::Not;

// ---- the home

TEST(GuildHome, ShowsThePlayerAndTheSixWhoWereHereLast) {
  Playing game(Veteran, View::UIGuildHomeView);
  game.look("guild/home");
  EXPECT_EQ(game.text("avatar_00"), "ナギ");
  // The player is the first of Players and has the slot avatar_00, so the others are sorted
  // without them. Slot 1 then shows others[0], the latest to log in, and slot 6 shows others[5].
  std::vector<gdGuildPlayer> others(store().Players.begin() + 1, store().Players.end());
  // Stable, so that members with the same login time keep the order they have in the store.
  std::ranges::stable_sort(others, std::greater(), &gdGuildPlayer::last_login_date);
  for (int place = 1; place < 7; ++place) {
    const std::string slot = formatText("avatar_{0:D2}", place);
    EXPECT_EQ(game.text(slot), others[place - 1].player_name);
    EXPECT_TRUE(game.find(slot + "/characters")->get<Puppet>()->playing());
  }
  EXPECT_EQ(game.text("comment_btn/subwin/label_g_00"), "きょうも、よろしくおねがいしま");

  tap(game, "btn00_m");
  game.look("guild/menu_manager");
  tap(game, "btn01_b_05");
  game.look("guild/wish");
  tap(game, "grid_btn/btn01_b_02");
  fromMenu(game, 5);
  EXPECT_EQ(game.text("Label_01"), "いまの希望：後衛");
  tap(game, "grid_btn/btn01_b_02");
  // The same wish was tapped twice, but the second tap changed nothing and therefore sent nothing.
  EXPECT_EQ(game.asked(endpoints::GuildHopePosition).size(), 1u);
}

TEST(GuildHome, HasLessForTheCorpsAndLeastWithoutAGuild) {
  Playing game(Newcomer, View::UIGuildHomeView);
  game.look("guild/home_alone");
  EXPECT_EQ(game.text("guildname"), "ギルドに入っていない");
  for (const char* path : {"avatar_01", "comment_btn", "btn02_m", "btn03_m"})
    EXPECT_FALSE(isShown(game, path));
  tap(game, "btn00_m");
  game.look("guild/menu_alone");
  EXPECT_EQ(game.text("guild/grid_btn"), "ギルドバトル");
  tap(game, "btn01_b_01");
  answer(game, Dialog::GUILD_AVATAR_CAN_NOT_SELECT);

  // The screen is left before the player changes, so that the home is opened anew with the corps'
  // data.
  game.leave();
  game.change(CorpsMember);
  game.open(View::UIGuildHomeView);
  game.look("guild/home_corps");
  EXPECT_EQ(game.text("class/label_g_num_01"), "0");
  EXPECT_TRUE(isShown(game, "comment_btn") && isShown(game, "leader_ic_empty"));
  // This button is missing for the corps as well as for somebody without a guild, while the
  // comment is there for the corps.
  EXPECT_FALSE(isShown(game, "btn03_m"));
  tap(game, "btn00_m");
  game.look("guild/menu_corps");
  EXPECT_EQ(game.text("guild/grid_btn"), "メンバー ギルドバトル");
  tap(game, "btn01_b_07");
  EXPECT_EQ(game.view(), View::UIGuildEntryView);
  game.look("guild/entry");
  EXPECT_FALSE(isShown(game, "subwin_02"));
}

TEST(GuildHome, LoadsAnewWhenABattleShowsThatTheGuildIsNoMoreThePlayers) {
  Playing game(Veteran, View::UIGuildHomeView);
  // Moves the player on the server, taps the battle button and gives back what the dialog said.
  // The text has to be read before the answer, which closes the dialog.
  const auto startAfterMove = [&](auto guildOf) {
    game.server().change(game.playerId(), [&](Call& call) {  // the game isn't told
      // guildOf is given the call because the guild has to come from the server's data; a null
      // guild takes the player out of any.
      server::moveMember(call, call.player.player_id, guildOf(call));
    });
    tap(game, "btn04_m");
    const std::string said = game.dialog();
    game.answer();
    // The view is the guild home before and after, so its number alone wouldn't show that it has
    // loaded again. The wait is also for the guild's name to be there.
    game.until([&] { return game.view() == View::UIGuildHomeView && game.find("guildname"); });
    return said;
  };
  EXPECT_THAT(startAfterMove([](Call& call) { return server::allGuilds(call, 1).at(0); }),
              HasSubstr("ギルドがかわったようです。"));
  EXPECT_EQ(game.text("guildname"), store().Name());
  EXPECT_THAT(startAfterMove([](Call&) -> server::Guild* { return nullptr; }),
              HasSubstr("ギルドに入っていません。"));
  EXPECT_EQ(game.text("guildname"), "ギルドに入っていない");
}

TEST(GuildHome, ShowsEachNoticeOnceThoughAnotherScreenHasFetchedIt) {
  Playing game(VeteranWith([](Call& call, server::Guild&) {
                 const std::uint64_t id = call.player.player_id;
                 server::notify(call, id, EGuildPlayerNotice::eInvite, "あさやけ");
                 server::notify(call, id, EGuildPlayerNotice::eExpulsion, "ゆうやけ");
                 auto& mail = call.store.get<server::GuildMail>(id);
                 mail.add(mail.of_guild, EGuildGuildNotice::eJoinRequest, "ソラ");
               }),
               View::UIGuildSearchView);
  tap(game, "btn00_s_01");
  // The expulsion comes up before the invitation although it was added after it, and the guild's
  // own mail comes last.
  answer(game, {Dialog::GUILD_NOTICE_EXPULSION, {"ゆうやけ"}});
  answer(game, {Dialog::GUILD_NOTICE_INVITE, {"あさやけ"}});
  answer(game, {Dialog::GUILD_NOTICE_JOIN, {"ソラ"}});
  // Leaving the home and coming back must not bring the three notices up again.
  tap(game, "btn02_m");
  game.back();
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_EQ(game.dialog(), "");
}

TEST(GuildHome, IsMarkedUntilItHasShownItsNotices) {
  Playing game(VeteranWith([](Call& call, server::Guild&) {
                 server::notify(call, call.player.player_id, EGuildPlayerNotice::eInvite, "あさやけ");
               }),
               View::UIHomeView);
  // Opens the home screen anew before each look, so that the mark is read from a fresh screen and
  // not from an earlier state.
  const auto isMarked = [&] {
    game.open(View::UIHomeView);
    return game.find("btn_guild")->get<UINoticeButton>()->NoticeExclamationMark();
  };
  game.until([] { return gdUserData::Home().GVGNoticeCount == 1; });
  EXPECT_TRUE(isMarked());
  game.open(View::UIPlayerStatusView);  // asks for it, too, and shows no notice
  EXPECT_TRUE(isMarked());
  // The status screen has fetched the notice without showing it, so the mark must outlast even a
  // restart.
  game.restartLoggedIn();
  EXPECT_TRUE(isMarked());
  game.open(View::UIGuildHomeView);
  answer(game, Dialog::GUILD_NOTICE_INVITE);
  EXPECT_FALSE(isMarked());
  // Once the notice was answered the mark is gone for the server too, or the restart would bring
  // it back.
  game.restartLoggedIn();
  EXPECT_FALSE(isMarked());
}

TEST(GuildHome, ShowsTheNoticesOfALostReplyOnce) {
  Playing game(VeteranWith([](Call& call, server::Guild&) {
    server::notify(call, call.player.player_id, EGuildPlayerNotice::eInvite, "あさやけ");
    auto& mail = call.store.get<server::GuildMail>(call.player.player_id);
    mail.add(mail.of_guild, EGuildGuildNotice::eJoinRequest, "ソラ");
  }));
  // A short timeout, so that the held reply is given up after two seconds.
  bsNetClient::WWW_TIMEOUT_SEC = 2;
  Token lost = game.hold(endpoints::GuildHome);
  // The reply is held back, so waiting for the game to come to rest would wait for something that
  // can't arrive yet.
  game.settles = false;
  game.open(View::UIGuildHomeView);
  game.until([&] { return game.dialog().find("返事がとどきません") != std::string::npos; });
  // From here the first reply is lost for good. The answer below makes the game ask again, and the
  // notices have to be in that second reply.
  lost.drop();
  game.settles = true;
  game.frames(7);
  game.answer();
  answer(game, {Dialog::GUILD_NOTICE_INVITE, {"あさやけ"}});
  answer(game, {Dialog::GUILD_NOTICE_JOIN, {"ソラ"}});

  fromMenu(game, 10);  // the search form asks nothing
  tap(game, "btn00_s_01");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  // Both notices have been shown by now, so a second visit brings up nothing.
  EXPECT_EQ(game.dialog(), "");
}

TEST(GuildHome, PlaysClassNoticesOneAfterTheOther) {
  Playing game(VeteranWith([](Call& call, server::Guild& guild) {
    // The notices are added in the order in which the loop below expects their banners: even,
    // down, up.
    for (const auto kind :
         {EGuildPlayerNotice::eResidual, EGuildPlayerNotice::eDemotion, EGuildPlayerNotice::ePromotion})
      server::notify(call, call.player.player_id, kind, guild.name);
  }));
  game.open(View::UIGuildHomeView);
  // The class mark stays hidden while the notices play and comes back after the last one.
  EXPECT_FALSE(isShown(game, "class/class_ic"));
  // The pair's second part is the object that appears towards the end of the banner, which tells
  // an early moment from a late one.
  for (std::size_t left = 3; const auto& [banner, marker] :
                             {std::pair("even", "rank_draw"), {"down", "rank_down"}, {"up", "rank_up"}}) {
    // After 30 frames the words are there but the marker isn't yet, so the picture is taken in the
    // middle of the banner.
    game.frames(30);
    EXPECT_TRUE(isShown(game, "band/words"));
    EXPECT_FALSE(isShown(game, marker));
    if (left > 1)
      game.look(std::string("guild/class_") + banner);
    else
      game.save("build/tour/guild/class_up.png");  // a look would wait until its light has gone out
    game.until([&] { return isShown(game, marker); });
    // A notice leaves the store when its own marker appears, not all at once: 2 are left after the
    // first, then 1, then 0.
    EXPECT_EQ(store().Notice.size(), --left);
  }
  EXPECT_TRUE(isShown(game, "class/class_ic"));
  game.look("guild/class_marks");
}

TEST(GuildHome, MakesDoWithWhatTheTablesDontKnow) {
  Playing game(Veteran, View::UIGuildHomeView);
  // The member is changed in the game's own data, so the screens have to cope with it without the
  // server.
  gdGuildPlayer& member = *store().Players.find(store().Players[1].player_id);
  member.avatar_info = {.face = 200, .hair = 200, .hair_color = 99, .equip_id1 = 60000, .equip_id3 = 60000};
  // This login lies in the future by the game's clock. SinceLastLogin cuts the difference to zero,
  // which the member list shows as 0 minutes at the end of the test.
  member.last_login_date = DateTime::of(2030, 1, 1);
  const auto letter = game.find("class_ic/class")->get<Sprite>();
  // Class 7 is one above the highest that ShowClass knows, so the letter's sprite name becomes
  // empty.
  GuildFacts::ShowClass(letter, game.find("class_ic/waku")->get<Sprite>(), 7);
  EXPECT_EQ(letter->spriteName(), "");

  fromMenu(game, 8);
  game.frames(10);
  EXPECT_TRUE(game.find(rowOf(1) + "/icon/ic")->get<Picture>()->texture());
  tap(game, "btn01_b_00");
  EXPECT_THAT(game.text(rowOf(1)), HasSubstr("港に来たのは 0 分前"));
}

// ---- the lists

TEST(GuildLists, ReachTheLastCandidateAndActOnTheOneWhoWasTapped) {
  Playing game(Veteran, View::UIGuildSubLeaderDesignationView);
  // Copies, since the appointment and the expulsion below change the store that they come from.
  const gdGuildPlayer former = *store().GetSubLeader(), last = store().Players[11];
  game.look("guild/sub_leader");
  scrollToEnd(game);
  // Of 12 members neither the leader nor the present sub-leader is a candidate. That leaves 10
  // rows, and row 9 holds the last member, Players[11].
  EXPECT_EQ(nameIn(game, 9), last.player_name);
  tap(game, rowOf(9) + "/btn01_s");
  answer(game, {Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION_CONFIRM, {last.player_name}});
  answer(game, {Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION, {last.player_name}});
  EXPECT_EQ(store().GetSubLeader()->player_id, last.player_id);
  // The new sub-leader has left the candidates and the former one has joined them, so there are
  // still 10 rows and the last is now Players[10].
  EXPECT_EQ(nameIn(game, 9), store().Players[10].player_name);

  tap(game, "btn00_s_01");
  tap(game, "btn00_s_04");
  game.look("guild/expulsion");
  tap(game, rowOf(0) + "/btn01_s");
  // The row that was tapped is used for another member before the answer comes. The expulsion must
  // go by the member chosen at the tap, not by what the row holds now.
  game.find(rowOf(0))->getInParents<UIListBase>()->SetScrollPosition(2000);  // the row shows another now
  answer(game, {Dialog::GUILD_OPTION_MEMBER_EXPULSION_CONFIRM, {former.player_name}});
  answer(game, {Dialog::GUILD_OPTION_MEMBER_EXPULSION, {former.player_name}});
  EXPECT_FALSE(store().Players.contains(former.player_id));
  EXPECT_EQ(game.text("anchor_btn_00/guild"), "メンバー 11 / 13");
}

TEST(GuildLists, AreWhereTheyWereAfterALookAtSomebody) {
  Playing game(Veteran, View::UIGuildMemberView);
  tap(game, "btn01_b_00");
  scrollToEnd(game);
  // Taken after sorting and scrolling: the same text in the same row later on shows that both
  // outlast the visit to the other screen.
  const std::string last = game.text(rowOf(11));
  tap(game, rowOf(11));
  tap(game, "btn_three/btn_02");
  EXPECT_EQ(game.view(), View::UIAvatarStatusView);
  game.back();
  EXPECT_TRUE(game.reaches(rowOf(11)));
  EXPECT_EQ(game.text(rowOf(11)), last);
}

TEST(GuildLists, LoseAMemberWhoTurnsOutToHaveLeft) {
  Playing game(Veteran, View::UIGuildMemberExpulsionView);
  const gdGuildPlayer gone = store().Players[1];
  // The member leaves on the server alone, so the list still offers them and the expulsion is
  // bound to fail there.
  game.server().change(game.playerId(),
                       [&](Call& call) { server::moveMember(call, gone.player_id, nullptr); });
  tap(game, rowOf(0) + "/btn01_s");
  answerAll(game);
  EXPECT_NE(nameIn(game, 0), gone.player_name);
  // The failed expulsion has made the game learn of the change: 12 members have become 11.
  EXPECT_EQ(game.text("anchor_btn_00/guild"), "メンバー 11 / 13");
}

TEST(GuildLists, HandOverOnlyToSomebodyWhoStillComes) {
  Playing game(Veteran, View::UIGuildOptionView);
  const gdGuildPlayer away = store().Players[1], heir = store().Players[2];
  // Stands for the time on the game's clock, from which the two logins are counted back.
  const DateTime now = DateTime::of(2026, 1, 1) + TimeSpan::hours(12);
  // The two lie on either side of the limit: 14 full days bring the warning, while 13 days and 23
  // hours still let the member take over.
  store().Players.find(away.player_id)->last_login_date = now - TimeSpan::days(14);
  store().Players.find(heir.player_id)->last_login_date = now - TimeSpan::days(14) + TimeSpan::hours(1);
  tap(game, "btn00_s_03");
  tap(game, "btn01_b_00");
  game.look("guild/leader_change");
  tap(game, rowOf(0) + "/btn01_s");
  answer(game, Dialog::GUILD_OPTION_LEADER_CHANGE_WARNING);
  tap(game, rowOf(1) + "/btn01_s");
  answer(game, {Dialog::GUILD_OPTION_LEADER_CHANGE_CONFIRM, {heir.player_name}});
  answer(game, Dialog::GUILD_OPTION_LEADER_CHANGE);
  // The list has turned round: the former leader is now a candidate in row 0 and no longer carries
  // the leader's mark.
  EXPECT_EQ(nameIn(game, 0), "ナギ");
  EXPECT_FALSE(isShown(game, rowOf(0) + "/guildpost_leader"));

  // The settings aren't the player's any more.
  tap(game, "btn00_s_01");
  game.until([&] { return game.view() == View::UIGuildHomeView; });
  game.settle();
  tap(game, "btn00_m");
  game.look("guild/menu_member");
  EXPECT_FALSE(game.find("scroll view/option"));
}

TEST(GuildLists, SendThePlacesThatChangedOnTheWayOut) {
  Playing game(Veteran, View::UIGuildVanGuardView);
  tap(game, "btn01_b_00");
  tap(game, "btn01_b_00");
  game.look("guild/vanguard");
  // Ids are kept, not references, because the places are compared after the screens have changed.
  const std::uint64_t first = store().Players[0].player_id, last = store().Players[11].player_id;
  tap(game, rowOf(0) + "/btn01_s");
  answer(game, {Dialog::GUILD_MEMBER_VANGUARD_CONFIRM, {"ナギ"}});
  answer(game, Dialog::GUILD_MEMBER_VANGUARD_CANCEL);
  // All five places were taken at first, so giving up one shows 4 of 5. This is still a change on
  // the screen that the server hasn't heard of.
  EXPECT_THAT(game.text("anchor_btn_00/guild"), HasSubstr("4 / 5"));
  tap(game, rowOf(1));
  tap(game, "btn_three/btn_02");
  // Looking at a member isn't leaving the list for good: the change has to be there on return and
  // nothing may have been sent.
  EXPECT_EQ(game.view(), View::UIAvatarStatusView);
  game.back();
  scrollToEnd(game);
  // This takes the fifth place again, so the next member is refused with the dialog for too many.
  tap(game, rowOf(11) + "/btn01_s");
  answer(game, Dialog::GUILD_MEMBER_VANGUARD_DESIGNATION);
  tap(game, rowOf(10) + "/btn01_s");
  answer(game, Dialog::GUILD_MEMBER_VANGUARD_OVER);
  EXPECT_TRUE(game.asked(endpoints::GuildPosition).empty());

  tap(game, "btn00_s_01");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_TRUE(store().GetPlayer(first)->IsGuildRearGuard() && store().GetPlayer(last)->IsGuildVanGuard());
  // Going in and out once more without a change sends nothing, so the count of requests stays at
  // one.
  fromMenu(game, 8);
  tap(game, "btn00_s_01");
  EXPECT_EQ(game.asked(endpoints::GuildPosition).size(), 1u);
}

TEST(GuildLists, GiveAPostToOneHolderAndTakeItAway) {
  Playing game(Veteran, View::UIGuildPostAssignMemberSelectView);
  // Copied before the posts change hands, as the checks at the end go by these two members.
  const gdGuildPlayer heir = store().Players[1], third = store().Players[2];
  game.look("guild/post_holders");
  EXPECT_FALSE(isShown(game, "anchor_btn_00/guild") || isShown(game, "guild_01"));
  tap(game, rowOf(1) + "/btn01_s");
  game.look("guild/posts");
  tap(game, "guild_position_list_000/btn01_s");
  // The dialog names the present holder as well as the heir, because a post has one holder and
  // passes from the one to the other.
  answer(game, {Dialog::GUILD_POST_ASSIGN_DESIGNATION_CONFIRM, {"ナギ", heir.player_name, "たてがかり"}});
  answer(game, Dialog::GUILD_POST_ASSIGN_DESIGNATION);
  EXPECT_THAT(game.text(rowOf(0)), HasSubstr("旅なかま"));
  // The list is looked up at each use, because the choice of a post comes in between and an older
  // reference might not be the list that is shown.
  const auto list = [&] { return game.find(rowOf(2))->getInParents<UIListBase>(); };
  list()->SetScrollPosition(100);
  tap(game, rowOf(2) + "/btn01_s");
  // The third member holds this post already, so choosing it takes it away instead of giving it.
  tap(game, "guild_position_list_001/btn01_s");
  answer(game, {Dialog::GUILD_POST_ASSIGN_DISMISSAL_CONFIRM, {third.player_name}});
  answer(game, Dialog::GUILD_POST_ASSIGN_DISMISSAL);
  EXPECT_EQ(list()->ScrollPosition(), 100);
  tap(game, "btn00_s_01");

  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_EQ(store().GetPlayerByRoleNo(1)->player_id, heir.player_id);
  // Nobody has followed in the second post, so looking for its holder finds none.
  EXPECT_FALSE(store().GetPlayerByRoleNo(2));
}

TEST(GuildLists, LeadHomeWhenTheServerKnowsThePlayerWithoutTheRight) {
  Playing game(Veteran, View::UIGuildHomeView);
  game.change([](Call& call) {
    server::Guild& guild = server::ownGuild(call);
    server::appoint(call, guild, guild.members[2], EGuildLeaderRoleType::eLeader);
  });
  // The server has made another member the leader; setting the player back as leader in the game's
  // store alone brings the two sides out of step.
  store().Appoint(game.playerId(), EGuildLeaderRoleType::eLeader);
  fromMenu(game, 9);
  // Leaving sends the form's content, and the server refuses it for want of the right. The game
  // then goes home and corrects what it believed about the player's role.
  tap(game, "btn00_s_01");
  EXPECT_THAT(game.dialog(), HasSubstr("この役職では"));
  game.frames(7);
  game.answer();
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_FALSE(store().IsGuildLeader(game.playerId()));
}

TEST(GuildViews, ThatHaveNothingToShowLeadHome) {
  Playing game(Newcomer);
  for (const int view : {View::UIGuildMemberView, View::UIGuildVanGuardView, View::UIGuildDetailView,
                         View::UIGuildPostAssignPostSelectView, View::UIGuildSearchResultView}) {
    // Each of these needs a guild, a post or a search result that a newcomer doesn't have. Leaving
    // after each keeps one view from helping the next, and the number printed names the view that
    // failed.
    game.open(view);
    EXPECT_EQ(game.view(), View::UIGuildHomeView) << view;
    game.leave();
  }
}

// ---- searching and joining

TEST(GuildSearch, SendsAndKeepsItsConditionsAndShowsThemToTheCorps) {
  Playing game(CorpsMember, View::UIGuildSearchView);
  game.look("guild/search");
  choose(game, "style_03", 1);
  choose(game, "style_00", 2);
  tap(game, "input_00");
  // A name that no guild has, so that the search ends with its dialog and stays on the form.
  game.type("どこにもない");
  tap(game, "btn00_m");
  answer(game, Dialog::GUILD_SEARCH_RESULT_NOTHING);
  // The chosen A class goes out as class 6, the highest that GuildFacts::ShowClass knows, and
  // approval by the leader as 0.
  EXPECT_THAT(game.asked(endpoints::GuildSearch).back(),
              testing::AllOf(HasSubstr(R"("gvg_class_id":6)"), HasSubstr(R"("auto_auth_flg":0)")));

  game.open(View::UIGuildHomeView);
  fromMenu(game, 5);
  // The form has been left and opened again from the menu, yet still shows the class chosen
  // before.
  EXPECT_EQ(game.text("style_03/btn_pull_00"), "Aクラス");
  tap(game, "btn00_m");
  EXPECT_EQ(game.text("subwin_guild/label_02"), "リーダーが決める");
  EXPECT_EQ(game.text("guild_search_list_000/…/label_06"), "リーダーが決める");
  EXPECT_FALSE(isShown(game, "btn_arrow_r_00"));
  tap(game, "btn00_s_02");
  tap(game, "btn00_y_m");
  // The button has put the conditions back to their first state, where any way of joining will do.
  EXPECT_EQ(game.text("style_00/btn_pull_00"), "なんでも");
}

TEST(GuildSearch, TellsByWhatItsResultsWereFound) {
  Playing game(Newcomer, View::UIGuildSearchView);
  choose(game, "style_00", 2);
  tap(game, "btn00_m");
  tap(game, "btn00_s_02");
  // The form now holds another choice, but no search was sent with it. The results must go on
  // naming the condition they were found by.
  choose(game, "style_00", 1);
  game.back();
  EXPECT_EQ(game.text("subwin_guild/label_02"), "リーダーが決める");
}

TEST(GuildSearch, TurnsAPageWithItsReply) {
  Playing game(Newcomer, View::UIGuildSearchView);
  tap(game, "btn00_m");
  game.look("guild/found");
  tap(game, "btn_arrow_l_02");
  // There is no page before the first, so the arrow must not ask for one.
  EXPECT_TRUE(game.asked(endpoints::GuildPaging).empty());

  game.failNext(endpoints::GuildPaging, {.status = 475});
  tap(game, "btn_arrow_r_00");
  while (!game.dialog().empty()) game.frames(7), game.answer();
  // The page number follows a reply that has come, not the tap, so after a failure it still says
  // 1.
  EXPECT_EQ(game.text("page/label_num_01"), "1");

  // Pages hold 20 guilds, so index 40 would be the first on page 3. As its id finds no guild any
  // more, the list begins with index 41 instead.
  store().SearchGuildIds[40] = 987'654;  // it has ended since
  tap(game, "btn_arrow_r_01");
  EXPECT_EQ(game.text("page/label_num_01"), "3");
  EXPECT_EQ(game.text("guild_search_list_000/label_guildname"),
            store().GetSearchGuild(store().SearchGuildIds[41])->name);
  tap(game, "btn01_b_00");
  game.look("guild/found_strength");

  scrollToEnd(game);
  // Remembered after sorting and scrolling, so that the comparison below covers the page, the
  // order and the position in one.
  const std::string last = game.text("guild_search_list_008");
  tap(game, "guild_search_list_008");
  game.back();
  EXPECT_EQ(game.text("page/label_num_01"), "3");
  EXPECT_TRUE(game.reaches("guild_search_list_008"));
  EXPECT_EQ(game.text("guild_search_list_008"), last);

  // A new search starts from its first page, although the former results were left on page 3.
  tap(game, "btn00_s_02");
  tap(game, "btn00_m");
  EXPECT_EQ(game.text("page/label_num_01"), "1");
  // Two steps back reach the results screen of the former search. It has no results of its own, so
  // it shows the new ones from the top.
  for (int i = 0; i < 2; ++i) game.back();
  EXPECT_EQ(game.text("page/label_num_01"), "1") << "the former search's screen shows this one";
  EXPECT_TRUE(game.reaches("guild_search_list_000"));
}

TEST(GuildDetail, AsksToJoinAndTakesThatBack) {
  Playing game(Newcomer, View::UIGuildSearchView);
  choose(game, "style_00", 2);
  tap(game, "btn00_m");
  // A copy, because the name and id are still needed after the screens have moved on.
  const gdGuild wanted = store().SearchGuild[0];
  tap(game, "guild_search_list_000");
  game.look("guild/detail_other");
  tap(game, "btn00_s_00");
  answer(game, {Dialog::GUILD_SEARCH_GUILD_APPROVAL_CONFIRM, {wanted.name}});
  answer(game, {Dialog::GUILD_SEARCH_GUILD_APPROVAL_JOINED, {wanted.name}});
  EXPECT_EQ(store().UserRequest, wanted.guild_id);

  // Opens the guild's details directly. With the request pending, the button that asked to join
  // now takes that back.
  ShownGuild::OpenDetail(wanted.guild_id);
  game.settle();
  EXPECT_EQ(game.text("btn00_s_00"), "取り消す");
  tap(game, "btn00_s_00");
  answer(game, Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_CANCEL);
  answer(game, Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_CANCEL_SUCCESS);
  // Zero stands for no request.
  EXPECT_EQ(store().UserRequest, 0u);
}

TEST(GuildDetail, AnswersInvitations) {
  Playing game(Veteran, View::UIGuildGuildInviteListView);
  game.look("guild/invitations");
  // After the first invitation is refused the second moves up to row 0, so its name is kept now
  // for the end of the test.
  const std::string own = store().Name(), next = store().TheInvitation[1].name;
  tap(game, "guild_guild_list_000");
  tap(game, "btn00_s_02");
  answer(game, Dialog::GUILD_GUILD_INVITE_DENIAL_CONFIRM);
  answer(game, Dialog::GUILD_GUILD_INVITE_DENIAL);
  fromMenu(game, 13);
  EXPECT_EQ(game.text("guild_01"), "7 件");
  tap(game, "guild_guild_list_000/btn01_s");
  tap(game, "btn00_s_01");
  // The player is already in a guild, so accepting means leaving it first, and the question names
  // the guild that would be left.
  answer(game, {Dialog::GUILD_GUILD_INVITE_WITHDRAWAL_CONFIRM, {own}});
  answer(game, {Dialog::GUILD_SEARCH_GUILD_JOINED, {next}});
  EXPECT_EQ(store().Name(), next);
}

TEST(GuildDetail, KeepsItsGuildOnTheWayBack) {
  Playing game(Veteran, View::UIGuildHomeView);
  const std::string own = store().Name();
  tap(game, "guild_btn/btn01_s");
  game.look("guild/detail");
  scrollToEnd(game);
  game.look("guild/detail_end");
  tap(game, "btn01_b_00");
  game.look("guild/members");
  // Goes straight to the invitations, which puts a second guild's screens on top of those of the
  // player's own.
  UIView::Holder()->ChangeView(View::UIGuildGuildInviteListView);
  game.settle();
  tap(game, "guild_guild_list_000");
  scrollToEnd(game);
  tap(game, "btn01_b_02");
  EXPECT_THAT(game.text("anchor_btn_00"), Not(HasSubstr(own)));

  // Three steps lead back from the other guild's members over its details and the invitations to
  // the own guild's members, which must not have taken on the other guild.
  for (int i = 0; i < 3; ++i) game.back();
  EXPECT_EQ(game.text("anchor_btn_00/label_guildname"), own);
  game.back();
  EXPECT_EQ(game.text("guild_name_data/label_guildname"), own);
  // One request for each of the two guilds: going back to a guild's details asks nothing again.
  EXPECT_EQ(game.asked(endpoints::GuildDetail).size(), 2u);
}

// ---- the forms

TEST(GuildForms, FoundAGuildAndLeaveIt) {
  Playing game(Newcomer, View::UIGuildEntryView);
  tap(game, "subwin_00/btn_ok");
  game.look("guild/create");
  tap(game, "btn00_s_00");
  // Without a name the form sends nothing.
  EXPECT_TRUE(game.asked(endpoints::GuildCreate).empty());
  tap(game, "input_00");
  // The square brackets come back as full-width ones, in the dialog after founding and in the one
  // after leaving.
  game.type("[b]ともしび");
  choose(game, "style_00", 1);
  tap(game, "btn00_s_00");
  answer(game, {Dialog::GUILD_NEW_CREATE_GUILD_CREATE, {"［b］ともしび"}});
  EXPECT_TRUE(store().Guild.IsApprovalSystem());
  EXPECT_EQ(store().Guild.time_grp, 1);

  fromMenu(game, 16);
  tap(game, "btn00_s_04");
  // The founder is the sole member, so there is nobody to expel and the game stays on the
  // settings.
  answer(game, Dialog::GUILD_OPTION_MEMBER_EXPULSION__NOT_ENOUGH_MEMBER);
  EXPECT_EQ(game.view(), View::UIGuildOptionView);
  game.back();
  fromMenu(game, 12);
  game.look("guild/withdrawal");
  tap(game, "subwin_02/btn_ok");
  answer(game, Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL_CONFIRM);
  answer(game, {Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL, {"［b］ともしび"}});
  EXPECT_EQ(game.text("guildname"), "ギルドに入っていない");
}

TEST(GuildForms, SaveTheSettingsOnlyWhenSomethingHasChanged) {
  Playing game(Veteran, View::UIGuildOptionView);
  game.look("guild/settings");
  choose(game, "style_00", 0);
  // Answering no puts the old choice back, so the form counts as unchanged and leaving it sends
  // nothing.
  answer(game, Dialog::GUILD_OPTION_GUILD_AUTO_APPROVAL_CONFIRM, Playing::No);
  EXPECT_EQ(game.text("style_00/btn_pull_00"), "リーダーが決める");
  tap(game, "btn00_s_01");
  EXPECT_TRUE(game.asked(endpoints::GuildEdit).empty());

  fromMenu(game, 16);
  choose(game, "style_02", 2);
  answer(game, Dialog::GUILD_OPTION_CHANGED_ACTION_POLICY);
  // The policy has changed, so going back asks first. Answering no stays on the form with the
  // change still in it.
  game.back();
  answer(game, Dialog::GUILD_INPUT_DATA_SAVE_CONFIRM, Playing::No);
  // The menu is another way out of the form, and its entries must ask the same question.
  for (const char* entry : {"btn_icon_jisseki", "btn_icon_guid"}) {
    tap(game, "anchor/btn_menu");
    tap(game, entry);
    answer(game, Dialog::GUILD_INPUT_DATA_SAVE_CONFIRM, Playing::No);
  }
  EXPECT_EQ(game.view(), View::UIGuildOptionView);
  // This button saves the changed policy and leads home.
  tap(game, "btn00_s_01");
  EXPECT_EQ(game.view(), View::UIGuildHomeView);
  EXPECT_EQ(store().Guild.policy, EGuildPolicy::eHeavy);
  // The guild's comment wasn't touched and must survive the saving of the policy.
  EXPECT_THAT(store().Guild.comment, HasSubstr("夕なぎ"));
}

}  // namespace
