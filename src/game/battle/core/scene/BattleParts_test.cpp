/*
 * Tests three helpers of the battle scene: how long voice sheets stay loaded, how prefabs load
 * over several frames, and which puppets a pause stops. Each test first sets up a Fighting game
 * and takes its resource ids from the tables, by way of unit 1.
 */
#include <gmock/gmock.h>

#include "assets/sound/gsSound.h"
#include "engine/puppet/Puppet.h"
#include "engine/sound/Mixer.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVoiceManager.h"
#include "game/battle/core/scene/Pausable.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tests/tools/Fighting.h"

using namespace btl;
using namespace testing;

namespace {

// Needs unit 1 and its resource set in the tables, as both rows are used unchecked.
const Table::M_UnitResSetRow& looksOfAUnit() {
  return *gdTable::Instance()->UnitResSet.Item(gdTable::Instance()->Unit.Item(1)->unit_res_id);
}

}  // namespace

TEST(BattleVoiceManager, ASheetStaysUntilItsLastSpeakerOrTheBattleHasGone) {
  Fighting game;
  const auto voices = SceneObject::create("voices")->add<BattleVoiceManager>();
  const std::string sheet = gsSound::GetSheetNameFromUnitId(1).name;
  auto first = voices->AddCueSheetByRessetId(looksOfAUnit().unit_res_id),
       second = voices->AddCueSheetByRessetId(looksOfAUnit().unit_res_id);
  ASSERT_TRUE(first);
  // A voice id that is expected to start nothing.
  first->Play(60'000);
  EXPECT_FALSE(first->IsPlaying());
  first->Play(Table::eID_UnitVoice::Damage1);
  // Both handles came from the same id and share their playback: what one starts the other
  // reports, and what one stops is silent for both.
  EXPECT_TRUE(second->IsPlaying());
  second->Stop();
  EXPECT_FALSE(first->IsPlaying());

  first = nullptr;
  EXPECT_TRUE(Mixer::get().hasSheet(sheet));
  second = nullptr;
  EXPECT_FALSE(Mixer::get().hasSheet(sheet));

  first = voices->AddCueSheetByRessetId(looksOfAUnit().unit_res_id);
  EXPECT_TRUE(Mixer::get().hasSheet(sheet));
  EXPECT_FALSE(voices->AddCueSheet(60'000));
  // `first` is still held here, so the sheet must go with the manager and not wait for its last
  // handle.
  voices->object()->destroyAtOnce();
  EXPECT_FALSE(Mixer::get().hasSheet(sheet));
}

TEST(BattleResource, AnObjectThatIsLoadedInAnotherFrameIsACopyOfItsOwn) {
  Fighting game;
  const auto stage = SceneObject::create("stage");
  const std::uint32_t body = looksOfAUnit().model1;
  const auto first = game.finish(BattleResource::LoadPrefabAsync(body, stage)),
             second = game.finish(BattleResource::LoadPrefabAsync(body, stage));
  EXPECT_TRUE(first && second && first != second);
  // Both copies hang under the stage, although they come from one id.
  EXPECT_EQ(stage->childCount(), 2);
  EXPECT_FALSE(game.finish(BattleResource::LoadPrefabAsync(0)));
}

TEST(Pausable, ItStopsThePuppetsBelowItsObjectAndStartsOnlyThoseAgain) {
  Fighting game;
  const auto stage = SceneObject::create("stage");
  const auto puppet = [&] {
    const auto made = Puppet::of(BattleResource::LoadPrefab(looksOfAUnit().model1, true, stage));
    // Endless, so that a puppet standing still means a pause and not the end of its animation.
    EXPECT_TRUE(made->play("wait", {.count = Puppet::endless}));
    return made;
  };
  const auto plain = puppet(), ignored = puppet(), stopped = puppet();
  // Paused before Pausable is added; ending the pause must not start this one.
  stopped->setPaused(true);
  const auto pausable = stage->add<Pausable>();
  pausable->pauseGameObject = stage;
  pausable->ignoreGameObjects = {ignored->object()};
  const auto moving = [&](bool pausing) {
    pausable->pausing = pausing;
    // Two frames let the new setting take effect before the positions are noted; the next four
    // give the puppets time to move.
    game.frames(2);
    const std::array before{plain->frame(), ignored->frame(), stopped->frame()};
    game.frames(4);
    return std::array{plain->frame() != before[0], ignored->frame() != before[1],
                      stopped->frame() != before[2]};
  };
  // In the order plain, ignored, stopped.
  EXPECT_THAT(moving(true), ElementsAre(false, true, false));
  EXPECT_THAT(moving(false), ElementsAre(true, true, false));
}
