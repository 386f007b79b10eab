/*
 * Plays battles through a Staging, frame by frame, and checks what can be seen meanwhile: banners,
 * poses, curtains, stories, lessons and the pictures behind the fighters. A test shapes its battle
 * through table rows, BattleData and Fighting::result(), enters it, and then waits for a state
 * such as InGame::mode or a named object before it looks. Because prepare fills the result and the
 * avatars, changes to those come after it and, where the opening depends on them, before enter.
 * The endings are also run singly as tasks of InGame::Wave, without fighting a battle to its end.
 */
#include "game/battle/stage/staging/BattleWave.h"

#include <gmock/gmock.h>

#include "app/scene/bsSceneManager.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/battle/Staging_test.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/Util.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "game/tutorial/gsTutorial.h"
#include "server/Call.h"
#include "tables/ResourceId.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_Resource.h"
#include "tests/tools/Scripts.h"
#include "ui/view/cmnUIManager.h"
#include "ui/widgets/UICommonButton.h"

namespace btl {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using enum EBattleMode;
using Names = std::vector<std::string>;
using Anim = BattleCharacter::Anim;
using Mode = InGame::GameMode;

bool isLeaving() { return bsSceneManager::Instance()->Next == bsScene::HOME; }
bool isPlaying() { return InGame::mode == Mode::Play; }

// The party plays by itself and wins with every blow.
void prepareWalkover(Staging& game, int mission) {
  // ASSERT_EQ needs a function that returns void, and when it fails it leaves only this helper,
  // not the test that called it.
  ASSERT_EQ(game.prepare(mission), std::nullopt);
  BattleData::IsAutoMode() = true;
  // Only team 1 is made stronger, and before the battle is entered, since these are the prepared
  // avatars.
  for (SBattleAvatar& fighter : BattlePrepare::I().avatars)
    if (fighter.team() == 1) fighter.param.equipAttack = 50'000;
}

// The banners in the order of their coming.
Names bannersUntil(Staging& game, const std::function<bool()>& condition) {
  // last keeps the object seen under each name. A banner that stays for many frames is therefore
  // listed once, while a new object of the same name is listed again: two curtains give
  // "battle_wave" twice. The memory lasts for one call only, so a banner still up from before the
  // call is listed as new.
  Names seen;
  std::map<std::string, Ref<SceneObject>> last;
  game.until(
      [&] {
        // The scan comes before the condition, so a banner that appears in the very last frame
        // still counts. Those that come in the same frame are listed in the order of these names.
        for (const char* name : {"battle_start", "battle_wave", "battle_wave_next", "battle_wave_last",
                                 "boss_warning", "mission_clear"})
          if (const auto banner = Staging::shown(name); banner && std::exchange(last[name], banner) != banner)
            seen.push_back(name);
        return condition();
      },
      Fighting::longest);
  return seen;
}

// holds may also be a pointer to a member, such as &BattleCharacter::IsSeen, because std::function
// invokes it on the character.
int countOf(ETeamID team, const std::function<bool(const BattleCharacter&)>& holds) {
  return static_cast<int>(
      std::ranges::count_if(InGame::CM->GetFrontCharacters(team), [&](auto& one) { return holds(*one); }));
}
int playing(ETeamID team, Anim anim) {
  // A fighter in standby counts as waiting, whatever PlayingAnim says, so checks for Anim::Wait
  // find both.
  return countOf(team, [=](auto& one) {
    return (one.animControl.IsPlayingStandby() ? Anim::Wait : one.animControl.PlayingAnim()) == anim;
  });
}

TEST(BattleWave, TheOpeningSaysWhatKindOfBattleItIs) {
  // The number of waves and the boss change the banner only in a single battle. A boss at the end
  // of several waves still opens with battle_start; when his wave is the only one, his warning
  // takes precedence over battle_wave_last.
  const struct {
    EBattleMode mode;
    bool isOneWave, withBoss;
    const char* banner;
  } cases[] = {{eSingleBattle, false, true, "battle_start"},
               {eSingleBattle, true, false, "battle_wave_last"},
               {eSingleBattle, true, true, "boss_warning"},
               {ePvPBattle, true, false, "battle_start"},
               {eGuildBattle, true, true, "battle_start"}};
  Staging game;
  auto& missions = gdTable::Instance()->Mission;
  // The PvP and guild cases run on the proxy of single battles too, so only BattleMode makes them
  // differ.
  CBattleProxyFactory::standIn = [] { return std::make_unique<CBattleProxy_Single>(); };
  for (const auto& [mode, isOneWave, withBoss, banner] : cases) {
    SCOPED_TRACE(banner);
    // A copy, not a reference: the row in the table is replaced below, and this one is needed to
    // put it back.
    const auto row = *missions.Item(Fighting::missionOf(withBoss ? 3 : 2, withBoss));
    ASSERT_EQ(game.prepare(row.mission_id), std::nullopt);
    if (isOneWave) {
      auto shortened = row;
      shortened.wave = 1;
      missions.AddParam(shortened);
      // prepare has already listed all the waves, so the list is cut to match the shortened row.
      // The last id is kept because the boss, if there is one, is in the last wave.
      Fighting::result().mission_wave_ids = {Fighting::result().mission_wave_ids.back()};
    }
    BattleData::BattleMode = mode;
    game.enter();

    // The foes of a guild come with the party; all others are waiting already.
    Names banners = bannersUntil(game, [] { return InGame::mode == Mode::FadeIn; });
    EXPECT_EQ(countOf(ETeamID::eRed, &BattleCharacter::IsSeen) == 0, mode == eGuildBattle);
    // This second call remembers nothing of the first, so a banner that was up across both would
    // be listed twice and fail the check.
    std::ranges::copy(bannersUntil(game, isPlaying), back_inserter(banners));
    EXPECT_THAT(banners, ElementsAre(banner));
    EXPECT_EQ(countOf(ETeamID::eUnknown, std::not_fn(&BattleCharacter::IsSeen)), 0);
    game.leave();
    // The full row goes back, so that the next case finds the mission with all its waves.
    missions.AddParam(row);
  }
}

TEST(BattleWave, TheCurtainHidesEachChangeAndABossHasAWarningInPlaceOfABanner) {
  Staging game(Veteran);
  prepareWalkover(game, Fighting::missionOf(3, true));
  game.enter();
  game.until([] { return InGame::mode == Mode::FadeIn; });
  game.frames(14);
  game.glimpse("opening_entrance");
  game.untilShown("battle_start");
  game.frames(20);
  game.glimpse("opening");

  // The reference is kept to follow this one curtain: first that it has stopped moving when the
  // foes change, then that it is gone when play begins.
  const auto curtain = game.untilShown("battle_wave");
  game.frames(21);
  game.glimpse("curtain");
  // battle counts from 0, so 1 is the second wave. The wait ends in the first frame that has it,
  // which makes the next line a check of the very moment of the change.
  game.until([] { return Fighting::slot(0).battle == 1; });
  EXPECT_FALSE(curtain->get<BattleUIEffect>()->isPlaying()) << "the foes came before it had closed";
  game.until([] { return playing(ETeamID::eBlue, Anim::Instep) > 0; });
  game.frames(16);
  game.glimpse("next_wave");
  game.untilPlaying();
  // A reference turns false once its object is destroyed.
  EXPECT_FALSE(curtain);
  EXPECT_TRUE(InGame::Variables->sspEffectParent->isActive());
  // Nobody may be left unseen or away from their place. Only x and y are compared, so a difference
  // in depth is allowed.
  EXPECT_EQ(countOf(ETeamID::eUnknown,
                    [](auto& one) { return !one.IsSeen() || one.position().xy() != one.originalPos.xy(); }),
            0);

  // bannersUntil starts with an empty memory and would list this banner first if it were still up.
  game.until([] { return !Staging::shown("battle_wave_next"); });
  EXPECT_THAT(Mixer::get().sounding(), Contains("BGM006_MISSIONBATTLE1"));
  // The third wave is set up behind the curtain, before the warning comes. Waiting for play as
  // well keeps the scan going until the warning has been seen.
  EXPECT_THAT(bannersUntil(game, [] { return Fighting::slot(0).battle == 2 && isPlaying(); }),
              ElementsAre("battle_wave", "boss_warning"));
  EXPECT_THAT(Mixer::get().sounding(), Contains("BGM008_BOSSBATTLE1"));
  EXPECT_THAT(bannersUntil(game, isLeaving), ElementsAre("mission_clear"));
  EXPECT_EQ(InGame::getProxy()->getLastWaveType(), SBattleInfo::ELastWaveType::eLastBoss);
}

TEST(BattleWave, MissingBannersHoldNobodyUp) {
  Staging game;
  // battle_wave_last is not among them, because a mission that ends with a boss shows the warning
  // instead.
  for (const std::uint32_t id : {Resource::battle_start, Resource::battle_wave, Resource::battle_wave_next,
                                 Resource::boss_warning, Resource::mission_clear}) {
    // The row is copied and changed before the battle is prepared. Its new path leads to no
    // layout, so the banner cannot be loaded.
    auto row = *gdTable::Instance()->Resource.Item(id);
    row.path = "UI/lost.xml";
    gdTable::Instance()->Resource.AddParam(row);
  }
  prepareWalkover(game, Fighting::missionOf(3, true));
  game.enter();
  // Getting home is what counts here: if the staging waited for a banner that never came, the
  // condition would stay false.
  EXPECT_THAT(bannersUntil(game, isLeaving), IsEmpty());
  EXPECT_EQ(Fighting::result().clearWave, 3);
}

TEST(BattleWave, EachEndingHasItsBannerAndItsPoses) {
  const auto win = [] { return InGame::Wave->MissionWin({}); };
  const auto lose = [] { return InGame::Wave->MissionFailed(false); };
  const auto escape = [] { return InGame::Wave->MissionFailed(true); };
  // end is a plain function pointer, which the lambdas above convert to only as long as they
  // capture nothing.
  const struct {
    EBattleMode mode;
    Task<> (*end)();
    std::string banner;
    Anim party, foes;
    bool isFinished = true;
  } cases[] = {{eSingleBattle, win, "mission_clear", Anim::Win, Anim::Weakness},
               {eSingleBattle, lose, "mission_failed", Anim::Wait, Anim::Wait},
               {eSingleBattle, escape, "mission_failed", Anim::Wait, Anim::Wait, false},
               {ePvPBattle, win, "win", Anim::Win, Anim::Weakness},
               {eGuildBattle, lose, "lose", Anim::Weakness, Anim::Win}};
  Staging game(Veteran);
  game.startStill();
  // All cases share one battle. The last banner has to be gone and everyone back to waiting, or
  // the poses of one ending could pass for those of the next.
  const auto untilClear = [&] {
    game.until([] { return InGame::Variables->guiEffectParent->childCount() == 0; });
    for (const auto& character : InGame::CM->GetFrontCharacters(ETeamID::eUnknown)) character->MotionWait();
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.banner);
    untilClear();
    BattleData::BattleMode = one.mode;
    // The flag starts as the opposite of what is expected, so the ending itself must set it: a
    // defeat turns false into true, an escape turns true into false.
    Fighting::result().isBattleFinised = !one.isFinished;
    const Running ending = InGame::Wave->run(one.end());
    // Banner and poses are looked at while the ending is under way; only afterwards does the test
    // wait for the task to finish.
    game.frames(50);
    EXPECT_TRUE(Staging::shown(one.banner));
    EXPECT_EQ(playing(ETeamID::eBlue, one.party), 5);
    EXPECT_EQ(playing(ETeamID::eRed, one.foes), 5);
    game.glimpse("ending_" + one.banner);
    game.until([&] { return ending.finished(); });
    EXPECT_EQ(Fighting::result().isBattleFinised, one.isFinished);
  }
  // These two are played straight on InGame::Effect, not through a task of BattleWave.
  for (const auto& [name, play] :
       {std::pair{"draw", &BattleEffect::PlayDraw}, {"time_up", &BattleEffect::PlayTimeUp}}) {
    untilClear();
    (*InGame::Effect.*play)();
    game.frames(25);
    game.glimpse(std::string("ending_") + name);
  }
}

// It shows its number until it is told to go on.
std::uint32_t writeNumberedScript(Staging& game, std::uint32_t resourceId, int number) {
  // The last command holds the script, so its number stays on the screen until a test sets
  // gsTutorial::AdvNext. The id that comes back can go straight into a wave's row.
  return writeScript(game, resourceId,
                     {{"AdvInitialize", {1}}, {"AdvMsgNumber", {number}}, {"TutorialWaitExternalOperation"}});
}
// Two scripts at once give two entries, so a check for exactly one number also proves that no
// other is running.
Names scriptsUnderWay() {
  Names numbers;
  for (const auto& label : cmnUIManager::Gui2d()->getAllInChildren<Label>())
    if (label->object()->name() == "q_win_label_00") numbers.push_back(label->text());
  return numbers;
}

TEST(BattleWave, StoriesHaveTheScreenToThemselves) {
  Staging game;
  prepareWalkover(game, Fighting::missionOf(2));
  // The first wave gets script 1 for its start and 2 for its end, the second 3 and 4. The comma
  // comes after the assignment, so the number rises only once the script with it has been written.
  for (int number = 1; const std::uint32_t id : Fighting::result().mission_wave_ids) {
    auto wave = *gdTable::Instance()->MissionWave.Item(id);
    for (auto* script : {&wave.start_script, &wave.end_script})
      *script = writeNumberedScript(game, firstUnusedResource + number, number), ++number;
    gdTable::Instance()->MissionWave.AddParam(wave);
  }
  game.showsScenes = true;
  // Waits for a story, checks what it hides and sends it on. It returns only when the number has
  // gone, or the next call would find the same story again.
  const auto watch = [&](const std::string& number) {
    game.until([] { return !scriptsUnderWay().empty(); }, Fighting::longest);
    game.frames(10);
    EXPECT_THAT(scriptsUnderWay(), ElementsAre(number));
    const BattleVariables& scene = *InGame::Variables;
    EXPECT_FALSE(scene.btlCmn->isActive() || scene.gaugeParent->isActive());
    EXPECT_FALSE(Staging::shown("battle_wave") && Staging::shown("battle_wave")->isActive());
    EXPECT_EQ(scene.spriteAnimCamera->isEnabled(), number != "4") << "only an ending hides the fighters";
    gsTutorial::AdvNext = true;
    game.until([] { return scriptsUnderWay().empty(); });
  };
  // The opening is expected to move this step on to 6, which the wait after the first story looks
  // for.
  gdUserData::General().SetTutorialInit(5);
  game.enter();
  watch("1");
  game.until([] { return gdUserData::General().TutorialInit() == 6; });
  gsTutorial::DecideToFinishFirstTutorial();  // or its lesson would follow
  game.untilPlaying();
  EXPECT_TRUE(InGame::Variables->btlCmn->isActive());
  // Script 2, the end of the first wave, must not run: only the last wave's end is told. If it did
  // run, this call would find "2" in place of "3".
  watch("3");
  watch("4");
  game.untilLeft();
  EXPECT_TRUE(InGame::Wave->hasEndADV);

  // A wave that the lists lack has none.
  const auto endWave = [&](int battle) {
    const Running ending = InGame::Wave->run(InGame::Wave->MissionWin({.battle = battle}));
    game.until([&] { return ending.finished(); });
    return InGame::Wave->hasEndADV;
  };
  game.leave();
  game.showsScenes = false;
  BattleData::IsAutoMode() = false;
  game.start(Fighting::missionOf(2));
  BattleData::TimerSpeed = 0;
  // The only wave listed has no row in the table. Battle 0 thus finds an id without a row, and
  // battle 1 lies beyond the end of the list; both must finish without a story.
  Fighting::result().mission_wave_ids = {987654};
  EXPECT_FALSE(endWave(0));
  EXPECT_FALSE(endWave(1));
}

TEST(BattleTutorial, MarksTheButtonsThatExistAndRunsEachScriptOnce) {
  // Newcomer fills the player first, and the step is set over it.
  Staging game([](server::Call& call) { Newcomer(call), call.player.tutorial_init = 6; });
  prepareWalkover(game, Fighting::missionOf(2));
  BattleData::IsAutoMode() = true;
  writeNumberedScript(game, Resource::tu1st_battle_ingame1_bbq, 1);
  writeNumberedScript(game, Resource::tu1st_battle_ingame2_bbq, 2);
  game.enter();
  game.until([] { return InGame::mode == Mode::FadeIn; });

  // Looked up after the scene is built but before the lesson starts at play. The extra button has
  // to exist by then, to show that the lesson doesn't mark buttons it doesn't know.
  const auto attack = game.find("btn_attack"), card = game.find("btn_card"),
             other = SceneObject::create("btn_other", InGame::Variables->btlCmnTop);
  other->add<UIButtonEx>();
  const auto onAuto = game.find("btn_auto")->get<UICommonButton>(),
             speed = game.find("btn_speed")->get<UICommonButton>();
  // Fast speed and auto mode are both on beforehand, so finding them off below proves that the
  // lesson reset them.
  BattleUI::ApplySpeed(BattleData::FAST);

  game.untilPlaying();
  EXPECT_THAT(scriptsUnderWay(), ElementsAre("1"));
  EXPECT_TRUE(card->get<BattleTutorialButton>() && other->get<UICommonButton>());
  EXPECT_FALSE(other->get<BattleTutorialButton>());
  EXPECT_FALSE(BattleData::IsAutoMode());
  EXPECT_EQ(BattleData::SpeedMode, BattleData::NORMAL);
  EXPECT_FALSE(std::ranges::any_of(Fighting::slot(0).fighters(),
                                   [](auto& one) { return one.team() == 1 && one.param.isAutoMode; }));

  // They stay dark, also when a script allows all buttons.
  for (const auto& button : {onAuto, speed}) {
    // Enabling them must not last: within these frames they are switched off again. Each widget in
    // the button is checked, so that no icon or text stays bright.
    button->setEnabled(true);
    game.frames(10);
    EXPECT_FALSE(button->isEnabled());
    for (const auto& widget : button->object()->getAllInChildren<Widget>(false))
      EXPECT_LT(widget->color().r, 0.7f) << widget->object()->name();
  }

  // Set here so that the check below can show it being cleared by the second lesson. Auto mode
  // then fights the first wave without a tap.
  attack->get<BattleTutorialButton>()->IsScriptEnabled = true;
  game.setAuto(true);
  game.until([] { return Fighting::slot(0).battle == 1 && isPlaying(); }, Fighting::longest);
  // Nobody sent the first script on, so it is still there beside the second. A script that ran
  // twice would add a third entry.
  EXPECT_THAT(scriptsUnderWay(), ElementsAre("1", "2"));
  EXPECT_EQ(gdUserData::General().TutorialInit(), 7);
  EXPECT_FALSE(attack->get<BattleTutorialButton>()->IsScriptEnabled);
  EXPECT_FALSE(onAuto->isEnabled());

  game.leave();
  // With the tutorial past these lessons, a new battle has neither scripts nor marked buttons.
  gdUserData::General().SetTutorialInit(20);
  game.start(Fighting::missionOf(2));
  EXPECT_THAT(scriptsUnderWay(), IsEmpty());
  EXPECT_FALSE(InGame::Variables->btlCmn->getInChildren<BattleTutorialButton>());
}

TEST(Places, EachHasAllItsPicturesAndNoZoomFindsAnEdge) {
  Staging game(Veteran);
  game.startStill();
  const Ref<SceneObject> exe = InGame::Game->object();
  // "place" is a child inside the loaded prefab, so its parent is what has to be destroyed and
  // replaced.
  Ref<SceneObject> place = exe->findInChildren("place")->parent();
  for (int number = 1; number <= 23; ++number) {
    // Pads to three digits: 7 gives "1007", and without its first character "007".
    const std::string digits = std::to_string(1000 + number).substr(1);
    place->destroy();
    place = BattleResource::LoadPrefab(Table::resourceId("bg_map_" + digits), false, exe);
    ASSERT_TRUE(place) << digits;
    for (const auto& picture : place->getAllInChildren<Picture>()) EXPECT_TRUE(picture->texture()) << digits;
    game.frames(90);
    game.glimpse("places/" + digits);
  }

  // Farther than the cameras ever go: close up on those who stand at the ends, and shaken.
  const auto camera = InGame::Variables->bgCamera;
  // The last place loaded, 023, is the one measured. Its extent runs from the lower left corner of
  // the ground to the upper right corner of the sky.
  const auto sky = place->findInChildren("sky"), ground = place->findInChildren("ground");
  const Vec2 least = ground->position().xy() - ground->get<Picture>()->size() / 2;
  const Vec2 most = sky->position().xy() + sky->get<Picture>()->size() / 2;
  for (const auto& character : InGame::CM->GetFrontCharacters(ETeamID::eUnknown))
    for (const Vec3 offset : {Vec3{}, Vec3{0, 100}}) {
      // Back to the full view at once, so that each zoom starts from the same state.
      Util::ZoomOut(0);
      game.frames();
      Util::ZoomIn(character->position() + offset, 1.4f, 0.15f);
      // The view is checked in each of these frames, so the way to the fighter counts as well as
      // the end of it.
      for (int frame = 0; frame < 5; ++frame) {
        game.frames();
        const Vec2 at = camera->object()->worldPosition().xy();
        // Half the view for a screen of 4:3, with 8 more on each side for the shaking. A
        // viewHeight of 600 gives 300 * 4/3 + 8 = 408 across and 308 up.
        const Vec2 reach = Vec2{4 / 3.f, 1} * (camera->viewHeight / 2) + Vec2{8, 8};
        EXPECT_TRUE(at.x - reach.x >= least.x && at.x + reach.x <= most.x && at.y - reach.y >= least.y &&
                    at.y + reach.y <= most.y);
      }
    }
}

}  // namespace
}  // namespace btl
