/*
 * Tests what a fighter shows in a fight: which body plays a motion, how keys become hits, where
 * the effects of blows appear, and how a trail flies. The puppets are built in memory and moved by
 * hand with advance, and the flights by setting the clock, so each expected frame and place can be
 * worked out.
 */
#include "game/battle/stage/characters/AnimConrtol.h"

#include "engine/ui/Stage_test.h"
#include "game/battle/core/facade/BattleData.h"
#include "game/battle/stage/characters/HitEffecter.h"
#include "game/battle/stage/characters/OvalMove.h"

using namespace btl;

namespace {

using Anim = AnimConrtol::Anim;

struct Bodies : TestStage {
  const Ref<SceneObject> look = SceneObject::create("look");
  AnimConrtol anim;

  Bodies() {
    // Different from 1, so a test can tell whether a motion took the battle's speed or ignored it.
    BattleData::AnimSpeed = 1.5f;
    SceneObject::create("figure", look);
    anim.Init(look);
  }
  Ref<Puppet> add(int idx, std::vector<puppet::Clip> clips) {
    const puppet::Rig rig{.parts = {{"root", -1}}, .cells = {"root"}, .clips = std::move(clips)};
    const auto body = puppetTemplate(puppet::Model::encode(rig, {}), "body")->clone();
    anim.CheckAnimation(body, idx);
    return Puppet::of(body);
  }
};

TEST_F(Bodies, OnlyTheOneThatHasTheMotionIsShownAndOnTheRightItIsMirrored) {
  const auto rests = add(0, {{"wait", 30}}), skill = add(AnimConrtol::SkillIdx, {{"skill", 30}});
  anim.isRightTeam = true;
  ASSERT_TRUE(anim.Play(Anim::Skill));
  skill->advance(0.2f);
  // At 30 frames a second, 0.2 seconds at speed 1.5 make 9 frames.
  EXPECT_EQ(skill->frame(), 9);
  EXPECT_EQ(skill->clip(), skill->clipNumber("skill_re"));
  EXPECT_FALSE(anim.Play(Anim::Attack));
  EXPECT_FALSE(anim.IsAnimEnd());

  // Nobody waits for a body that is gone.
  anim.ReleaseSkill();
  // The skill is still the motion last played, but its body no longer plays, which counts as
  // ended.
  EXPECT_TRUE(anim.IsAnimEnd());
  EXPECT_FALSE(anim.Play(Anim::Skill));
  EXPECT_FALSE(rests->isActiveAndEnabled());
  ASSERT_TRUE(anim.Play(Anim::Wait, 0, false));
  rests->advance(1.2f);
  // Without the battle's speed, 1.2 seconds make 36 frames, and the loop of 30 has come round to
  // 6.
  EXPECT_EQ(rests->frame(), 6);
  EXPECT_TRUE(rests->isActiveAndEnabled());
}

TEST_F(Bodies, AHitIsANumberAndATypeInOneFrame) {
  const auto body = add(1, {{"attack",
                             30,
                             {},
                             {{1, "HITNO", 4},  // its type never comes
                              {2, "HITTYPE", 1},
                              {2, "VOICE", 7},
                              {2, "HITNO", 3},
                              {3, "HITNO", 2},
                              {3, "HITTYPE", 0},
                              {4, "HITNO", 1},
                              {4, "HITTYPE", 2},
                              {5, "HITNO", 0},
                              {5, "HITTYPE", 2}}}});
  std::string heard;
  anim.onHit = [&](AnimConrtol::Hit hit) {
    heard += std::to_string(body->frame()) + (hit.isLast ? " last" : "") +
             (hit.playDamageMotion ? " hurts," : ",");
  };
  anim.Play(Anim::Attack);
  body->advance(1);
  // Frame 1 lacks a type and frame 4 has type 2 without being the last, so neither is heard. Type
  // 0 in frame 3 is a hit that doesn't hurt.
  EXPECT_EQ(heard, "2 hurts,3,5 last hurts,");
}

TEST(HitEffecter, FollowUpsAreScatteredAndEachBlowBeginsAnew) {
  HitEffecter hits;
  const Vec3 first = hits.CreateGetPos(true, 7);
  EXPECT_FALSE(hits.CheckComboFrame(8));
  EXPECT_FALSE(hits.CheckComboFrame(7));
  for (int i = 1; i <= 8; ++i) {
    EXPECT_TRUE(hits.CheckComboFrame(7));
    // The follow-ups go through seven other places, and the eighth is back at the first.
    EXPECT_EQ(hits.CreateGetPos(false, 7) == first, i == 8);
  }
  EXPECT_EQ(hits.CreateGetPos(true, 7), first);
  // Once this many steps have passed, even a follow-up begins at the first place again.
  for (int i = 0; i < HitEffecter::HIT_EFF_FRAME; ++i) hits.step();
  EXPECT_EQ(hits.CreateGetPos(false, 7), first);
}

struct Flights : TestStage {};

TEST_F(Flights, GoFromStartToDestinationOverTheTop) {
  struct Case {
    Vec2 destination, halfWay;
  };
  // Half-way lies 40 above the middle of the straight line: for (200, -100) the middle is (100,
  // -50) and the flight passes (120, -10). The empty case has nowhere to go and has ended at once.
  for (const auto [destination, halfWay] :
       {Case{{-200, -100}, {-120, -10}}, Case{{200, -100}, {120, -10}}, Case{{200, 100}, {80, 90}},
        Case{{-200, 100}, {-80, 90}}, Case{}}) {
    const auto flight = SceneObject::create("trail")->add<OvalMove>();
    // Moves the time, begins a frame and updates the flight, in this order, as the update is to
    // see the new time. Two calls of 0.25 make the whole flight.
    const auto after = [&](double seconds) {
      time.now += seconds;
      clock.beginFrame();
      flight->update();
      return flight->object()->position().xy();
    };
    flight->StartMove(destination);
    EXPECT_EQ(flight->IsEnd(), destination == Vec2{});
    EXPECT_LT(after(0).length(), 0.01f);
    EXPECT_LT((after(0.25) - halfWay).length(), 0.01f);
    EXPECT_EQ(after(0.25), destination);
    EXPECT_TRUE(flight->IsEnd());
  }
}

}  // namespace
