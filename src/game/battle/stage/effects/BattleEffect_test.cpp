/*
 * Plays effects in a running battle and compares what appears under the stage's and the GUI's
 * effect parents with expected names, places and texts. The fixture freezes the turn and waits
 * until the opening effects and locks have gone, so that the lists hold a test's own effects.
 * Durations are bracketed by frame counts, with one check before an end and one after it. The
 * later tests use the same scene for zoom, colour, pool and shake.
 */
#include "game/battle/stage/effects/BattleEffect.h"

#include <gmock/gmock.h>

#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleUICameraShake.h"
#include "game/battle/stage/effects/Buff.h"
#include "game/battle/stage/effects/EasyPool.h"
#include "game/battle/stage/effects/EffectTable.h"
#include "game/battle/stage/effects/Util.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Sight.h"

namespace btl {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Names = std::vector<std::string>;
using Object = Ref<SceneObject>;
using Reason = EEffectCreateTypeReason;

// A battle whose turn never ends, so that only the test's effects are played.
struct BattleEffects : testing::Test {
  Fighting game;
  Ref<BattleEffect> effect;
  Object stage, gui, fighter;

  BattleEffects() {
    game.start(Fighting::missionOf(3));
    BattleData::TimerSpeed = 0;
    effect = InGame::Effect;
    stage = InGame::Variables->sspEffectParent;
    gui = InGame::Variables->guiEffectParent;
    // A bare object and not a character: the effects played on it need just its place.
    fighter = SceneObject::create("fighter", InGame::Variables->spriteAnimView);
    fighter->setPosition({-200, -100});
    untilAllIsGone();
  }

  // The layouts' names.
  static Names below(Object parent) {
    Names names;
    for (const auto& child : parent->children())
      names.push_back(child->name().substr(0, child->name().find('(')));
    return names;
  }
  // New children come last; there must be at least one.
  static Object last(Object parent) { return parent->child(parent->childCount() - 1); }
  void untilAllIsGone() {
    game.until([&] { return below(stage).empty() && below(gui).empty() && CommandLock::LockNum() == 0; },
               200);
  }
  static float distanceOnScreen(Object onGui, Vec3 onStage) {
    // The GUI and the stage have cameras of their own, so places in the two can be compared on the
    // screen but not by their coordinates.
    const Vec2 way = InGame::Variables->guiCamera->toScreen(onGui->worldPosition()) -
                     InGame::Variables->spriteAnimCamera->toScreen(onStage);
    return std::hypot(way.x, way.y);
  }
};

TEST_F(BattleEffects, OfTheTableAndOfAllWeaponsUnitsAndSkillsAreThereAndEndByThemselves) {
  for (const EffectRow& row : effectTable()) {
    const int before = stage->childCount() + gui->childCount();
    effect->Play(row.id(), {});
    // A row with both a particle and a GUI part has to add two objects, one with neither none.
    EXPECT_EQ(stage->childCount() + gui->childCount() - before, (row.particle != 0) + (row.gui != 0))
        << row.id();
  }
  std::set<std::uint32_t> hits;
  const gdTable& tables = *gdTable::Instance();
  for (const auto& row : tables.Unit) hits.insert(row.hit_effect);
  for (const auto& row : tables.SkillBlock) hits.insert({row.hit_effect, row.hit_effect_last});
  for (const auto& row : tables.Equip)
    if (row.weapon_motion_id != 0) hits.insert({row.hit_effect, row.hit_effect_last});
  for (const std::uint32_t id : hits) EXPECT_TRUE(effect->PlayParticle(id, {})) << id;
  untilAllIsGone();
}

TEST_F(BattleEffects, AreReadOnceHoweverOftenTheyPlay) {
  effect->Poison({});
  untilAllIsGone();
  // With its row gone the resource can't be looked up again, so the second effect has to come from
  // the template kept since the first.
  gdTable::Instance()->Resource.Remove(gvg::Status::Poison);
  effect->Poison({});
  EXPECT_EQ(below(stage), Names{"ailment_poison"});
}

TEST_F(BattleEffects, ShowWhatTheLogAsksFor) {
  // 70409 appears when new but not on eMiss, while 7004040 appears on eTurn, which takes a row
  // whose cue is Always. Id 4, the bomb, blasts on eMiss but not on eDamage.
  const struct {
    int id;
    Reason reason;
    Names onStage, onGui;
  } cases[] = {
      {70409, Reason::eCreate, {"state_parry"}, {"parry"}},
      {70409, Reason::eMiss, {}, {}},
      {7002200, Reason::eCreate, {"state_down"}, {"word_toughness_down"}},
      {7003040, Reason::eCreate, {"state_up"}, {"word_speed_up"}},
      {7002190, Reason::eMiss, {}, {}},
      {7004040, Reason::eTurn, {"state_later"}, {}},
      {4, Reason::eMiss, {"state_blast"}, {}},
      {4, Reason::eDamage, {}, {}},
      {5, Reason::eCreate, {}, {}},        // the first fall counts in guild battles only
      {7002000, Reason::eCreate, {}, {}},  // a row that isn't the log's
  };
  for (const auto& [id, reason, onStage, onGui] : cases) {
    effect->CreateEffect(id, reason, fighter);
    // Queued rows come out in BuffUpdate and not in CreateEffect, so a look straight after the
    // call would miss them.
    game.frames(2);
    EXPECT_EQ(below(stage), onStage) << id;
    EXPECT_EQ(below(gui), onGui) << id;
    untilAllIsGone();
  }
}

TEST_F(BattleEffects, OfOneFighterWaitForEachOtherAndFollowIt) {
  const Object other = SceneObject::create("other", InGame::Variables->spriteAnimView);
  effect->BuffPlay(7003000, fighter);
  effect->BuffPlay(7002230, fighter);
  effect->BuffPlay(7003010, other);
  // 13 frames are less than the half second between rows, so each fighter has shown just its
  // first. Six more let the second row of `fighter` follow.
  game.frames(13);
  EXPECT_THAT(below(gui), ElementsAre("word_power_up", "word_toughness_up"));
  game.frames(6);
  ASSERT_THAT(below(gui), ElementsAre("word_power_up", "word_toughness_up", "word_speed_down"));

  fighter->setPosition({100, -60});
  game.frames();
  // The feet at -60 and the 75 of the row's offset give 15.
  EXPECT_LT(distanceOnScreen(last(gui), {100, 15}), 0.01f);
  EXPECT_EQ(last(stage)->worldPosition().xy(), (Vec2{100, 15}));
}

TEST_F(BattleEffects, DamageIsWrittenFromItsLastDigitOverTheFighter) {
  // Of 123456 the last four digits get a label each and the rest share one, hence the 12.
  const struct {
    int damage, type;
    Names digits;
    float spacing;
  } cases[] = {{0, 0, {"0"}, 0},
               {1005, 1, {"5", "0", "0", "1"}, 33},
               {10, 2, {"0", "1"}, 20},
               {123456, 0, {"6", "5", "4", "3", "12"}, 28}};
  for (const auto& [damage, type, digits, spacing] : cases) {
    effect->PlayDamageNumber(fighter->worldPosition(), damage, type);
    const Object number = last(gui), top = number->find("top");
    // Before a frame has passed just the last digit is there; the others follow within ten frames.
    EXPECT_EQ(sight::textOf(*number), digits.front());
    // The feet at -100 and the 75 that PlayDamageNumber adds give -25.
    EXPECT_LT(distanceOnScreen(number, {-200, -25}), 0.01f);
    game.frames(10);
    Names shown;
    for (const auto& label : top->getAllInChildren<Label>()) shown.push_back(label->text());
    EXPECT_EQ(shown, digits);
    // Later labels lie further left, so the first child has the greater x.
    if (digits.size() > 1) EXPECT_EQ(top->child(0)->position().x - top->child(1)->position().x, spacing);
    untilAllIsGone();
  }
}

TEST_F(BattleEffects, MarksFollowFromWhatLastsOnAFighter) {
  using enum CAvatarBuffer::EStatusIcon_Bad;
  Buff buff;
  CAvatarBuffer lasting;
  const auto show = [&](bool isSeen = true) {
    buff.Show(lasting, fighter->worldPosition(), isSeen);
    game.frames();
    return below(stage);
  };
  lasting.status = {{eBurn}, {eSleep}, {eForcedVosk}};
  EXPECT_THAT(show(), UnorderedElementsAre("mark_sleep", "mark_burn", "mark_seal"));
  // Several states give one motion: sleep goes before burn, which gives Weak once sleep is over.
  EXPECT_EQ(buff.GetMotion(), Buff::Motion::Sleep);

  lasting.status = {{eBurn}};
  lasting.change = {{0, CAvatarBuffer::EStatusIcon_Change::eBombCountdown, 3}};
  EXPECT_THAT(show(), ElementsAre("mark_burn", "bomb_counter"));
  EXPECT_EQ(buff.GetMotion(), Buff::Motion::Weak);
  EXPECT_EQ(sight::textOf(*stage), "3");

  // A cut-in clears the stage and hides the fighter.
  while (stage->childCount() > 0) last(stage)->destroy();
  lasting.change[0].param0 = 2;
  // While the fighter is unseen the new count shows nothing. The next seen call has to make both
  // marks afresh, with 2 instead of 3 and at the fighter's new place.
  show(false);
  EXPECT_EQ(sight::textOf(*stage), "");
  fighter->setPosition({50, -100});
  EXPECT_THAT(show(), ElementsAre("mark_burn", "bomb_counter"));
  EXPECT_EQ(sight::textOf(*stage), "2");
  EXPECT_EQ(last(stage)->worldPosition().xy(), (Vec2{50, -25}));

  lasting = {};
  EXPECT_THAT(show(), IsEmpty());
  EXPECT_EQ(buff.GetMotion(), Buff::Motion::Normal);
}

TEST_F(BattleEffects, TeamsHaveTheirBannersOnTheirOwnSide) {
  effect->PlayFirstCommand(BattleData::RightTeamID);
  EXPECT_FALSE(last(gui)->find("first_command_l")->isActive());
  EXPECT_TRUE(last(gui)->find("first_command_r")->isActiveInTree());

  effect->PlayTeamCombo(BattleData::UserTeamID, 3, 5);
  // The 4 replaces the 3 of the same team, while the other team's 7 stands beside it.
  effect->PlayTeamCombo(BattleData::UserTeamID, 4, 5);
  effect->PlayTeamCombo(BattleData::RightTeamID, 7, 5);
  game.frames();
  Names shown;
  for (const auto& banner : gui->children())
    if (banner->name().starts_with("team_combo")) shown.push_back(sight::textOf(*banner));
  EXPECT_THAT(shown, ElementsAre("チームコンボ 4", "チームコンボ 7"));
}

TEST_F(BattleEffects, AnEndingHoldsTheLockWhileItPlaysAndStandsStillWithTheGame) {
  effect->PlayMissionClear();
  // The hundred frames at time scale 0 must not count. Of the running ones 55 are too few and 75
  // enough, so an effect that ignored the scale would have released the lock before the first
  // check.
  Clock::get().setTimeScale(0);
  game.frames(100);
  Clock::get().setTimeScale(1);
  game.frames(55);
  EXPECT_THAT(CommandLock::Holders(), Contains("WaitEffectEnd"));
  game.frames(20);
  EXPECT_THAT(CommandLock::Holders(), IsEmpty());
  EXPECT_THAT(below(gui), IsEmpty());
}

TEST_F(BattleEffects, NobodyWaitsForABannerThatIsGone) {
  const Running wave = effect->run(effect->PlayWave2(true));
  const Running warning = effect->run(effect->PlayBossWarning());
  game.frames(20);
  EXPECT_FALSE(wave.finished());
  // The warning's puppet lies under the front parent, so the last GUI child is the wave's banner.
  // Destroying it ends the wait for it and leaves the warning running.
  last(gui)->destroy();
  game.frames(2);
  EXPECT_TRUE(wave.finished());

  EXPECT_FALSE(warning.finished());
  game.until([&] { return warning.finished(); }, 45);
  EXPECT_THAT(below(InGame::Variables->sspFrontEffectParent), IsEmpty());
}

TEST_F(BattleEffects, TheCurtainStaysClosedUntilItIsOpened) {
  const auto curtain = effect->PlayWave1();
  game.frames(90);
  // The closing animation is over, yet the curtain still exists, as PlayWave1 took its erase time
  // away.
  ASSERT_TRUE(curtain && curtain->isFinished());
  const Object right = curtain->object()->find("right");
  const float closed = right->position().x;
  curtain->object()->setActive(false);  // for a story
  game.frames();
  curtain->object()->setActive(true);
  curtain->Play(BattleUIEffect::PlaybackSub);
  // Opening has to start from the closed position without a jump, even after the object was
  // inactive.
  EXPECT_EQ(right->position().x, closed);
  EXPECT_FALSE(curtain->isFinished());
  game.until([&] { return curtain->isFinished(); }, 30);
  EXPECT_GT(right->position().x, closed + 700);
}

TEST_F(BattleEffects, ASwapIsShownOnceForEachCommandAndEndsWithItsIcon) {
  const Object icon = SceneObject::create("icon", InGame::Variables->tmpGUIPlace);
  icon->setPosition({300, -280});
  for (const int id : {1, 2, 1}) effect->PlayStackSwap(icon, id);
  EXPECT_EQ(below(gui).size(), 2u);
  // 35 frames outlast both the second that PlayStackSwap counts and the first two effects, so id 1
  // shows again and is alone.
  game.frames(35);
  effect->PlayStackSwap(icon, 1);
  EXPECT_EQ(below(gui).size(), 1u);
  // The effect is under the GUI's parent but has the stage's units, so it is passed as the place
  // on the stage.
  EXPECT_LT(distanceOnScreen(icon, last(gui)->worldPosition()), 0.01f);
  icon->destroy();
  game.frames(2);
  EXPECT_THAT(below(gui), IsEmpty());
}

TEST_F(BattleEffects, AZoomFollowsOneOrTheMiddleOfTwo) {
  const Object other = SceneObject::create("other", InGame::Variables->spriteAnimView);
  const auto camera = InGame::Variables->spriteAnimCamera->object();
  BattleData::AnimSpeed = 1;
  Util::ZoomIn(fighter, {0, 50}, 1.5f, 0.1f);
  game.frames(8);
  // (-200, -100) plus the offset of 50 in height. After the move, (-100, 0) gives (-100, 50)
  // without a new call, as the camera goes on following.
  EXPECT_EQ(camera->worldPosition().xy(), (Vec2{-200, -50}));
  fighter->setPosition({-100, 0});
  game.frames(2);
  EXPECT_EQ(camera->worldPosition().xy(), (Vec2{-100, 50}));
  other->setPosition({200, 40});
  Util::ZoomIn(fighter, other, {}, 1.5f, 0.1f);
  game.frames(8);
  // Half way between (-100, 0) and (200, 40). Once `other` is gone the camera follows the
  // remaining one.
  EXPECT_EQ(camera->worldPosition().xy(), (Vec2{50, 20}));
  other->destroy();
  game.frames(2);
  EXPECT_EQ(camera->worldPosition().xy(), (Vec2{-100, 0}));
  Util::ZoomOut(0.1f);
  game.frames(8);
  EXPECT_EQ(camera->worldPosition().xy(), Vec2{});
}

TEST_F(BattleEffects, AColourLiesOverAPuppetForItsTime) {
  const auto puppet = Puppet::of(InGame::CM->GetFrontCharacters(ETeamID::eBlue)[0]->look());
  effect->run(Util::SspColorAnim(puppet, 1, {0, 0, 0, 1}, {0, 0, 0, 1}, Util::ColorBlend::Mix));
  game.frames(2);
  EXPECT_EQ(puppet->color(), (Color{0, 0, 0, 1}));
  game.frames(40);
  // After its time the puppet has the default colour again, not the last one laid over it.
  EXPECT_EQ(puppet->color(), Color{});
}

TEST_F(BattleEffects, APoolHandsOutWhatIsFreeBeforeItMakesMore) {
  EasyPool pool;
  pool.SetPrefab(BattleResource::LoadTemplate(Resource::miss));
  const Object first = pool.Get(), second = pool.Get();
  ASSERT_TRUE(first && second && first != second);
  pool.Remove(first);
  // An object given back is reused first. One destroyed behind the pool's back must not be handed
  // out, which the Get after RemoveAll checks.
  EXPECT_EQ(pool.Get(), first);
  first->destroyAtOnce();
  pool.RemoveAll();
  EXPECT_TRUE(pool.Get());
  EXPECT_EQ(pool.Count(), 2);
  pool.Clear();
  EXPECT_TRUE(second);
}

TEST_F(BattleEffects, AShakeLeavesStageAndZoomAsTheyWere) {
  const Object view = InGame::Variables->spriteAnimView;
  const auto background = InGame::Variables->bgCamera, camera = InGame::Variables->spriteAnimCamera;
  BattleData::AnimSpeed = 2;
  Util::ZoomIn({-300, -50}, 2, 1);
  game.frames(16);
  // 326 is half of 652, for a zoom of 2. The background's camera stops at -220 although the zoom
  // aims at -300.
  EXPECT_EQ(camera->viewHeight, 326);
  EXPECT_EQ(background->object()->position().xy(), (Vec2{-220, -50}));

  Util::ZoomOut(0.2f);
  effect->PlayCritical({});
  game.frames(2);
  // The shake runs while the zoom goes back. A pause has to hold the stage at this very push;
  // afterwards both must end at exactly zero, with no remainder left from either.
  const Vec3 pushed = view->position();
  EXPECT_NE(pushed, Vec3{});
  InGame::Game->SetPause(true);
  game.frames(30);
  EXPECT_EQ(view->position(), pushed);
  InGame::Game->SetPause(false);
  game.frames(8);
  EXPECT_EQ(view->position(), Vec3{});
  EXPECT_EQ(background->object()->position(), Vec3{});
  EXPECT_EQ(background->viewHeight, 652);
}

}  // namespace
}  // namespace btl
