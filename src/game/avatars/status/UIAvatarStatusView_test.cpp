/*
 * Plays the avatar status screens from outside: a game is started for a kind of player, the tests
 * tap cells by name and compare the texts on screen with the tables and the player's data. Helpers
 * first write into that data, giving the own avatar one filled memory and one empty, or caching a
 * stranger's detail. They have to run before the view is chosen, because its setters copy the
 * avatar at that moment. Later tests go on to the party screens, the window with two tabs and the
 * functions of UIAvatarUtility.
 */
#include "game/avatars/status/UIAvatarStatusView.h"

#include <gmock/gmock.h>

#include "assets/sound/gsSound.h"
#include "data/gdParty.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "engine/content/Resources.h"
#include "engine/sound/Mixer.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/avatars/status/UIAvatarTopMainWindow.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "server/Rewards.h"
#include "tests/tools/Playing.h"

using testing::HasSubstr;
using testing::Not;

namespace {

// Must not be 0, which the view takes for the player. The invitation test finds it again in the
// request as target_player_id.
constexpr std::uint64_t stranger = 77;

// Gives the first count ids of the type in table order, or fewer if the table runs out.
// cacheStranger takes element 0 unchecked, so the table needs at least one row of types 1 and 2.
std::vector<std::uint16_t> blocksOfType(const gdTable& tables, int type, std::size_t count) {
  std::vector<std::uint16_t> ids;
  for (const auto& row : tables.SkillBlock)
    if (row.type == type && ids.size() < count) ids.push_back(row.skillblock_id);
  return ids;
}

// The player's first avatar, in two ornaments with skills. It has four active and four passive blocks for
// missions, and none for guild battles.
const gdAvatar& skilledAvatar() {
  struct Position {
    std::uint16_t skillblock_id;
    std::uint8_t pos_x = 0, pos_y = 0;
  };
  std::vector<Position> placed;
  for (const auto& [type, count] : {std::pair(1, 4), std::pair(2, 4)})
    for (const auto id : blocksOfType(*gdTable::Instance(), type, count)) placed.push_back({id});
  gdUserData::AuraMemory().Update(1, 1, placed);
  // A reference into the player's data, so the changes below are seen by the whole game and not
  // just by the caller.
  gdAvatar& avatar = *gdUserData::Avatar().GetAvatar(1);
  // Piece 403 goes to eAccessory1 and 404 to the place after it, as 404 - 403 = 1. What is stored
  // is the equip_no of the owned piece, not its equip_id.
  for (const gdEquipment& piece : gdUserData::Equipment().Equipment)
    if (piece.equip_id == 403 || piece.equip_id == 404)
      avatar.equipment_id[gdEquipIndex::eAccessory1 + piece.equip_id - 403] = piece.equip_no;
  // Memory 1 has just been filled and 2 is left without blocks, so switching between them has to
  // change the battle power and the pages.
  avatar.am_no_single = 1, avatar.am_no_gvg = 2;
  return avatar;
}

// The stranger has a copy of the veteran's things, and the second avatar with a weapon only.
void cacheStranger(Playing& game) {
  GuildAvatarDetailResultProtocol reply;
  game.change([&](server::Call& call) {
    // A copy, so the player's own second avatar keeps its values while the stranger's are changed.
    auto avatar = call.player.u_avatar[1];
    avatar.equip3 = 0;
    // These lie past what the pages can show: 1,234,567 has to come out as 999999, 10,000 as 9999
    // and 120 as 99.
    avatar.hp = 1'234'567, avatar.pow = 10'000, avatar.inc_qel_emit_lv = 120;
    reply.body.u_avatar = std::vector{avatar};
    reply.body.u_equip = call.player.u_equip;
    reply.body.u_skill_block = call.player.u_skill_block;
    reply.body.u_inchip = call.player.u_inchip;
  });
  auto& avatar = reply.body.u_avatar->front();
  // The blocks go into the memory for guild battles, since SetOtherAvatar leaves isMission false
  // and the view opens on that one.
  for (const int type : {1, 2}) {
    auto& placed = avatar.u_skillblock_position.emplace_back();
    placed.am_no = avatar.am_no_gvg;
    placed.skillblock_id = blocksOfType(*gdTable::Instance(), type, 1)[0];
  }
  gdUserData::Guild().AddCachedAvatarDetail(stranger, reply);
}

// Call cacheStranger first if there is to be an avatar: SetOtherAvatar reads the cache at once,
// and a later entry wouldn't reach the view.
void showStranger(Playing& game, bool isPrivate, bool isInvit = false, bool isInvitCancel = false) {
  UIAvatarStatusView::SetOtherAvatar(stranger, isPrivate, isInvit, isInvitCancel, "ミナト");
  game.open(View::UIAvatarStatusView);
}

// Whether a tap on this cell opens a piece's details, on that page of theirs. They are closed again.
bool opensDetails(Playing& game, std::string_view cell, const std::string& page = "tab_status") {
  game.tap(cell);
  const auto window = game.find("ui_equipment_detail_dialog");
  if (!window) return false;
  // An EXPECT and not an ASSERT: a wrong page fails the test, but the dialog is still closed for
  // the steps that follow.
  EXPECT_TRUE(window->find(page)->isActiveInTree()) << page;
  game.back();
  return true;
}

// What each of the five pages says.
std::vector<std::string> leafThrough(Playing& game, const std::string& name) {
  // First the button's name, then the page's; they differ just for qel. The order fixes the
  // indices the tests use: 1 is qel, 2 skill, 3 tokusei.
  const std::pair<std::string, std::string> pages[] = {{"status", "status"},
                                                       {"qelkeitou_lv", "qel"},
                                                       {"skill", "skill"},
                                                       {"tokusei", "tokusei"},
                                                       {"soubi", "soubi"}};
  std::vector<std::string> texts;
  for (const auto& [tab, page] : pages) {
    game.tap("tab/btn_" + tab);
    game.look("avatars/status_" + name + "_" + page);
    texts.push_back(game.text("tab_" + page));
  }
  return texts;
}

}  // namespace

TEST(AvatarStatus, ShowsTheOwnAvatarWithEitherMemory) {
  Playing game(Veteran, View::UIHomeView);
  const gdAvatar& avatar = skilledAvatar();
  UIAvatarStatusView::SetMyAvatar(avatar, true);
  game.open(View::UIAvatarStatusView);
  // This ends on the soubi page, which the list_equip checks below rely on.
  leafThrough(game, "own");
  EXPECT_EQ(game.text("label_avater_name"), "アバター1");
  EXPECT_TRUE(game.find("mission_icon")->isActiveInTree());
  EXPECT_FALSE(game.find("btn_avatar_del")->isActiveInTree());
  EXPECT_THAT(game.text("tab_soubi/…/list_equip_00"), HasSubstr(avatar.equipment()[0]->Master()->name));
  EXPECT_TRUE(opensDetails(game, "tab_soubi/…/list_equip_00"));
  game.tap("btn_skill");
  EXPECT_EQ(game.find("tab_skill/Grid")->childCount(), 3);
  const std::string power = game.text("senryoku/label_num_01");
  EXPECT_EQ(power, std::to_string(avatar.getAdjusted_battle_power(true)));

  // The second page exists with the mission memory but not with the other. Switching from there
  // checks that the list goes back to a page that is still present.
  game.tap("btn_tokusei");
  game.tap("tab_tokusei/…/btn_arrow_r");
  game.until([&] { return game.reaches("page_01/…/list_special_00"); });
  game.tap("diff_mission_btn");
  EXPECT_NE(game.text("senryoku/label_num_01"), power);
  EXPECT_TRUE(game.reaches("tab_tokusei/…/list_special_00")) << "it has stayed on a page that is gone";
  // Without blocks, the two ornaments' skills are what remains: entries 00 and 01, no 02 and no
  // arrow to a further page.
  EXPECT_TRUE(game.find("list_special_01/equip_icon")->isActiveInTree());
  EXPECT_TRUE(opensDetails(game, "list_special_01", "tab_effect"));
  EXPECT_FALSE(game.reaches("list_special_02"));
  EXPECT_FALSE(game.reaches("tab_tokusei/…/btn_arrow_r"));
  game.tap("diff_guild_btn");
  // Returning to the mission memory must bring back the very number noted at the start.
  EXPECT_EQ(game.text("senryoku/label_num_01"), power);
}

TEST(AvatarStatus, ShowsAnotherPlayersAvatarWithinTheCaps) {
  Playing game(Veteran, View::UIHomeView);
  cacheStranger(game);
  showStranger(game, false, true);
  EXPECT_EQ(game.text("label_avater_name"), "ミナト");
  EXPECT_EQ(game.text("tab_status/left/label_status_num_00"), "999999");
  EXPECT_EQ(game.text("tab_status/right/label_status_num_04"), "9999");
  // The choice of memory is offered for the player's own avatar alone.
  EXPECT_FALSE(game.reaches("diff_mission_btn") || game.reaches("diff_guild_btn"));
  const auto pages = leafThrough(game, "other");
  EXPECT_THAT(pages[1], HasSubstr("99"));
  // Question marks stand for what a private avatar hides, so an open one may not show any. The
  // next test is the counterpart.
  for (const std::string& page : pages) EXPECT_THAT(page, Not(HasSubstr("?")));

  EXPECT_EQ(game.text("tab_soubi/…/list_equip_02"), "なし");
  EXPECT_FALSE(opensDetails(game, "tab_soubi/…/list_equip_02"));
  gdUserData::Equipment().Equipment.clear();  // the stranger's piece isn't looked for among the player's
  EXPECT_TRUE(opensDetails(game, "tab_soubi/…/list_equip_00"));
  game.tap("btn_skill");
  game.tap("list_skill_00");
  EXPECT_FALSE(game.reaches("btn_skill")) << "the block's popup should lie over it";
}

TEST(AvatarStatus, KeepsAPrivateAvatarsSecrets) {
  Playing game(Veteran, View::UIHomeView);
  cacheStranger(game);
  showStranger(game, true);
  // The first value stays readable on a private avatar, and is capped as usual; the ones after it
  // are masked.
  EXPECT_EQ(game.text("tab_status/left/label_status_num_00"), "999999");
  EXPECT_EQ(game.text("tab_status/left/label_status_num_02"), "???");
  EXPECT_EQ(game.text("tab_status/right/label_status_num_04"), "????");
  const auto pages = leafThrough(game, "private");
  EXPECT_THAT(pages[1], Not(testing::ContainsRegex("[0-9]")));
  EXPECT_THAT(pages[2], HasSubstr("????"));
  EXPECT_EQ(pages[3], "????");
  EXPECT_EQ(game.text("tab_soubi/…/list_equip_00/label_01"), "????");
  // The piece's name is masked but its number label is still filled, and a tap on the cell opens
  // nothing.
  EXPECT_NE(game.text("tab_soubi/…/list_equip_00/label_num"), "");
  EXPECT_FALSE(opensDetails(game, "tab_soubi/…/list_equip_00"));
  // Both invitation flags were left false, so the button is hidden.
  EXPECT_FALSE(game.reaches("btn_solicitation"));

  game.tap("btn_skill");
  game.tap("list_skill_00");
  // The same tap as in the test before, with the opposite result: there the popup covers this
  // button, here it must stay within reach.
  EXPECT_TRUE(game.reaches("btn_skill")) << "something has opened over it";
}

// Nothing has been cached for the stranger here, so the target is empty. The name still appears
// because it comes with the owner and not with the avatar.
TEST(AvatarStatus, ShowsNobodyForAPlayerWhoseDetailIsMissing) {
  Playing game(Newcomer, View::UIHomeView);
  showStranger(game, false);
  game.look("avatars/status_nobody");
  EXPECT_EQ(game.text("label_avater_name"), "ミナト");
  EXPECT_EQ(game.text("tab_status/left/label_status_num_00"), "-");
  EXPECT_EQ(game.text("senryoku/label_num_01"), "-");
}

TEST(AvatarStatus, TheInvitationsButtonGoesOnlyAfterASuccess) {
  const struct {
    bool isCancel;
    const Endpoint& endpoint;
    int question, done;
  } cases[] = {
      {false, endpoints::GuildInvite, Dialog::GUILD_PLAYER_INVITE_CONFIRM, Dialog::GUILD_PLAYER_INVITE},
      {true, endpoints::GuildInviteCancel, Dialog::GUILD_PLAYER_INVITE_CANCEL_CONFIRM,
       Dialog::GUILD_PLAYER_INVITE_CANCEL},
  };
  Playing game(Newcomer, View::UIHomeView);
  for (const auto& [isCancel, endpoint, question, done] : cases) {
    // Thirteen is the cap. Inviting is refused until the count drops to 12, while the cancelling
    // case runs through with 13 still set, as it has no such check.
    gdUserData::Guild().Guild.player_num = 13;
    // In the second case both flags are true, which also checks that cancelling wins over
    // inviting.
    showStranger(game, false, true, isCancel);
    if (!isCancel) {
      game.tap("btn_solicitation");
      game.answer(Dialog::GUILD_PLAYER_INVITE_LIST_MAX);
      gdUserData::Guild().Guild.player_num = 12;
    }
    game.tap("btn_solicitation");
    game.look(isCancel ? "avatars/invite_cancel" : "avatars/invite");
    game.answer({question, {"ミナト"}}, Playing::No);
    EXPECT_TRUE(game.asked(endpoint).empty());

    // After the failure the error is answered and the button must still be there, which the next
    // tap proves.
    game.failNext(endpoint, {.status = 451});
    game.tap("btn_solicitation");
    game.answer(question);
    game.answer();

    // A reply of 200 counts as a success, so this round goes on to the closing dialog and the
    // button disappears.
    game.failNext(endpoint, {.status = 200});
    game.tap("btn_solicitation");
    game.answer(question);
    game.answer({done, {"ミナト"}});
    // The last request is read because the failed attempt may have been recorded before it.
    EXPECT_THAT(game.asked(endpoint).back(), HasSubstr(R"("target_player_id":77)"));
    EXPECT_FALSE(game.reaches("btn_solicitation"));
    game.back();
  }
}

TEST(AvatarStatus, OpensFromThePartyAndFromItsChoiceOfAvatars) {
  Playing game(Veteran, View::UIUnitTopView);
  game.longTap("party_00/avatar_window");
  ASSERT_EQ(game.view(), View::UIAvatarStatusView);
  EXPECT_EQ(game.text("label_avater_name"), "アバター1");
  // Slots count from 0 and avatars from 1, so slot 0 goes with アバター1. Looking at the status by a
  // long tap must leave it selected.
  EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotNo(), 0);
  game.back();

  game.tap("party_00/avatar_window");
  game.tap("btn_soubi");
  game.tap("avatar_left/…/btn_arrow_r");
  // The list takes some frames to move to the next avatar; reading the labels earlier could still
  // find the first one.
  game.until([&] { return game.reaches("btn00_mini_00"); });
  game.look("avatars/party_choice");
  EXPECT_EQ(game.text("label_avater_name"), "アバター2");
  EXPECT_EQ(UIAvatarUtility::GetActiveAvatar()->avatar_no, 2);
  EXPECT_TRUE(game.reaches("list_equip_00"));
  game.tap("avatar_left/btn_detail");
  ASSERT_EQ(game.view(), View::UIAvatarStatusView);
  EXPECT_EQ(game.text("label_avater_name"), "アバター2");
  game.back();
  EXPECT_EQ(game.text("label_avater_name"), "アバター1") << "the choice always begins on the leader";
}

TEST(AvatarUtility, KnowsTheCurveOfLevelsAndBareHands) {
  Playing game(Newcomer);
  EXPECT_EQ(UIAvatarUtility::GetTotalExp(1), 0u);
  // GetNextExp(3) is the step from level 2 to level 3, so the total for 2 plus that step makes the
  // total for 3.
  EXPECT_EQ(UIAvatarUtility::GetTotalExp(2) + UIAvatarUtility::GetNextExp(3),
            UIAvatarUtility::GetTotalExp(3));
  EXPECT_EQ(UIAvatarUtility::GetNextExp(999), 0u);
  // A null avatar takes its turn from item 1 of the Equip table, divided by 100, but has no attack
  // of its own.
  EXPECT_EQ(UIAvatarUtility::GetAvatarTurn(nullptr), gdTable::Instance()->Equip.Item(1)->turn / 100);
  EXPECT_EQ(UIAvatarUtility::GetAvatarAtk(nullptr), 0u);
}

TEST(AvatarTopMainWindow, ShowsTheAvatarOfTheScreenOnTwoTabs) {
  Playing game(Veteran, View::UIAvatarView);
  const auto screen = game.find("ui_avatar_top(Clone)");
  // The screen's own window is put away first, as the clone has parts of the same names.
  screen->find("main_window")->setActive(false);
  const auto object = Resources::get().layout("UI/avatar_top_window")->clone(screen, true);
  object->setLayerOfTree(screen->layer());
  const auto window = object->add<UIAvatarTopMainWindow>();
  window->FadeIn();
  game.frames(20);
  game.look("avatars/top_window");
  const gdAvatar& avatar = *UIAvatarUtility::GetActiveAvatar();
  EXPECT_EQ(game.text("avatar_top_window(Clone)/tab_status/left/label_status_num_10"),
            std::to_string(avatar.getAtk()));
  EXPECT_EQ(game.text("avatar_top_window(Clone)/senryoku/label_num_01"),
            std::to_string(avatar.getAdjusted_battle_power(true)));

  game.tap("avatar_top_window(Clone)/tab/btn_qelkeitou");
  game.look("avatars/top_window_qel");
  game.tap("avatar_left/btn_arrow_r");
  game.frames(60);
  game.tap("avatar_left/btn_arrow_r");
  game.until([] { return UIAvatarUtility::IsEmptyActiveSlot(); });
  // The window doesn't follow the active slot by itself: without this call it would go on showing
  // the previous avatar.
  window->UpdateChangedSlot();
  EXPECT_EQ(game.text("avatar_top_window(Clone)/bg"), "-");
  EXPECT_EQ(game.text("avatar_top_window(Clone)/tab_qel/left/label_status_num_04"), "- 炎");
  // FadeOut is a task and has to be run; the window's object is switched off at its end, which the
  // next line waits for.
  Tasks::get().run(window->FadeOut());
  game.until([&] { return !object->isActive(); });
}

TEST(AvatarUtility, APieceIsUsedInAnySetOfAnyAvatar) {
  Playing game(Veteran);
  // The number is put among avatar 2's appearance pieces, not its equipment. IsUsedAll must find
  // it there, while IsUsed for avatars 1 and 3 must not.
  gdUserData::Avatar().GetAvatar(2)->appearance_equipment_id[gdEquipIndex::eHead] = 9'999;
  EXPECT_TRUE(UIAvatarUtility::IsUsedAll(9'999));
  EXPECT_FALSE(UIAvatarUtility::IsUsed(1, 9'999) || UIAvatarUtility::IsUsed(3, 9'999));
  EXPECT_FALSE(UIAvatarUtility::IsUsedAll(0)) << "an empty place is no piece";
}

TEST(AvatarUtility, APartyWithoutCompanionsSpeaksThroughItsAvatar) {
  Playing game(Newcomer);
  gdParty& party = *gdUserData::Party().PartyList.find(1);
  party.unit_id = {};
  // The number doubles as the expected count: avatar 0 is nobody and gives 0 voices, avatar 1
  // gives one.
  for (const std::uint8_t avatar_no : {0, 1}) {
    party.avatar_no = avatar_no;
    const auto voice = UIAvatarUtility::PlayActivePartyVoice(Table::eID_UnitVoice::LevelUp);
    game.frames();
    EXPECT_EQ(gsSound::IsPlayingVoice(voice), avatar_no != 0);
    EXPECT_THAT(Mixer::get().sounding(), testing::Contains("LevelUp").Times(avatar_no));
  }
}
