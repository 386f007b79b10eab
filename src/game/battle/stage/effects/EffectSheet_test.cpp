// Every effect, mark and banner at three moments, on sheets in build/tour/battle/.
#include <gmock/gmock.h>

#include <list>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/Resources.h"
#include "engine/motion/TweenKinds.h"
#include "engine/puppet/Puppet.h"
#include "engine/ui/Label.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Sprite.h"
#include "game/Screens.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/DamageNumber.h"
#include "tables/ResourceId.h"
#include "tables/rows/M_Resource.h"
#include "tests/tools/Fighting.h"

namespace {

using namespace btl;

struct Sheet {
  // Becomes part of the picture's file name.
  std::string name;
  std::vector<std::string> layouts;  // several with "+" between them play together
  // Counted from the start of the effect and rising, since `draw` advances by the differences.
  std::array<int, 3> frames;
  Vec2 cell;  // in pixels
  float zoom;
  // Layouts in a row of the page, each three cells wide: 2 columns of 220 pixels make a page of
  // 1320.
  int columns;
  bool overFighter = true;
};

// The layouts of the resources that are called so.
std::vector<std::string> layoutsOf(std::string_view start) {
  constexpr std::uint32_t firstOfTheStage = 70400;
  std::vector<std::string> all;
  for (const auto& row : gdTable::Instance()->Resource) {
    if (row.resource_id < firstOfTheStage || !row.path.starts_with("UI/" + std::string(start))) continue;
    // Cuts the 3 characters of "UI/" and the last 4, an ending such as ".xyz": of 12 characters in
    // "UI/hit_a.xyz", 12 - 7 = 5 remain, "hit_a".
    const std::string name = row.path.substr(3, row.path.size() - 7);
    // Several rows may share a path, and each layout is to be drawn once.
    if (std::ranges::count(all, name) == 0) all.push_back(name);
  }
  return all;
}

// Where and how the battle plays it, for a fighter whose chest is the origin.
void play(const std::string& layout, Ref<SceneObject> stage) {
  // Layouts that aren't listed here stay where their template puts them.
  const std::map<std::string, Vec2> places{
      {"state_entrance", {0, -75}}, {"state_exit", {-20, -55}}, {"critical", {0, 75}}};
  // A layout with a spacing is played as a damage number, which needs the distance between its
  // digits.
  const std::map<std::string, float> spacings{{"damage", 28}, {"damage_good", 33}, {"damage_poor", 20}};
  const auto object = Resources::get().layout("UI/" + layout)->clone(stage);
  if (places.contains(layout)) object->setPosition(places.at(layout));
  for (const auto& label : object->getAllInChildren<Label>())
    if (label->object()->name() == "Label")
      label->setText(layout.starts_with("team") || layout == "bomb_counter" ? "3" : "128");

  // A trail is sent across the cell, from the lower left to the upper right in 0.4 seconds.
  if (layout.starts_with("stack_trail")) {
    object->setPosition({-90, -40});
    tweenTo<TweenPosition>(object, {80, 40}, 0.4f);
  }
  // The first case that fits decides: a number runs through `Damage`, a puppet plays its first
  // animation, and the rest play their tweens. 1280 gives four digits, which spring up as 0, 8, 2,
  // 1.
  if (spacings.contains(layout))
    object->add<Damage>()->PlayDamage(1280, spacings.at(layout));
  else if (const auto puppet = Puppet::of(object))
    puppet->play(0);
  else
    object->add<BattleUIEffect>()->Play(BattleUIEffect::Playback);
}

// Grass or snow, since an effect has to stand out on both.
void addGround(Ref<SceneObject> stage, bool isSnow) {
  const auto ground = SceneObject::create("ground", stage)->add<Sprite>();
  ground->setSpriteName("white");
  ground->setSize({1000, 1000});
  // Behind the fighter and the effect.
  ground->setDepth(-1);
  ground->setColor(isSnow ? Color{0.84f, 0.9f, 0.97f, 1} : Color{0.45f, 0.68f, 0.42f, 1});
}

void addFighter(Ref<SceneObject> stage) {
  const auto fighter =
      cmnUtilities::CreateResource<const SceneObject>(Table::resourceId("model_c00100_0"))->clone(stage);
  // Lowered by 75, the height of the chest above a fighter's position in the effect table.
  fighter->setPosition({0, -75});
  fighter->setScale(0.6f);
  // `draw` counts pictures that differ, so a fighter that moved by itself would pass for a working
  // effect.
  Puppet::of(fighter)->still("wait");
}

// Each has to show something, and something else at each moment.
void draw(Playing& game, const Sheet& sheet) {
  const int width = static_cast<int>(sheet.cell.x), height = static_cast<int>(sheet.cell.y);
  const int count = static_cast<int>(sheet.layouts.size());
  // The rows are rounded up: 11 layouts in 3 columns need 10 / 3 + 1 = 4.
  const auto page = Texture::target(3 * width * sheet.columns, height * ((count - 1) / sheet.columns + 1));
  const auto cell = Texture::target(width, height);

  for (int i = 0; i < count; ++i) {
    const std::string& name = sheet.layouts[static_cast<std::size_t>(i)];
    const auto stage = SceneObject::create("stage");
    stage->setPosition({5000, 0});
    // Neighbours in the list get different grounds, snow for the odd ones.
    addGround(stage, i % 2 == 1);
    if (sheet.overFighter) addFighter(stage);
    // Drawn before anything plays, so that the set starts with the picture of the bare stage.
    Painter::get().drawNow(*stage, *cell, sheet.zoom);
    std::set<std::vector<std::uint8_t>> seen{cell->read().pixels};

    for (const std::string& layout : split(name, "+")) play(layout, stage);
    // `now` holds the frame reached so far, and `exchange` returns the one before: frames 2, 6 and
    // 11 advance the game by 2, 4 and 5.
    for (int moment = 0, now = 0; const int frame : sheet.frames) {
      game.frames(frame - std::exchange(now, frame));
      Painter::get().drawNow(*stage, *cell, sheet.zoom);
      const Image picture = cell->read();
      seen.insert(picture.pixels);
      // With 3 columns, layout 4 goes to row 1 and to the cells 3, 4 and 5 of it.
      page->update(picture, (i % sheet.columns * 3 + moment++) * width, i / sheet.columns * height);
    }
    // The bare stage is one of the four pictures, so at least two moments have to differ from it
    // and from each other.
    EXPECT_GE(seen.size(), 3u) << name;
    stage->destroy();
  }
  std::filesystem::create_directories("build/tour/battle");
  writeFile("build/tour/battle/sheet_" + sheet.name + ".png", page->read().encode());
}

// Every fighter bears three marks, and then is struck or cured.
void lookAtTheStage(Fighting& game) {
  // A list, because a `Buff` can be neither copied nor moved, and a vector would have to move its
  // elements as it grows.
  std::list<Buff> marks;
  int next = 0;
  // Goes round the ten ailments: the first fighter gets 0, 1 and 2, the fourth 9, 0 and 1.
  const auto ailment = [&] { return CAvatarBuffer::CBadStatus{CAvatarBuffer::EStatusIcon_Bad{next++ % 10}}; };
  const auto fighters = InGame::CM->GetFrontCharacters(ETeamID::eUnknown);
  for (const auto& fighter : fighters) {
    fighter->MotionWait();
    // `Show` is called directly and once, so the marks come from this made-up buffer and not from
    // the battle's own record.
    marks.emplace_back().Show({.status = {ailment(), ailment(), ailment()}}, fighter->position(), true);
  }
  game.frames(20);
  game.look("battle/marks");

  // Each `Buff` destroys its marks as it goes, which clears the fighters before the numbers
  // appear.
  marks.clear();
  // `i` counts only the right team, so its second fighter gets the critical hit and the long
  // number.
  for (int i = 0; const auto& fighter : fighters) {
    const Vec3 place = fighter->position();
    if (fighter->IsRightTeam()) {
      InGame::Effect->PlayHit(7000011 + 20 * i, place + Vec3{0, 75}, false);
      if (i == 1) InGame::Effect->PlayCritical(place + Vec3{0, 80});
      // 12345 fills all five places that a number can have, while 87 fills two.
      InGame::Effect->PlayDamageNumber(place + Vec3{0, 30}, i == 1 ? 12345 : 87, i % 3);
      ++i;
    } else {
      // The other fighters are cured, which puts both kinds of number in one picture.
      InGame::Effect->RecoverHP(fighter->object());
      InGame::Effect->RecoverHPNumber(fighter->object(), 240);
    }
  }
  game.frames(9);
  game.save("build/tour/battle/numbers.png");

  // All are about to use a skill, and everything is raised on all of them.
  game.frames(60);
  for (const auto& fighter : fighters) fighter->animControl.Play(AnimConrtol::Anim::StandbyAura);
  InGame::Game->SetPause(true, true);
  game.frames(2);
  game.save("build/tour/battle/crowd_threatens.png");
  // The pause ends before the next effects start, since they need running time to reach their 14th
  // frame.
  InGame::Game->SetPause(false, false);
  for (const auto& fighter : fighters) InGame::Effect->StatusUp(fighter->position());
  game.frames(14);
  game.save("build/tour/battle/crowd_raised.png");
}

// Uses a real mission, so that marks and numbers are seen among its fighters and not alone in a
// cell.
TEST(EffectSheets, ShowMarksAndNumbersOnTheStage) {
  Fighting game(Veteran);
  game.start(Fighting::missionOf(3));
  BattleData::TimerSpeed = 0;
  lookAtTheStage(game);
}

// Layouts with a common start are gathered from the resource table, so a new one joins its sheet
// by itself. Combinations and single layouts are listed by hand and have to be added here.
TEST(EffectSheets, ShowEverythingAtThreeMoments) {
  Playing game(Newcomer);
  auto marks = layoutsOf("mark_");
  // These four combinations hold ten marks in all, to show how they look when they lie over each
  // other.
  marks.insert(marks.end(), {"mark_poison+mark_sleep+mark_burn", "mark_curse+mark_paralysis+mark_confusion",
                             "mark_charm+mark_darkness+mark_weakness+mark_seal", "bomb_counter"});
  auto words = layoutsOf("word_");
  words.insert(words.end(),
               {"damage", "damage_good+critical", "damage_poor", "hp_recovery+aura_recovery", "aura_damage",
                "miss", "parry", "barrier", "cover", "counter", "first_down", "status_up"});
  // The `false` at the end of a row leaves out the fighter, for layouts that don't belong on one.
  const Sheet sheets[] = {{"hits", layoutsOf("hit_"), {2, 6, 11}, {200, 200}, 0.8f, 3},
                          {"ailments", layoutsOf("ailment_"), {4, 11, 20}, {220, 230}, 1, 2},
                          {"marks", marks, {20, 32, 44}, {190, 240}, 1.1f, 3},
                          {"states", layoutsOf("state_"), {5, 12, 20}, {200, 210}, 0.8f, 3},
                          {"stack", layoutsOf("stack_"), {2, 6, 12}, {200, 140}, 1, 3, false},
                          {"words", words, {2, 10, 25}, {200, 210}, 0.85f, 3},
                          {"banners",
                           {"battle_start", "battle_wave_next", "battle_wave_last", "boss_warning",
                            "first_command", "team_combo+team_aura_recovery", "battle_wave", "pause"},
                           {5, 22, 41},
                           {320, 240},
                           1 / 3.f,
                           2,
                           false},
                          {"endings",
                           {"win", "mission_clear", "lose", "mission_failed", "time_up", "draw"},
                           {5, 22, 50},
                           {480, 270},
                           0.5f,
                           1,
                           false}};
  for (const Sheet& sheet : sheets) draw(game, sheet);
}

}  // namespace
