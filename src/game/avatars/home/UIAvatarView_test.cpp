/*
 * Drives the avatar home by simulated taps, swipes and back presses, and checks it by what the
 * screen shows, what requests were sent and what the player's data holds. AtAvatarHome bundles the
 * recurring ways: goTo picks a slot, beginQuiz, beginDivination and beginMaking each go one stage
 * further into a new avatar, and confirm, rename and beginDeleting answer the first dialogs. The
 * tests start from Newcomer with one avatar, Veteran with two, a player in the first tutorial, or
 * the title. Several switch settles off for a while to act in the middle of a movement.
 */
#include "game/avatars/home/UIAvatarView.h"

#include <gmock/gmock.h>

#include "app/scene/bsSceneManager.h"
#include "assets/sound/gsSound.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "engine/sound/Mixer.h"
#include "engine/touch/Input.h"
#include "game/avatars/UIAvatarLeftSlot.h"
#include "game/story/QelQuiz.h"
#include "server/Call.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Quiz.h"
#include "tests/tools/AtTheTitle.h"
#include "tests/tools/Pupil.h"
#include "tests/tools/Scripts.h"
#include "tests/tools/Sight.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/UICommonButton.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs;

namespace {

using HomeState = UIAvatarView::State;

Ref<UIAvatarView> avatarHome() { return UIBase::ViewHolder()->Current().as<UIAvatarView>(); }

// The avatar home, by taps.
struct AtAvatarHome : Playing {
  explicit AtAvatarHome(const Prepare& player) : Playing(player, View::UIAvatarView) {}
  AtAvatarHome() = default;  // at the title, as nobody yet

  void reach(HomeState state) {
    until([=] { return avatarHome()->state() == state; });
    settle();
  }

  void goTo(int slot) {
    // One arrow tap for each step, and each is awaited: from slot 1 to 3 the loop taps right
    // twice. If the slot is in the middle already, nothing is tapped.
    for (int at; (at = avatarHome()->GetAvatarActiveSlot()) != slot;) {
      tap(at < slot ? "avatar_left/btn_arrow_r" : "avatar_left/btn_arrow_l");
      until([=] { return avatarHome()->GetAvatarActiveSlot() != at; });
    }
  }
  AvatarLook drawnIn(int slot) const {
    // Objects count from 0, slots from 1: slot 2 is drawn in avatar1.
    return find(formatText("GameObject/avatar{0}", slot - 1))->get<UIAvatarRender>()->look();
  }

  // Beside all buttons, as one reads on.
  void touchUntil(const std::function<bool()>& condition) {
    // At most 200 touches with 5 frames after each, so 1000 frames beside the presses; then the
    // condition goes to until for a last look.
    for (int left = 200; left > 0 && !condition(); --left, frames(5)) press({480, 660});
    until(condition, 1);
  }
  void divine() {
    touchUntil([] { return avatarHome()->state() == HomeState::Making; });
  }
  void beginQuiz(int slot) {
    goTo(slot);
    tap(formatText("avatar{0}/btn_new", slot - 1));
    answer(Dialog::AVATAR_TOP_MAKE_NEW);
    // Waits for the end of Sliding instead of for Quiz, because a quiz with an empty script may be
    // over already and the state one further.
    until([] { return avatarHome()->state() != HomeState::Sliding; });
  }
  // A quiz that finds nothing takes the place of the real one.
  void beginDivination(int slot) {
    // The script has to be in place before the tap that leads to the quiz.
    writeScript(*this, Resource::dokidoki_quiz_bbq, {});
    beginQuiz(slot);
    reach(HomeState::Divination);
  }
  void beginMaking(int slot) {
    beginDivination(slot);
    divine();
    settle();
  }
  // The two answers in turn. What comes back has heard the same.
  QelQuiz answerTheQuiz() {
    QelQuiz heard;
    // Even turns choose B and odd ones A, so seven questions give four B and three A.
    for (int asked = 0; asked < 7; ++asked) {
      touchUntil([&] { return reaches("btn_select1") && reaches("btn_select2"); });
      frames(20);  // the answers count once they have come in
      if (asked == 0) look("avatars/quiz");
      const auto choice = asked % 2 ? QelQuiz::A : QelQuiz::B;
      // The row is found by its two answer texts as the screen shows them. What is recorded lets a
      // test work out the expected type and quiz list by itself.
      for (const auto& row : gdTable::Instance()->Quiz)
        if (text("btn_select1") == row.choices_A && text("btn_select2") == row.choices_B)
          heard.record(row, choice);
      tap(choice == QelQuiz::A ? "btn_select1" : "btn_select2");
      // Back mustn't disturb the quiz, so it is pressed after each answer. The wait below keeps
      // the next turn from taking the old buttons for those of a new question.
      back();
      until([&] { return !reaches("btn_select1"); });
    }
    return heard;
  }
  void choose(int step, const std::string& button) {
    tap(formatText("road_map/btn_step{0}", step));
    tap(formatText("page{0}/{1}", step, button));
  }
  // Expects the name that StartMaking forms from the slot's number, アバター2 for slot 2.
  void confirm(int slot) {
    tap("btn_ok");
    answer({Dialog::AVATAR_MAKE_CONFIRM, {formatText("アバター{0}", slot)}});
  }
  // Sends the new name off but leaves the dialog that follows to the caller, since it differs
  // between success and refusal.
  void rename(const std::string& name) {
    tap("ui_avatar_top(Clone)/main_window/bg");
    write(*this, "input", name);
    answer();
  }
  // Stops with the countdown running; the caller decides whether the avatar is held back or the
  // time runs out.
  void beginDeleting(const std::string& name) {
    tap("btn_avatar_del");
    answer({Dialog::AVATAR_TOP_DELETE, {name}});
  }
};

}  // namespace

// Slot 1 has no arrow to the left. Slot 3, empty for this player, has none to the right and no
// buttons for an avatar.
TEST(AvatarHome, ShowsTheSlotInTheMiddleAndComesBackToIt) {
  AtAvatarHome game(Veteran);
  game.look("avatars/home");
  EXPECT_FALSE(game.shows("avatar_left/btn_arrow_l"));
  game.tap("diff_mission_btn");
  EXPECT_FALSE(UIAvatarUtility::IsMissionMode());
  game.look("avatars/home_guild");

  game.goTo(3);
  game.look("avatars/home_empty");
  EXPECT_TRUE(UIAvatarUtility::IsEmptyActiveSlot());
  for (const char* hidden : {"btn_powerup", "diff_guild_btn", "btn_avatar_del", "avatar_left/btn_arrow_r"})
    EXPECT_FALSE(game.shows(hidden)) << hidden;

  // Drags to the right, so the slot before comes into the middle: 3 becomes 2.
  game.swipe({120, 200}, {300, 0});
  game.until([] { return avatarHome()->GetAvatarActiveSlot() == 2; });
  game.tap("avatar_left/btn_detail");
  EXPECT_EQ(game.view(), View::UIAvatarStatusView);
  game.back();
  EXPECT_THAT(game.text("ui_avatar_top(Clone)"), HasSubstr("アバター2"));
  EXPECT_TRUE(game.reaches("avatar_left/btn_arrow_l") && game.reaches("avatar_left/btn_arrow_r"));
}

TEST(AvatarHome, OpensAndClosesItsSubmenus) {
  AtAvatarHome game(Newcomer);
  EXPECT_FALSE(game.shows("btn_avatar_del")) << "the last one stays";
  game.tap("avatar_left/btn_equip");
  game.look("avatars/submenu_equip");
  game.back();
  EXPECT_FALSE(game.find("ui_avatar_submenu"));
  game.tap("btn_auramemory");
  game.look("avatars/submenu_memory");
  game.press({480, 40});
  EXPECT_FALSE(game.find("ui_avatar_submenu"));
  EXPECT_EQ(game.view(), View::UIAvatarView);
}

TEST(AvatarHome, LeadsToTenScreensAndComesBackToItsSlot) {
  const struct {
    const char *opener, *group;
    int views[5];
  } menus[] = {{"avatar_left/btn_equip",
                "menu_equip",
                {View::UIEquipmentEditView, View::UIEquipmentListView, View::UIEquipmentMakeView,
                 View::UIEquipmentSellView, View::UIEquipmentPowerupView}},
               {"btn_auramemory",
                "menu_auraememory",
                {View::UIAuraMemorySelectView, View::UISkillBlockListView, View::UIInChipListView,
                 View::UIInChipSellView, View::UIInChipEnhanceView}}};
  AtAvatarHome game(Veteran);
  game.goTo(2);
  for (const auto& [opener, group, views] : menus)
    for (int place = 0; const int view : views) {
      game.tap(opener);
      game.tap(formatText("{0}/btn_{1:D2}", group, place++));
      ASSERT_EQ(game.view(), view);
      // Asks for the slot while another screen is on top: the equipment editor gets 2, the others
      // 0.
      EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotNo(), view == View::UIEquipmentEditView ? 2 : 0);
      game.back();
      ASSERT_EQ(game.view(), View::UIAvatarView);
      // Slot 2, not the default 1, shows that the slot was carried over.
      EXPECT_EQ(avatarHome()->GetAvatarActiveSlot(), 2);
    }
}

TEST(AvatarHome, OffersOnlyTheMemoryInTheFirstTutorial) {
  AtAvatarHome game(InTheFirstTutorial(11));
  Pupil(game).followUntil([&] { return game.reaches("btn_auramemory"); }, 900);
  game.tap("btn_auramemory");
  // Button 1 is switched off by InitButtons itself, and 2 to 4 carry the TLF_Inchip lock. Button 0
  // has neither.
  for (int button = 0; button < 5; ++button)
    EXPECT_EQ(
        game.find(formatText("menu_auraememory/btn_{0:D2}", button))->get<UICommonButton>()->isEnabled(),
        button == 0)
        << button;
}

TEST(AvatarHome, Renames) {
  AtAvatarHome game(Newcomer);
  const std::string before = gdUserData::Avatar().GetAvatar(1)->avatar_config.name;
  game.rename(before);
  game.answer(Dialog::AVATAR_TOP_NAME_CHANGE_ERROR);
  EXPECT_THAT(game.asked(endpoints::AvatarName), IsEmpty());
  // To OnNameChange two wide spaces are a name like any other, as it sets apart just empty and
  // unchanged ones. After a refusal the window still has to show the old name.
  for (const char* refused : {"ばかもの", "　　"}) {
    game.rename(refused);
    EXPECT_THAT(game.dialog(), HasSubstr("その名前はつかえません"));
    game.answer();
    EXPECT_THAT(game.text("ui_avatar_top(Clone)"), HasSubstr(before));
  }
  game.rename("ソラ");
  game.look("avatars/renamed");
  game.answer({Dialog::AVATAR_TOP_NAME_CHANGE, {"ソラ"}});
  EXPECT_THAT(game.text("ui_avatar_top(Clone)"), HasSubstr("ソラ"));
  game.checkStore();
}

// The question is opened for slot 2 while the carousel leaves it for slot 1. The flow has copied
// number and name at the tap, so slot 2 has to go although slot 1 is in the middle by then.
TEST(AvatarHome, KeepsToTheAvatarThatWasTappedWhileTheCarouselGlides) {
  AtAvatarHome game(Veteran);
  game.goTo(2);
  game.settles = false;
  game.tap("avatar_left/btn_arrow_l");
  game.tap("btn_avatar_del");
  ASSERT_EQ(avatarHome()->GetAvatarActiveSlot(), 2) << "it has to glide still";
  game.settles = true;
  game.until([] { return avatarHome()->GetAvatarActiveSlot() == 1; });
  game.answer({Dialog::AVATAR_TOP_DELETE, {"アバター2"}});
  game.until([&] { return !gdUserData::Avatar().GetAvatar(2); });
  game.settle();
  game.answer({Dialog::AVATAR_TOP_DELETE_SCCESS, {"アバター2"}});
  EXPECT_FALSE(game.shows("avatar0/btn_new"));
  EXPECT_TRUE(game.shows("avatar1/btn_new"));
  EXPECT_FALSE(game.shows("btn_avatar_del"));
  game.checkStore();
}

// The same for a name: slot 2 is in the middle when the text is entered, yet the request has to
// carry avatar_no 1.
TEST(AvatarHome, RenamesTheAvatarThatWasTappedWhileTheCarouselGlides) {
  AtAvatarHome game(Veteran);
  game.settles = false;
  game.tap("avatar_left/btn_arrow_r");
  game.tap("ui_avatar_top(Clone)/main_window/bg");
  ASSERT_EQ(avatarHome()->GetAvatarActiveSlot(), 1) << "it has to glide still";
  game.settles = true;
  game.until([] { return avatarHome()->GetAvatarActiveSlot() == 2; });
  write(game, "input", "ソラ");
  game.look("avatars/rename");
  game.answer();
  EXPECT_THAT(game.asked(endpoints::AvatarName), ElementsAre(R"({"avatar_no":1,"name":"ソラ"})"));
}

// The first reply is held back until the home gives up waiting. The retry asks for an avatar that
// may be gone by then, and still has to end in one success.
TEST(AvatarHome, DeletesAfterALostReply) {
  AtAvatarHome game(Veteran);
  game.goTo(2);
  Token slow = game.hold(endpoints::AvatarDelete);
  game.tap("btn_avatar_del");
  game.look("avatars/delete");
  game.answer(Dialog::AVATAR_TOP_DELETE);
  game.until([&] { return !game.asked(endpoints::AvatarDelete).empty(); });
  game.pass(TimeSpan::seconds(61));
  slow.drop();
  EXPECT_THAT(game.dialog(), HasSubstr("返事がとどきません"));
  game.answer();
  game.look("avatars/deleted");
  game.answer({Dialog::AVATAR_TOP_DELETE_SCCESS, {"アバター2"}});
  EXPECT_THAT(game.asked(endpoints::AvatarDelete), SizeIs(2));
  game.checkStore();
}

TEST(AvatarHome, LetsAnAvatarBeHeldBackUntilTheLastFrame) {
  AtAvatarHome game(Veteran);
  game.beginDeleting("アバター1");
  game.look("avatars/delete_countdown");
  game.until([&] { return game.dialog().find("あと1秒") != std::string::npos; });
  // The time runs out in the very frame of the tap.
  game.settles = false;
  Vec2 button;
  for (const auto& [object, point] : sight::targets())
    if (object->name() == "btn_dialog_c") button = point;
  Input::get().fingerDown(1, button);
  game.frames();
  Input::get().fingerUp(1, button);
  game.resume(2);
  game.frames(60);
  game.settles = true;
  // The countdown's loop looks at IsClosing before the time left, so the tap counts and no request
  // goes out.
  EXPECT_THAT(game.asked(endpoints::AvatarDelete), IsEmpty());

  // This time nobody holds the avatar back, but the deletion is refused with a dialog, and the
  // avatar has to stay in the data.
  game.beginDeleting("アバター1");
  game.until([&] { return game.dialog().find("交代") != std::string::npos; });
  game.look("avatars/delete_refused");
  game.answer();
  EXPECT_TRUE(gdUserData::Avatar().GetAvatar(1));
  game.checkStore();
}

TEST(AvatarMaking, BeginsInTheMiddleOfGrowthToo) {
  AtAvatarHome game(Newcomer);
  EXPECT_FALSE(UIAvatarUtility::GetNewAvatar());
  writeScript(game, Resource::dokidoki_quiz_bbq, {});
  game.tap("avatar_left/btn_powerup");
  game.reach(HomeState::Growth);
  avatarHome()->run(avatarHome()->UpdatePowerup2MakeCloseTop(2));
  game.reach(HomeState::Divination);
  game.divine();
  game.settle();
  ASSERT_TRUE(UIAvatarUtility::GetNewAvatar());
  EXPECT_TRUE(game.shows("GameObject/avatar1"));
  game.confirm(2);
  game.reach(HomeState::Top);
  // The active slot was 1 when the growth began, so UpdatePowerup2MakeCloseTop itself has moved it
  // to 2.
  EXPECT_EQ(UIAvatarUtility::GetAvatarActiveSlotNo(), 2);
  game.checkStore();
}

TEST(AvatarMaking, NeedsRoomForTwoPieces) {
  AtAvatarHome game(Newcomer);
  game.goTo(2);
  for (const auto [room, dialog] :
       {std::pair{1, Dialog::AVATAR_TOP_MAKE_ITEM_OVER}, std::pair{2, Dialog::AVATAR_TOP_MAKE_NEW}}) {
    // With n pieces the limit is first n + 1, which n + 2 exceeds, and then n + 2, which is just
    // enough. Either way the home ends in Top, the second time because the player says no.
    game.change(
        [=](server::Call& call) { call.player.u_status.equip_max = call.player.u_equip.size() + room; });
    game.tap("avatar1/btn_new");
    game.look(room == 1 ? "avatars/make_no_room" : "avatars/make_new");
    game.answer(dialog, room == 1 ? Playing::Yes : Playing::No);
    EXPECT_EQ(avatarHome()->state(), HomeState::Top);
  }
}

TEST(AvatarMaking, BeginsAnewAfterItWasGivenUp) {
  AtAvatarHome game(Newcomer);
  game.beginMaking(2);
  // The empty script gives no usable type. The making goes on with the default one, which is
  // avatar_qel_type_id 1 in the request below.
  EXPECT_THAT(game.warnings, Contains(HasSubstr("no power type")));
  game.choose(2, "ic_05/icon");
  game.choose(3, "ic_03/icon");
  game.tap("btn_page2");
  const auto slot = game.find("GameObject/avatar1")->get<UIAvatarLeftSlot>();
  slot->run(slot->RoutineMakeTexture());  // as when the three pictures are late
  EXPECT_EQ(game.drawnIn(2).face, 11);
  game.back();
  game.answer(Dialog::AVATAR_MAKE_CANCEL, Playing::No);
  game.back();
  game.look("avatars/make_cancel");
  game.answer(Dialog::AVATAR_MAKE_CANCEL);
  game.reach(HomeState::Top);
  EXPECT_TRUE(game.reaches("btn_menu"));

  game.beginMaking(2);
  EXPECT_TRUE(game.shows("page1") && !game.shows("btn_step_arrow_l"));
  game.tap("btn_step_arrow_r");
  EXPECT_TRUE(game.shows("page2/ic_00/icon/…/check"));
  game.choose(3, "ic_01/icon");
  game.confirm(2);
  game.reach(HomeState::Top);
  // Nothing of the first attempt may be in the request: the face drawn then was 11, and here it is
  // 1.
  EXPECT_THAT(game.asked(endpoints::AvatarCreate),
              ElementsAre(toJson(AvatarCreateRequestBody{
                  .avatar_no = 2, .avatar_qel_type_id = 1, .face = 1, .equip_id1 = 2, .equip_id3 = 6})));
}

// Back is pressed twice, while the question closes and during Sending. Neither may cancel the
// making or leave a dialog open.
TEST(AvatarMaking, CantBeTouchedOnItsWayAndMakesOneAvatarAfterALostReply) {
  AtAvatarHome game(Newcomer);
  const std::size_t pieces = gdUserData::Equipment().Equipment.size();
  game.beginMaking(3);
  Token slow = game.hold(endpoints::AvatarCreate);
  game.tap("btn_ok");
  game.look("avatars/make_confirm");
  game.settles = false;
  game.answer(Dialog::AVATAR_MAKE_CONFIRM);
  game.back();  // while the question is still closing
  game.settles = true;
  game.reach(HomeState::Sending);
  game.look("avatars/make_sending");
  game.back();
  EXPECT_EQ(game.dialog(), "");
  for (const char* button : {"btn_ok", "page1/ic_01/icon", "btn_back"}) EXPECT_FALSE(game.reaches(button));
  game.pass(TimeSpan::seconds(61));
  slow.drop();
  EXPECT_THAT(game.dialog(), HasSubstr("返事がとどきません"));
  game.answer();
  game.reach(HomeState::Top);
  // Two requests, but one new avatar and two new pieces: the repeated one mustn't be carried out
  // again.
  EXPECT_THAT(game.asked(endpoints::AvatarCreate), SizeIs(2));
  EXPECT_THAT(gdUserData::Avatar().Character, SizeIs(2));
  EXPECT_THAT(gdUserData::Equipment().Equipment, SizeIs(pieces + 2));
  game.checkStore();
}

// As by a link from outside.
TEST(AvatarMaking, LeavesNothingBehindWhereverItIsLeft) {
  AtAvatarHome game(Newcomer);
  const std::function<void()> ways[] = {[&] { game.beginQuiz(2); }, [&] { game.beginDivination(2); },
                                        [&] { game.beginMaking(2); }};
  // Leaves in the middle of the quiz, the divination and the making in turn. The view holds header
  // buttons and at times the screen; destroying it has to drop those tokens, or the next screen
  // could not be used.
  for (const auto& begin : ways) {
    begin();
    game.open(View::UIGiftBoxView);
    game.frames(15);
    EXPECT_FALSE(game.find("lumoskry/…/root"));
    EXPECT_TRUE(game.reaches("btn_menu") && game.reaches("btn_back"));
    game.back();
    ASSERT_EQ(game.view(), View::UIAvatarView);
    EXPECT_TRUE(game.reaches("avatar1/btn_new"));
  }
}

TEST(AvatarMaking, ShowsEachChoice) {
  AtAvatarHome game(Newcomer);
  game.beginMaking(2);
  for (int step = 1; step <= 6; ++step) {
    game.tap(formatText("page{0}/{1}ic_01/icon", step, step == 4 ? "hair/" : ""));
    if (step == 5) {
      const auto sample = Contains(testing::AnyOf("BattleStart", "GameStart", "CreateAvatar"));
      // Choosing a voice plays no sample; btn_resson does, and any of the three will do.
      EXPECT_THAT(Mixer::get().sounding(), testing::Not(sample));
      game.tap("btn_resson");
      EXPECT_THAT(Mixer::get().sounding(), sample);
    }
    game.look(formatText("avatars/make_step{0}", step));
    if (step < 6) game.tap("btn_step_arrow_r");
  }
  EXPECT_FALSE(game.shows("btn_step_arrow_r"));
}

TEST(AvatarMaking, LeadsANewPlayerFromTheQuizIntoTheFirstBattle) {
  // Starts at the title without a player, so the home opens with no avatar and goes straight to
  // the quiz.
  AtAvatarHome game;
  passCaution(game);
  game.tap("btn_title01");
  introduce(game, "ソラ");
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
  arriveIn(game, bsScene::HOME);

  Pupil pupil(game);
  const QelQuiz quiz = game.answerTheQuiz();
  ASSERT_THAT(quiz.QuizSelected, SizeIs(7));
  game.touchUntil([] { return avatarHome()->state() == HomeState::Divination; });
  game.back();
  game.divine();
  pupil.followUntil([&] { return Pupil::counter() == 3 && game.reaches("btn_ok"); }, 900);
  game.settles = true;
  // With no avatar yet the making can't be given up, so back opens no question and the header's
  // buttons stay away.
  game.back();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_FALSE(game.shows("btn_back") || game.shows("btn_menu"));

  const std::pair<int, const char*> choices[] = {
      {1, "ic_01/icon"},      {1, "ic_03/icon"},     {2, "ic_06/icon"}, {3, "btn_page2"}, {3, "ic_04/icon"},
      {4, "hair/ic_07/icon"}, {4, "eye/ic_02/icon"}, {5, "ic_05/icon"}, {6, "ic_02/icon"}};
  for (const auto& [step, button] : choices) game.choose(step, button);
  game.look("avatars/make_first");
  const AvatarLook chosen = game.drawnIn(1);

  // The first request fails and the making resumes. Confirming again without a change has to send
  // the same body, which is why the expected one stands twice below.
  game.failNext(endpoints::AvatarCreate, {.status = 452});
  game.confirm(1);
  game.answer();
  EXPECT_EQ(game.drawnIn(1), chosen);
  game.confirm(1);

  // The type is worked out from the answers that the test itself has noted, not taken from the
  // home.
  AvatarCreateRequestBody expected{.avatar_no = 1,
                                   .avatar_qel_type_id = static_cast<std::uint8_t>(quiz.CalcQelType()),
                                   .voice = 5,
                                   .body = 1,
                                   .face = 12,
                                   .hair = 6,
                                   .hair_color = 7,
                                   .eyes_color = 2,
                                   .equip_id1 = 4,
                                   .equip_id3 = 7};
  for (const auto [quiz_id, choice] : quiz.QuizSelected) expected.quiz_list.push_back({quiz_id, choice});
  EXPECT_THAT(game.asked(endpoints::AvatarCreate), ElementsAre(toJson(expected), toJson(expected)));
  EXPECT_EQ(AvatarLook(*gdUserData::Avatar().GetAvatar(1)), chosen) << "it wears the two pieces";
  game.checkStore();

  game.settles = false;
  // After the making the home itself hands over to the first battle, through the callback in
  // UpdateMake2TopOpenTop.
  pupil.followUntil([] { return bsSceneManager::Instance()->Current == bsScene::BATTLE; }, 1500);
  EXPECT_EQ(Pupil::counter(), 5);
}

TEST(AvatarHome, SeesAnAvatarComeGrowAndGo) {
  AtAvatarHome game(Newcomer);
  // Returns a copy read anew at each call, so it shows the data after the latest change.
  const auto second = [] { return *gdUserData::Avatar().GetAvatar(2); };
  const auto grow = [&](const std::string& tab, std::initializer_list<std::pair<int, int>> steps) {
    game.tap("avatar_left/btn_powerup");
    game.reach(HomeState::Growth);
    game.tap(tab == "tab_qel" ? "main_window/tab/btn_qelkeitou" : "main_window/tab/btn_status");
    // Each pair is a row and the number of taps on its plus: {2, 12} taps 12 times in row 2.
    for (const auto [row, count] : steps)
      for (int i = 0; i < count; ++i) game.tap(formatText("{0}/status{1:D2}/btn_plus", tab, row));
    game.tap(tab + "/btn_ok");
    game.reach(HomeState::Top);
  };
  game.beginMaking(2);
  game.choose(2, "ic_03/icon");
  game.confirm(2);
  game.reach(HomeState::Top);
  const std::string asMade = game.text("ui_avatar_top(Clone)");
  game.rename("ソラ");
  game.answer({Dialog::AVATAR_TOP_NAME_CHANGE, {"ソラ"}});

  grow("tab_status", {{2, 12}});
  EXPECT_EQ(second().inc_basic_status.Speed, 12);
  // Of 20 points 12 are spent, which leaves 8.
  EXPECT_EQ(second().pt_basic, 20u - 12);
  EXPECT_TRUE(game.find("GameObject/avatar1")->get<UIAvatarRender>()->IsAnimation());
  grow("tab_qel", {{0, 1}, {3, 1}});
  EXPECT_EQ(second().inc_qel_status_lv.Enhance + second().inc_qel_status_lv.Conjure, 2);
  game.checkStore();
  const std::string shown = game.text("ui_avatar_top(Clone)");
  game.change([](server::Call&) {});
  game.swipe({120, 200}, {300, 0});
  game.until([] { return avatarHome()->GetAvatarActiveSlot() == 1; });
  game.goTo(2);
  EXPECT_EQ(game.text("ui_avatar_top(Clone)"), shown);

  // The avatar is held back three times, by the button, by back and by a tap beside the dialog.
  // The fourth time the countdown runs out, so there is one request in all.
  game.beginDeleting("ソラ");
  game.answer(Dialog::AVATAR_TOP_DELETE_COUNT);
  game.beginDeleting("ソラ");
  game.back();
  EXPECT_EQ(game.dialog(), "");
  game.beginDeleting("ソラ");
  game.press({20, 400});
  EXPECT_EQ(game.dialog(), "") << "a tap beside it holds the avatar back, too";
  game.beginDeleting("ソラ");
  game.until([] { return !gdUserData::Avatar().GetAvatar(2); });
  game.settle();
  game.answer({Dialog::AVATAR_TOP_DELETE_SCCESS, {"ソラ"}});
  EXPECT_THAT(game.asked(endpoints::AvatarDelete), SizeIs(1));

  game.beginMaking(2);
  game.confirm(2);
  game.reach(HomeState::Top);
  // Slot 2 starts from nothing again: the name given and the points spent belonged to the deleted
  // avatar.
  EXPECT_EQ(game.text("ui_avatar_top(Clone)"), asMade);
  EXPECT_EQ(game.drawnIn(2).hair, 0);
  game.checkStore();
}
