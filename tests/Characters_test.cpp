// Walks the tables, so that every character and piece that is added later falls under it.
#include <gmock/gmock.h>

#include "assets/bundles/gdResourceUtility.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/M_WeaponMotion.h"
#include "tests/tools/Playing.h"
#include "ui/common/AvatarFigure.h"
#include "ui/common/cmnUtilities.h"

namespace {

using Labels = std::vector<std::string>;
using Command = Table::eID_CommandType;
using PieceType = Table::eM_EquipEquipType;

enum class Blow { Hurts, Helps, Either };

// An attack command hurts. Other commands aimed at enemies can be of either kind, so the type of
// their last hit isn't checked; the rest help.
Blow blowOf(const Table::M_SkillBlockRow& skill) {
  using Target = Table::eM_SkillBlockTargetType;
  if (skill.cmd_type == Command::eSkillAttack) return Blow::Hurts;
  const bool atEnemies = skill.any_tgt_type == Target::eTarget_Enemy_Single ||
                         skill.any_tgt_type == Target::eTarget_Enemy_Plural;
  return atEnemies ? Blow::Either : Blow::Helps;
}

// As a battle gets it.
Ref<Puppet> puppetOf(std::uint32_t res_id) {
  const auto model = cmnUtilities::CreateResource<const SceneObject>(res_id);
  EXPECT_TRUE(model) << "template " << res_id;
  return model ? model->clone({}, false)->child(0)->get<Puppet>() : nullptr;
}

void expectClips(std::uint32_t res_id, const Labels& labels, int leastFrames = 2) {
  const auto puppet = puppetOf(res_id);
  // Clips are looked up under the label with `_re` added: `wait` becomes `wait_re`. By default a
  // clip of one frame fails.
  for (const std::string& label : labels)
    EXPECT_GE(puppet->frameCount(puppet->clipNumber(label + "_re")), leastFrames) << label;
}

// `rests` has to hold the clips of standing, being hit and winning, `steps` those of moving about.
// The second list needs at least 60 frames a clip, the others 2.
void expectBody(std::uint32_t rests, std::uint32_t steps) {
  expectClips(rests, {"backstep", "damage", "death", "instep", "prax", "start", "win"});
  expectClips(rests, {"pose_ather", "pose_wait", "standby", "wait", "weakness"}, 60);
  expectClips(steps, {"dash", "jump", "walk"});
}

// Plays a clip and gathers its HIT keys by frame. Each such frame needs both HITNO and HITTYPE,
// and HITNO is 0 on the last of these frames and nowhere else: 1, 2, 0 passes, while 1, 0, 0 fails
// at the second. The type of the last hit then has to be nonzero for a blow that hurts and 0 for
// one that helps.
void expectLastHit(std::uint32_t res_id, const std::string& label, Blow blow) {
  SCOPED_TRACE(label);
  const auto puppet = puppetOf(res_id);
  std::map<int, std::map<std::string, int>> keys;  // by frame and part
  const Token listening = puppet->onKey.subscribe([&](const puppet::KeyData& key) {
    // A key without a number becomes -1, so it can't pass for the 0 of the last hit.
    if (key.part.starts_with("HIT")) keys[key.frame][key.part] = key.number.value_or(-1);
  });
  ASSERT_TRUE(puppet->play(label));
  puppet->advance(60);
  ASSERT_FALSE(keys.empty());
  for (auto& [frame, hit] : keys) {
    ASSERT_TRUE(hit.contains("HITNO") && hit.contains("HITTYPE")) << "frame " << frame;
    EXPECT_EQ(hit["HITNO"] == 0, frame == keys.rbegin()->first) << "frame " << frame;
  }
  if (blow != Blow::Either) EXPECT_EQ(keys.rbegin()->second["HITTYPE"] != 0, blow == Blow::Hurts);
}

// Looks at the border pixels only. The first and last rows are walked pixel by pixel; in the
// others `x` jumps from 0 to the last column, so with a width of 100 it takes 0 and 99. Alpha, the
// fourth byte of a pixel, counts only above 128, so a faint glow may reach the edge.
bool touchesTheEdge(const Image& image) {
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; x += y == 0 || y == image.height - 1 ? 1 : image.width - 1)
      if (image.pixels[4 * (y * image.width + x) + 3] > 128) return true;
  return false;
}

struct Characters : testing::Test {
  Playing game{Newcomer};
  const gdTable& tables = *gdTable::Instance();
  std::map<std::size_t, std::string> seen;  // what was drawn, by the picture's hash

  void expectNew(const Image& picture, const std::string& name) {
    // `emplace` leaves an existing entry alone, so `first` names the earlier look with the same
    // picture.
    const auto [first, isNew] = seen.emplace(std::hash<std::string_view>()(textOf(picture.pixels)), name);
    EXPECT_TRUE(isNew) << name << " looks like " << first->second;
  }
};

}  // namespace

TEST_F(Characters, EveryUnitHasItsMotionsAndLastHitsOfTheRightType) {
  for (const auto& unit : tables.Unit) {
    SCOPED_TRACE(unit.name1);
    const auto& set = *tables.UnitResSet.Item(unit.unit_res_id);
    expectBody(set.model1, set.model3);
    expectLastHit(set.model2, "attack", Blow::Hurts);
    for (const auto& [label, id] : {std::pair{"skill", unit.skillblock_id1},
                                    {"skill2", unit.skillblock_id2},
                                    {"skill3", unit.skillblock_id3}})
      if (const auto* skill = tables.SkillBlock.Item(id)) expectLastHit(set.model2, label, blowOf(*skill));
  }
}

TEST_F(Characters, EveryWeaponAndSkillOfAnAvatarHasItsMotionsAndLastHits) {
  for (const auto& piece : tables.Equip)
    for (std::uint8_t body_type = 0; piece.type == PieceType::eWeapon && body_type < 2; ++body_type) {
      SCOPED_TRACE(piece.name);
      AvatarLook look;
      look.weapon = piece.equip_id;
      look.body_type = body_type;
      const auto [rests, blows, steps] = AvatarDress::of(look).templates;
      expectBody(rests, steps);
      expectClips(rests, {"standby_skill", "standby_w", "standby_w_skill"}, 60);
      expectLastHit(blows, "attack", Blow::Hurts);
    }
  for (const auto& skill : tables.SkillBlock) {
    if (skill.type != Table::eM_SkillBlockBlockType::eBlockType_Active) continue;
    SCOPED_TRACE(skill.name);
    // A weapon type with 0 here has no motion of its own and uses that of row 99.
    const std::uint32_t own = tables.WeaponMotion.Item(skill.weapon_type)->atk_motion_res4_s;
    expectLastHit(own ? own : tables.WeaponMotion.Item(99)->atk_motion_res4_s, "skill", blowOf(skill));
  }
}

TEST_F(Characters, EveryChoiceChangesTheAvatar) {
  using namespace gdResourceUtility;
  AvatarFigure figure({});
  expectNew(figure.icon()->read(), "the first of each");
  const auto vary = [&](const std::string& name, auto style, int styles, auto color, int colors) {
    // `i` counts through the pairs of style and colour: with 5 colours, 7 is style 1 and colour 2.
    // It begins at 1 because pair 0 is the look drawn first.
    for (int i = 1; i < styles * colors; ++i) {
      AvatarLook look;
      look.*style = static_cast<std::uint8_t>(i / colors);
      look.*color = static_cast<std::uint8_t>(i % colors);
      figure.dress(look);
      expectNew(figure.icon()->read(), name + " " + look.text());
    }
  };
  vary("face", &AvatarLook::face, faces, &AvatarLook::eyes_color, eyeColors);
  vary("hair", &AvatarLook::hair, hairStyles, &AvatarLook::hair_color, hairColors);
}

TEST_F(Characters, EveryPieceChangesTheAvatarAndStaysInItsPicture) {
  // The field of the look that a piece of each type goes into; types that aren't listed are
  // skipped below.
  const std::map<int, std::uint16_t AvatarLook::*> places{{PieceType::eWeapon, &AvatarLook::weapon},
                                                          {PieceType::eHead, &AvatarLook::head},
                                                          {PieceType::eBody, &AvatarLook::body},
                                                          {PieceType::eAura, &AvatarLook::aura}};
  for (std::uint8_t body_type = 0; body_type < 2; ++body_type) {
    AvatarLook bare;
    bare.body_type = body_type;
    AvatarFigure figure(bare);
    expectNew(figure.full()->read(), "nothing");
    for (const auto& piece : tables.Equip) {
      // These would look like the bare figure and fail as repeated pictures.
      const bool isNothing = piece.equip_id == 1 || piece.equip_id == 8 || piece.equip_id == 9;
      if (isNothing || !places.contains(piece.type)) continue;
      AvatarLook look = bare;
      look.*places.at(piece.type) = piece.equip_id;
      figure.dress(look);
      const auto picture = figure.full();
      // Comes before the battle figure is drawn into the same picture, so only the avatar itself
      // is judged.
      EXPECT_FALSE(touchesTheEdge(picture->read())) << piece.name;
      // An aura has to show in its battle template too, and that drawing becomes part of the
      // picture compared below.
      if (piece.type == PieceType::eAura) {
        const AvatarDress dress = AvatarDress::of(look);
        Figurine inBattle;
        inBattle->setModel(cmnUtilities::CreateResource<const puppet::Model>(dress.templates[0]));
        inBattle->setTexture(AvatarDress::Aura,
                             cmnUtilities::CreateResource(dress.textures[AvatarDress::Aura]));
        inBattle->still("standby");
        EXPECT_GT(inBattle->extent().width, 0) << piece.name;
        inBattle.drawInto(*picture, {1, 1}, {0, -200});
      }
      expectNew(picture->read(), piece.name);
      if (piece.type != PieceType::eWeapon) continue;
      // Moves through the win in steps of 0.2 until `winning` turns false, checking the picture at
      // each.
      for (figure.beginWin(); figure.winning();) {
        const Image moment = figure.step(0.2f)->read();
        EXPECT_FALSE(touchesTheEdge(moment)) << piece.name << " while it is raised";
      }
    }
  }
}
