/*
 * Checks how an avatar is drawn onto a picture, from the choice of its pieces to the finished
 * pixels. The fixture puts a render beside its picture on one scene object and gives it an avatar
 * with three different sets. The tests read back the look the render has settled on, the textures
 * of a dress, or a hash of the picture's pixels. Such a hash is compared with an earlier one or
 * with that of a figure drawn anew, so no reference images are needed. Drawing takes frames, so a
 * test must let the game run before it looks.
 */
#include "game/avatars/UIAvatarRender.h"

#include <gmock/gmock.h>

#include "assets/bundles/gdResourceUtility.h"
#include "assets/characters/gsAvatarIcon.h"
#include "data/gdGuild.h"
#include "tables/gdTable.h"
#include "tables/rows/M_WeaponMotion.h"
#include "tests/tools/Playing.h"
#include "ui/view/UICameraHolder.h"

namespace {

using namespace UIAvatarUtility;

// Its pieces have their ids as numbers.
gdAvatar avatarWith(gdAvatar::Set main, gdAvatar::Set sub = {}, gdAvatar::Set fashion = {}) {
  const auto things = std::make_shared<gdBelongings>();
  const auto own = [&](std::uint64_t id) {
    gdEquipment piece;
    piece.equip_no = piece.equip_id = id;
    things->Equipment.Equipment.set(piece);
  };
  // One piece for each row of the table, so a test can put on whatever the table knows.
  for (const auto& row : gdTable::Instance()->Equip) own(row.equip_id);
  // The main set is owned even where the table has no row for it: 60000 becomes a piece that
  // exists but can't be looked up. 0 is an empty place and no piece.
  for (const std::uint64_t id : main)
    if (id != 0) own(id);
  gdAvatar avatar;
  avatar.belongings = things;
  avatar.equipment_id = main;
  avatar.sub_equipment_id = sub;
  avatar.appearance_equipment_id = fashion;
  return avatar;
}

// Hashes the pixels and not the texture's identity, so two textures drawn separately count as
// equal when they look alike. No texture gives 0.
std::size_t hashOf(const TexturePtr& texture) {
  return texture ? std::hash<std::string_view>()(textOf(texture->read().pixels)) : 0;
}

struct AvatarRender : testing::Test {
  // Stays first: members are built in this order, and the scene objects and tables used below it
  // need a running game.
  Playing game{Newcomer};
  Ref<Picture> picture = SceneObject::create("avatar")->add<Picture>();
  Ref<UIAvatarRender> render = picture->object()->add<UIAvatarRender>();
  // The sets differ on purpose. The main body 301 lies under the fashion body 305, and the second
  // set has no head, so each result tells which set it came from.
  gdAvatar avatar = avatarWith({105, 201, 301}, {112, 0, 303}, {0, 0, 305});

  AvatarRender() {
    render->SetTexture(picture);
    render->SetAvatarData(&avatar);
  }
  // Holds the test until the routine has ended, within a limit, so that what it has drawn can be
  // compared on the next line.
  void finish(Task<> routine) {
    const Running running = Tasks::get().run(std::move(routine));
    game.until([&] { return running.finished(); }, 5);
  }
  std::size_t shown() const { return hashOf(picture->texture()); }
  std::array<int, 3> worn() const {
    return {render->look().weapon, render->look().head, render->look().body};
  }
};

}  // namespace

TEST_F(AvatarRender, TheModesChooseWhatIsWorn) {
  using Worn = std::array<int, 3>;
  // At first all sets count: fashion has only the body 305, which covers 301, while its two zeros
  // let 105 and 201 of the main set through.
  EXPECT_EQ(worn(), (Worn{105, 201, 305}));
  render->SetEquipHead(202);
  EXPECT_EQ(worn(), (Worn{105, 201, 305})) << "there is no set for all";
  render->SetEquipMode(SUB);
  render->SetEquipHead(202);
  // The second set alone: 112 and 303 come from it, 202 fills its empty head, and the fashion body
  // no longer covers anything. GetEquipWeapon still answers with the main set's 105.
  EXPECT_EQ(worn(), (Worn{112, 202, 303}));
  EXPECT_EQ(render->GetEquipWeapon(), 105);
  EXPECT_EQ(avatar.sub_equipment_id[gdEquipIndex::eHead], 0u) << "it works on a copy";

  render->SetDisplayMode(UIAvatarRender::MAKING);
  render->SetEquipWeaponID(7);
  // While an avatar is being made the look is a fixed one. The weapon 7 is remembered and can be
  // asked for, but it does not change what is worn.
  EXPECT_EQ(worn(), (Worn{5, 0, 6}));
  EXPECT_EQ(render->GetEquipWeapon(), 7);

  render->SetDisplayMode(UIAvatarRender::VIEWER);
  render->SetEquipViewer({106, 203, 302, 401, 402, 0, 304, 501});
  // The viewer takes its pieces straight from the list. The seventh, 304, covers the third, 302,
  // as a fashion body covers the main one.
  EXPECT_EQ(worn(), (Worn{106, 203, 304}));
}

// Compares the textures that are chosen and draws nothing, so the cases stay quick and a failure
// names the piece.
TEST_F(AvatarRender, PiecesCoverHairAndWornWeapons) {
  const auto dressed = [](gdAvatar::Set pieces) { return AvatarDress::of(avatarWith(pieces)).textures; };
  const auto hair = gdResourceUtility::GetAvatarHairStyleColorResID(0, 0);
  for (const auto& [head, keepsHair] :
       {std::pair{0u, true}, {201, false}, {202, true}, {203, false}, {208, true}}) {
    // A head piece either leaves the avatar's own hair and adds a texture in the Head place, like
    // 202, or takes the place of the hair and leaves Head empty, like 201. With no head piece the
    // hair stays and Head is empty, too.
    EXPECT_EQ(dressed({0, head})[AvatarDress::Hair] == hair, keepsHair) << head;
    EXPECT_EQ(dressed({0, head})[AvatarDress::Head] != 0, head && keepsHair) << head;
  }
  // Bands, shoes, mittens and a sword, under nothing, gloves, boots and both.
  const std::pair<std::uint64_t, const char*> shownUnder[] = {
      {301, "1111"}, {303, "0101"}, {304, "1011"}, {305, "0001"}};
  // Each digit stands for one weapon in the order of the inner loop. Body 303 expects 0101: 101
  // and 103 vanish under it, while 102 and 105 stay visible.
  for (const auto& [body, expected] : shownUnder) {
    std::string seen;
    for (const std::uint64_t weapon : {101, 102, 103, 105})
      seen += dressed({weapon, 0, body})[AvatarDress::Weapon] ? '1' : '0';
    EXPECT_EQ(seen, expected) << body;
  }
  // The fourth place alone does not make an aura: 501 gives one there, and 401 does not.
  EXPECT_NE(dressed({0, 0, 0, 501})[AvatarDress::Aura], 0u);
  EXPECT_EQ(dressed({0, 0, 0, 401})[AvatarDress::Aura], 0u);
}

TEST_F(AvatarRender, AChangeShowsOnALaterFrameAsIfDrawnAnew) {
  finish(render->RoutineNewRender());
  const auto before = shown();
  EXPECT_EQ(before, hashOf(AvatarFigure(avatar).full()));
  render->SetEquipMode(MAIN);
  render->SetEquipHead(0);
  render->SetBody(EBodyType::eFat);
  render->SetHairColor(3);
  // The setters only take note of a change. The picture keeps its old pixels until frames have
  // passed, so the four changes above can be made without a drawing in between.
  EXPECT_EQ(shown(), before);
  game.frames();
  EXPECT_NE(shown(), before);
  // Compared with look() and not with the avatar, because the changes were made to the render's
  // copy.
  EXPECT_EQ(shown(), hashOf(AvatarFigure(render->look()).full()));

  // With no avatar and an inactive render the routine must still end, and the old figure must not
  // stay on the picture.
  render->SetAvatarData(nullptr);
  render->SetActive(false);
  finish(render->RoutineUpdateRender());
  EXPECT_FALSE(picture->texture());
}

TEST_F(AvatarRender, ItRejoicesAndComesToRestWhetherItKeptItsFigureOrNot) {
  // The two routines differ in whether the figure is kept for later. PlayWin has to work after
  // both, and must come back to exactly the pixels from before it.
  for (const bool keep : {true, false}) {
    finish(keep ? render->RoutineNewRender() : render->RoutineUpdateRender());
    const auto atRest = shown();
    render->PlayWin();
    game.frames(30);
    EXPECT_TRUE(render->IsAnimation());
    EXPECT_NE(shown(), atRest);
    game.until([&] { return !render->IsAnimation(); });
    EXPECT_EQ(shown(), atRest);
  }
}

TEST_F(AvatarRender, WhatIsMissingIsLoggedAndKeepsNobodyWaiting) {
  game.expectsErrors = true;
  const gdAvatar undressed = avatarWith({}), unknown = avatarWith({60000});
  render->SetAvatarData(&undressed);
  finish(render->RoutineNewRender());
  const auto bare = shown();
  render->SetAvatarData(&unknown);
  finish(render->RoutineNewRender());
  // A piece without a table row is left out of the drawing, so this avatar looks the same as one
  // that wears nothing.
  EXPECT_EQ(shown(), bare);
  EXPECT_THAT(game.errors, testing::Contains(testing::HasSubstr("60000")));

  // A template without the labels, and none at all.
  auto& motions = gdTable::Instance()->WeaponMotion;
  auto row = *motions.Item(1);
  // Both values are read before the first round writes to the row. The row is a copy, and the
  // table sees a change only through AddParam.
  for (const std::uint32_t res_id : {row.atk_motion_res3_s, 0u}) {
    row.atk_motion_res1_s = res_id;
    motions.AddParam(row);
    // Emptied each round, or the message of the first would satisfy the check of the second.
    game.errors.clear();
    render->SetAvatarData(&undressed);
    render->PlayWin();
    game.until([&] { return !render->IsAnimation(); }, 3);
    EXPECT_THAT(game.errors, testing::Contains(testing::HasSubstr("\"win\"")));
  }

  // Made while the render lives, but run after its object has gone. It must end all the same, or
  // whoever awaits it would wait for ever.
  Task<> routine = render->RoutineNewRender();
  render->object()->destroyAtOnce();
  finish(std::move(routine));
}

TEST_F(AvatarRender, AnIconIsTheSameFromEverySourceAndSurvivesAsText) {
  const auto holder = UICameraHolder::Instance();
  gdGuildPlayer member;
  // Differs from the fixture's avatar in the weapon, 116 for 105, and in the covered body, 302 for
  // 301. Head 201 and fashion body 305 agree. The lookup below must still find the avatar's icon,
  // so neither difference may count.
  member.avatar_info.equip_id1 = 116;
  member.avatar_info.equip_id2 = 201;
  member.avatar_info.equip_id3 = 302;
  member.avatar_info.etc_equip_id3 = 305;
  EXPECT_FALSE(holder->GetPlayerCachedIcon(member));
  holder->RequestIcon(picture, avatar);
  game.until([&] { return !holder->IsRenderPlaying(); }, 30);  // what it wears is loaded meanwhile
  ASSERT_TRUE(picture->texture());
  EXPECT_EQ(holder->GetPlayerCachedIcon(member), picture->texture());
  EXPECT_EQ(holder->GetIconCachedIcon(iconOf(&avatar)), picture->texture());

  finish(render->RoutineAvatarCreateIcon(&avatar));
  const auto decoded = gsAvatarIcon::CreateTexture(render->GetAvatarCreateIcon());
  ASSERT_TRUE(decoded);
  // The icon went to text and back, so this is another texture and only its pixels can be
  // compared.
  EXPECT_EQ(hashOf(decoded), shown());
  EXPECT_FALSE(gsAvatarIcon::CreateTexture("iVBORw0KGgo="));
}

TEST_F(AvatarRender, TheHolderTellsTheEndOfAMotionEvenWhenItIsCutShort) {
  const auto holder = UICameraHolder::Instance();
  int ends = 0;
  const auto atRest = hashOf(AvatarFigure(avatar).full());
  for (const bool cutShort : {false, true}) {
    holder->RequestAnim(picture, avatar, [&] { ++ends; });
    game.frames(30);
    EXPECT_NE(shown(), atRest);
    // A new request for the same picture cuts the motion short. Its callback must still be called,
    // or a caller that waits for the end would hang.
    if (cutShort) holder->RequestFull(picture, avatar);
    // The small limit shows that a motion that was cut short ends soon.
    game.until([&] { return !holder->IsRenderPlaying(); }, cutShort ? 4 : 600);
    EXPECT_EQ(shown(), atRest);
  }
  // One call for each round, whether the motion ran out or was cut.
  EXPECT_EQ(ends, 2);
}
