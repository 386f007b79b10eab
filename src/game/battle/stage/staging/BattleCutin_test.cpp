/*
 * Plays cards and skills through the stage's cut-ins and checks what is on the screen after chosen
 * frames, what locks the replay, and that the stage is put back afterwards. The fixture builds a
 * battle, notes its bare stage and waits until all fighters rest. A test then builds a CAction
 * with card() or skill(), hands it to AttackBegin or straight to the cut-in, steps the frames and
 * mostly closes with untilOver(), which also has to pass before a further action that should start
 * from a quiet stage.
 */
#include "game/battle/stage/staging/BattleCutin.h"

#include <gmock/gmock.h>

#include "engine/sound/Mixer.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/battle/Staging_test.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/Util.h"
#include "tables/ResourceId.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_UnitCutin.h"

namespace btl {
namespace {

using Fighter = Ref<BattleCharacter>;
using Fighters = std::vector<Fighter>;

// The two teams are kept as they stood in front at the start, so an index goes on meaning the same
// fighter after one has gone to the rear.
struct Cutins : testing::Test {
  Staging game{Veteran};
  Fighters party, foes;
  Fighter avatar, unit;
  std::vector<std::string> bareStage;

  Cutins() {
    game.startStill();
    party = InGame::CM->GetFrontCharacters(ETeamID::eBlue),
    foes = InGame::CM->GetFrontCharacters(ETeamID::eRed);
    avatar = party[0], unit = party[1];
    // Has to be read before the first untilOver(), which waits until the view holds just these
    // children again.
    bareStage = Staging::below(InGame::Variables->spriteAnimView);
    untilOver();
  }

  static CAction action(Fighter source, const Fighters& targets, EBattleCommandID command, int id, int type) {
    CAction act{.source = source->avatarID, .param1 = id, .param2 = type, .battleCommandID = command};
    for (const auto& target : targets) act.targets.push_back(target->avatarID);
    return act;
  }
  static CAction card(Fighter source, int id, const Fighters& targets) {
    return action(source, targets, EBattleCommandID::eSpecialCard, id, 7);
  }
  static CSkillInfo firstSkill(Fighter source) {
    return InGame::battle()->getSkillInfo(source->avatarID, EBattleCommandID::eSkill1);
  }
  // Takes id and type from the fighter's own skill info, so the action names a skill that this
  // fighter really has.
  static CAction skill(Fighter source, const Fighters& targets) {
    const CSkillInfo info = firstSkill(source);
    return action(source, targets, EBattleCommandID::eSkill1, info.commandID, info.commandType);
  }
  static Ref<Label> label(Ref<SceneObject> shown, const char* name) {
    return shown->findInChildren(name)->get<Label>();
  }
  // Counts over both teams: 10 with the stage whole, 2 while a cut-in leaves only the source and
  // its one target.
  static int seen() {
    return static_cast<int>(
        std::ranges::count_if(InGame::CM->Characters(), [](auto& one) { return one.second->IsSeen(); }));
  }
  static void sendToTheRear(Fighter fighter) { fighter->MotionFrontToBack(); }

  // Nothing of a cut-in stays behind.
  void untilOver() {
    const BattleVariables& scene = *InGame::Variables;
    // Everything has to hold in the same frame. The exact 652 is the camera's height at rest, so a
    // zoom that has almost returned still counts as running.
    game.until([&] {
      return CommandLock::LockNum() == 0 && Staging::below(scene.spriteAnimView) == bareStage &&
             scene.guiEffectParent->childCount() == 0 && scene.spriteAnimCamera->viewHeight == 652 &&
             std::ranges::all_of(InGame::CM->Characters(), [](auto& one) { return one.second->IsResting(); });
    });
    // The wait for the attack's end is kept apart from LockNum(), which is already 0 here. It is
    // released by hand so that the next action of the same test doesn't inherit it.
    CommandLock::UnlockUntilAttackEnd(false);
    game.frames(10);
    EXPECT_TRUE(scene.btlCmn->isActive() && scene.camera_ssp_front->isEnabled());
  }
};

// The kind of a card decides both its ground and its name plate: card 1 brings ground 002 and
// plate 02, card 12 brings 005 and 05. Card 8 is played by a foe, so its picture uses the layout
// for the right side.
TEST_F(Cutins, ACardHasTheScreenToItselfInTheColoursOfItsKind) {
  const struct {
    int card;
    std::string ground, plate, name;
    bool isOfFoe = false;
  } cases[] = {{2, "", "01", "父さんの金づち"},
               {1, "002", "02", "朝のパン 港通り三番地"},
               {8, "003", "03", "しずかに 図書室のきまり", true},
               {7, "004", "04", "ほどけない結び目"},
               {12, "005", "05", "はじめから だれも知らない本の一頁目"}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    const Fighter owner = one.isOfFoe ? foes[0] : avatar, target = one.isOfFoe ? unit : foes[1];
    // An effect that still runs when the card begins. Its reference is empty right after
    // AttackBegin, without a frame in between, so the card clears it at once.
    const auto earlier = InGame::Effect->PlayGUIEffect(Resource::miss, {});
    InGame::CM->AttackBegin(card(owner, one.card, {target}));
    EXPECT_TRUE(CommandLock::IsLocked());
    EXPECT_FALSE(earlier);
    game.frames(11);

    EXPECT_FALSE(InGame::Variables->btlCmn->isActive());
    EXPECT_TRUE(seen() == 2 && owner->IsSeen() && target->IsSeen());
    EXPECT_EQ(bool(Staging::shown("cut_in_bg_" + one.ground + "_Control")), !one.ground.empty());
    EXPECT_EQ(label(Staging::shown("single_skill_name_" + one.plate), "label_skill_name")->text(), one.name);
    EXPECT_EQ(Staging::shown(one.isOfFoe ? "single_skill_card_r" : "single_skill_card_l")
                  ->findInChildren("card")
                  ->get<Picture>()
                  ->texture(),
              BattleResource::LoadTexture2D(gdTable::Instance()->SpCard.Item(one.card)->card_res));
    game.glimpse("cutin_card_" + one.plate);
    untilOver();
    EXPECT_EQ(seen(), 10);
  }
}

TEST_F(Cutins, OneOfTheRearComesToTheMiddleForItsCardAndGoesAgain) {
  sendToTheRear(avatar);
  // The step to the rear must have ended first, or the card would begin in the midst of that
  // motion.
  untilOver();
  InGame::CM->AttackBegin(card(avatar, 1, {unit}));
  game.untilShown("single_skill_card_l");
  EXPECT_TRUE(avatar->IsSeen());
  // The place is asked while the card is on the screen. Afterwards the avatar has to be hidden and
  // back at originalPos, so the move lasts only as long as the cut-in.
  EXPECT_FLOAT_EQ(avatar->position().x, -98);
  untilOver();
  EXPECT_FALSE(avatar->IsSeen());
  EXPECT_EQ(avatar->position().xy(), avatar->originalPos.xy());
}

TEST_F(Cutins, ABombsCounterOutlastsACard) {
  CAvatarBuffer bomb;
  bomb.change.push_back({.icon = CAvatarBuffer::EStatusIcon_Change::eBombCountdown});
  unit->buff.Show(bomb, unit->position(), true);
  const auto counter = unit->buff.BombCounter();
  InGame::CM->AttackBegin(card(avatar, 1, {unit}));
  // Asked at the same moment at which the first test finds an earlier GUI effect gone: the counter
  // has to be spared from that clearing.
  EXPECT_TRUE(counter);
}

TEST_F(Cutins, AUnitShowsEachOfItsPicturesForItsTimeThenItsSkillsNameAndStrikes) {
  const std::uint32_t other = Table::resourceId("illust_c01200");
  // A copy of the row is changed. The table learns of the new times through AddParam, which
  // therefore comes before the skill begins.
  auto row = *gdTable::Instance()->UnitCutin.Item(100 + unit->unitId);
  row.cutin1_ms = 500, row.cutin2_ms = 9000, row.cutin4_img = other, row.cutin4_ms = 800;
  gdTable::Instance()->UnitCutin.AddParam(row);

  InGame::CM->AttackBegin(skill(unit, {foes[0], foes[2], foes[3], avatar}));
  EXPECT_TRUE(InGame::CutIn->isMultiTarget);
  // The avatar is a target too but stands on the unit's own side, so it is left out: the sum of
  // three foes is divided by 3, not by 4.
  EXPECT_NEAR(InGame::CutIn->TargetX,
              (foes[0]->originalPos + foes[2]->originalPos + foes[3]->originalPos).x / 3, 0.1);
  const auto picture = game.untilShown("single_cutin_chara_l")->findInChildren("Texture")->get<Picture>();
  game.frames(13);
  EXPECT_EQ(picture->texture(), BattleResource::LoadTexture2D(row.cutin1_img));
  game.glimpse("cutin_skill_picture");
  game.frames(4);
  // The second entry has 9000 ms, yet 17 frames after the layout came up the fourth picture is
  // there, so that entry isn't waited for.
  EXPECT_EQ(picture->texture(), BattleResource::LoadTexture2D(other));

  const double start = Clock::get().gameTime();
  const auto name = game.untilShown("new_gvg_skill_name_02");
  // Measured from a moment when the last picture is already up: the name may come 0.9 to 1.1
  // seconds later.
  EXPECT_NEAR(Clock::get().gameTime() - start, 1, 0.1);
  EXPECT_EQ(label(name, "Label")->text(), firstSkill(unit).name1);
  EXPECT_EQ(label(name, "Label_kana")->text(), firstSkill(unit).name2);
  game.until([&] { return unit->animControl.IsPlayingSkillAnim(); });
  game.frames(10);
  EXPECT_TRUE(CommandLock::IsLocked() && Staging::shown("bg_black_in_Control"));
  game.glimpse("cutin_skill");
  untilOver();

  // The same from the right, and at one foe.
  InGame::CM->AttackBegin(skill(foes[4], {unit}));
  // The skill before left this at true, so false here shows that it is set anew. The name's layout
  // changes with the side as well: 02 for the party, 01 for the foes.
  EXPECT_FALSE(InGame::CutIn->isMultiTarget);
  game.untilShown("new_gvg_skill_name_01");
  untilOver();
}

TEST_F(Cutins, TheStageStaysDarkFromOneSkillToTheNext) {
  const auto darkness = [] { return Staging::shown("bg_black_in_Control"); };
  const auto none = darkness();  // only that of a question
  InGame::CM->AttackBegin(skill(unit, {foes[0]}));
  game.until([&] { return darkness() != none; });
  const auto first = darkness();
  game.until([] { return !CommandLock::IsLocked(); });
  InGame::CM->AttackBegin(skill(foes[4], {unit}));
  game.until([&] { return darkness() != first; });
  // The reference turns empty once its object is gone. That it still holds when the second
  // darkness appears means there was no bright gap between the two skills.
  EXPECT_TRUE(first);
  untilOver();
}

TEST_F(Cutins, ASkillCanHaveTheScreenToItselfToo) {
  // Calls Play itself, since a skill that goes through AttackBegin leaves its name on the other
  // kind of label.
  InGame::CutIn->Play(skill(unit, {foes[0]}));
  game.untilShown("single_cutin_chara_l");
  game.frames(10);
  EXPECT_FALSE(InGame::Variables->btlCmn->isActive());
  EXPECT_EQ(seen(), 2);
  EXPECT_EQ(label(Staging::shown("single_skill_name_01"), "label_skill_name")->text(),
            firstSkill(unit).name1);
  game.glimpse("cutin_full_skill");
  // Nothing in this test starts the motion, so it has to come from Play.
  game.until([&] { return unit->animControl.IsPlayingSkillAnim(); });
  EXPECT_TRUE(CommandLock::IsLocked());
  untilOver();
  EXPECT_EQ(seen(), 10);
}

TEST_F(Cutins, InAGuildBattleCardsLetTheReplayGoOnAndTheirLabelsStack) {
  BattleData::BattleMode = EBattleMode::eGuildBattle;
  std::vector<Ref<SceneObject>> labels;
  // Returns the height at which the new label sits: 0 for the first, 55 for the second, which
  // comes while the first is still up. The labels are kept so that their colours can be checked
  // later.
  const auto play = [&](const CAction& act, const char* layout) {
    InGame::CutIn->LabelPlay(act);
    labels.push_back(Staging::shown(layout));
    return labels.back()->find("bot_anchor/cutin_direction/offset")->position().y;
  };
  EXPECT_EQ(play(card(avatar, 8, {foes[0]}), "new_gvg_skill_name_02"), 0);
  EXPECT_FALSE(CommandLock::IsLocked());
  EXPECT_EQ(play(card(foes[0], 12, {unit}), "new_gvg_skill_name_01"), 55);
  game.frames(12);
  game.glimpse("cutin_label");
  EXPECT_EQ(label(labels[0], "Label")->effectColor, Util::IntToColor(0xFFAB09));
  EXPECT_EQ(labels[0]->findInChildren("tail")->get<Widget>()->color(), Util::IntToColor(0xFFF000));

  // A card that the tables lack, and without a target.
  EXPECT_EQ(play(card(unit, 999, {}), "new_gvg_skill_name_02"), 0);
  game.frames(12);
  // Without targets there are no positions to average, so the camera is expected to stay at the
  // origin.
  EXPECT_EQ(InGame::Variables->spriteAnimCamera->object()->worldPosition().xy(), Vec2{});
  untilOver();

  // A skill holds the replay until its name has gone.
  InGame::CM->AttackBegin(skill(unit, {foes[0]}));
  game.untilShown("single_cutin_chara_l");
  const auto name = game.untilShown("new_gvg_skill_name_02");
  game.until([] { return !CommandLock::IsLocked(); });
  // The label may outlast the lock by this one step, but no longer.
  game.frames();
  EXPECT_FALSE(name);
  untilOver();
}

TEST_F(Cutins, GoOnWithoutTheirGroundsPicturesAndNames) {
  auto& resources = gdTable::Instance()->Resource;
  for (const std::uint32_t id :
       {Resource::bg_black_in_Control, Resource::cut_in_bg_002_Control, Resource::single_skill_name_02,
        Resource::single_skill_card_l, Resource::gvg_skill_card_l, Resource::single_cutin_chara_l,
        Resource::new_gvg_skill_name_02})
    resources.Remove(id);
  // Comes after the rows are removed, so that nothing loaded earlier can stand in for them.
  BattleResource::Release();

  // Both modes are run because they use different layouts, and the removed rows belong to both.
  for (const EBattleMode mode : {EBattleMode::eSingleBattle, EBattleMode::eGuildBattle}) {
    BattleData::BattleMode = mode;
    InGame::CM->AttackBegin(card(avatar, 1, {unit}));
    untilOver();
    InGame::CM->AttackBegin(skill(unit, {foes[0]}));
    // The motion must still start although there is no picture or name whose end it could follow.
    game.until([&] { return unit->animControl.IsPlayingSkillAnim(); });
    untilOver();
    EXPECT_EQ(seen(), 10);
  }
}

// Three cut-ins are begun at once and the scene is left in their midst. The 90 frames after it
// give a leftover task time to run, and then neither a lock nor a sound sheet may remain.
TEST_F(Cutins, EndWithTheScene) {
  InGame::CM->AttackBegin(skill(unit, {foes[0]}));
  InGame::CM->AttackBegin(card(avatar, 1, {unit}));
  InGame::CutIn->LabelPlay(card(foes[0], 1, {unit}));
  game.frames(8);
  game.leave();
  game.frames(90);
  EXPECT_EQ(CommandLock::LockNum(), 0);
  EXPECT_FALSE(CommandLock::IsUntilAttackEnd());
  EXPECT_FALSE(Mixer::get().hasSheet("com") || Mixer::get().hasSheet("ac0010"));
}

}  // namespace
}  // namespace btl
