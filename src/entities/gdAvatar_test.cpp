/*
 * Checks what avatars, equipment, skill blocks and chips add up to once replies have filled the
 * stores, and what icons, parties and the level gauge make of them. The fixture puts rows into the
 * shared tables and then receives one JSON reply; the tests read the stores through gdUserData,
 * some after further replies or changes. The expected sums come from that JSON, so a number
 * changed there shifts several tests.
 */
#include "data/gdUserDataAvatar.h"

#include <gmock/gmock.h>

#include "data/Data_test.h"
#include "data/gdParty.h"
#include "data/gdUserDataGuild.h"
#include "entities/LevelProgress.h"
#include "entities/gdEquipment.h"
#include "entities/gdInchip.h"
#include "entities/gdSkillBlock.h"
#include "protocol/Equip.h"
#include "protocol/GuildRoster.h"
#include "protocol/Inchip.h"
#include "protocol/Session.h"
#include "protocol/Unit.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Lv.h"
#include "tables/rows/M_SkillBlock.h"

namespace {

using testing::ElementsAre;
using Data = gdUserData;

// An avatar with a sword, a hat in the second set and a cape for its looks; three blocks, of which it can use
// the first two, and two chips in the first.
constexpr const char* avatar = R"({
  "u_avatar":[{"avatar_no":1,"lv":3,"btl_power":1000,"hp":50,"pow":10,"inc_pow":3,"inc_qel_enha_lv":4,
    "equip1":11,"sub_equip2":12,"etc_equip3":13,"am_no_single":2,"am_no_gvg":1,
    "u_skillblock_position":[{"am_no":2,"skillblock_id":1,"pos_x":1},{"am_no":2,"skillblock_id":2},
      {"am_no":2,"skillblock_id":3},{"am_no":2,"skillblock_id":1,"pos_x":4}]}],
  "u_equip":[{"equip_no":11,"equip_id":1,"btl_power":200,"inc_pow":5,"inc_qel_enha_lv":1,"atk":7,"charge_mop":2},
    {"equip_no":12,"equip_id":2,"btl_power":30,"inc_pow":-1,"atk":1,"charge_mop":9},
    {"equip_no":13,"equip_id":3,"btl_power":5000,"inc_pow":500}],
  "u_skill_block":[{"skillblock_id":1,"btl_power":4,"turn":300,"need_mop":10,"slot1":21,"slot2":22,"awake_cnt":1},
    {"skillblock_id":2,"btl_power":2},{"skillblock_id":3,"btl_power":70000}],
  "u_inchip":[{"inchip_no":21,"inchip_id":5,"btl_power":1,"turn":50,"need_mop":3},{"inchip_no":22,"btl_power":2}]})";

struct Avatar : testing::Test {
  Avatar() {
    Table::M_SkillBlockRow active{1}, passive{2}, strong{3};
    active.type = strong.type = Table::eM_SkillBlockBlockType::eBlockType_Active;
    passive.type = Table::eM_SkillBlockBlockType::eBlockType_Passive;
    // The avatar's 4 and the sword's 1 just meet this need of 5; the 6 of the strong block stays
    // out of reach.
    active.qel_enha_need_lv = 5;
    strong.qel_enha_need_lv = 6;
    active.slot1 = active.slot2 = active.slot3 = 1;
    active.slot2_release = 1;
    active.slot3_release = 2;
    active.description = "つよい";
    gdTable::Instance()->SkillBlock.AddParams(std::vector{active, passive, strong});
    // Chip 21 is of this kind. Chip 22 comes without a kind and finds no row.
    Table::M_InchipRow chip{5};
    chip.description = "はやい";
    gdTable::Instance()->Inchip.AddParam(chip);
    received<PlayerExchange>(avatar);
  }
  // Built before the constructor's body runs, as members are, so the rows and the reply come after
  // it.
  TestData data;
};

}  // namespace

TEST_F(Avatar, IsAsStrongAsItsTwoSetsAndTheBlocksThatItCanUse) {
  const gdAvatar& own = *Data::Avatar().GetAvatar(1);
  // The cape's 500 stays out, as it is worn for looks.
  EXPECT_EQ(own.getAdjusted().Power, 10 + 3 + 5 - 1);
  EXPECT_EQ(own.getAdjusted_HP(), 50);
  EXPECT_EQ(own.getAdjusted_Qel().Enhance, 5);
  EXPECT_EQ(own.getAtk(), 8u);
  EXPECT_EQ(own.getAdjusted_charge_mop(), 2u) << "only weapons charge";
  EXPECT_EQ(own.getAdjusted_battle_power(nullptr), 1230);
  // False picks am_no_gvg, which is 1, and the reply places no blocks in that memory.
  EXPECT_EQ(own.getAdjusted_battle_power(false), 1230);
  // True picks memory 2. Block 1 gives 4 and its chips 1 and 2, block 2 gives 2. Block 1 is placed
  // twice but counts once, and the 70000 of block 3 stay out.
  EXPECT_EQ(own.getAdjusted_battle_power(true), 1230 + 4 + 1 + 2 + 2);

  received<EquipSaleExchange>(R"({"delete_list":[11]})");
  // Enhance falls from 5 to 4, so block 1 and its chips drop out together with the sword's own
  // 200.
  EXPECT_EQ(own.getAdjusted_battle_power(true), 1030 + 2) << "without its sword it can't use the first block";
  EXPECT_EQ(own.equipment()[gdEquipIndex::eWeapon], nullptr);
}

TEST_F(Avatar, IconsShowItsLooksBeforeWhatItWears) {
  gdAvatar dressed;
  dressed.belongings = Data::Avatar().GetAvatar(1)->belongings;
  dressed.avatar_config.hair_id = 4;
  // By gdEquipIndex, piece 12 is on the head and piece 11 on the body. The looks put piece 13 over
  // the body, so the icon shows kind 3 there instead of 1, while the head still shows kind 2.
  dressed.equipment_id = {0, 12, 11};
  dressed.appearance_equipment_id = {0, 0, 13};
  EXPECT_EQ(toJson(iconOf(&dressed)),
            R"({"body":0,"face":0,"hair":4,"hair_color":0,"eyes_color":0,"equip_id2":2,"equip_id3":3})");
  EXPECT_EQ(iconOf(nullptr).equip_id2, 0u);
}

TEST_F(Avatar, OfAnotherPlayerKeepsItsOwnThings) {
  // Empties the player's own stores, so what is found below can't come from them.
  received<PlayerExchange>("{}");
  received<GuildAvatarDetailExchange>(avatar, {5});
  const auto detail = Data::Guild().GetCachedAvatarDetail(5);
  // Eleven newer replies push out the one of 5, yet what detail holds must stay usable afterwards.
  for (std::uint64_t id = 100; id < 111; ++id) received<GuildAvatarDetailExchange>(avatar, {id});
  EXPECT_EQ(Data::Guild().GetCachedAvatarDetail(5), nullptr) << "no more than eleven are kept";
  EXPECT_NE(Data::Guild().GetCachedAvatarDetail(110), nullptr);

  EXPECT_EQ(detail->Avatar.getAdjusted_battle_power(true), 1239);
  EXPECT_EQ(detail->GetEquipment(12)->equip_id, 2);
  EXPECT_EQ(Data::Equipment().GetEquipment(12), nullptr);
}

TEST_F(Avatar, ABlockIsWhatItIsAndWhatItsChipsAdd) {
  const gdSkillBlock& block = *Data::SkillBlock().GetSkillBlock(1);
  EXPECT_EQ(block.Turn(Data::Belongings()), 350);
  EXPECT_EQ(block.NeedMop(Data::Belongings()), 13);
  // Chip 22 has no row, so its empty description adds just the last line break.
  EXPECT_EQ(block.Description(Data::Belongings()), "つよい\n＜インチップ＞\nはやい\n");
  const auto slots = block.Inchips(Data::Belongings());
  EXPECT_TRUE(slots[1].isOpen());
  EXPECT_FALSE(slots[2].isOpen()) << "not awake enough";
  EXPECT_TRUE(slots[3].isVoid());
  const gdSkillBlockPosition placed = Data::Avatar().GetAvatar(1)->getAuraMemory(true)->contents.back();
  EXPECT_EQ(placed.pos_x, 4) << "where it was put last";
  EXPECT_EQ(placed.getAdjusted_Turn(Data::Belongings()), 3);
  EXPECT_EQ(placed.getInChipID(0, Data::Belongings()), 5);
  EXPECT_EQ(placed.getInChipID(9, Data::Belongings()), -1);
}

TEST_F(Avatar, ChipsMoveFromSlotToSlot) {
  // Packs block and slot index into one number: 11 is index 1 of block 1, and -1 is nowhere. The
  // chip itself must be held, since the result of find is used unchecked.
  auto place = [](std::uint64_t chip) {
    const auto slot = Data::Inchip().QelInchip.find(chip)->EquipSlot(Data::Belongings());
    return slot ? slot->skillblock_id * 10 + slot->Idx : -1;
  };
  EXPECT_EQ(place(22), 11);
  // Chip 22 leaves block 1 by being put into block 2. The list replaces what the block held, so a
  // shorter one also empties slots.
  Data::SkillBlock().SetChips(2, {0, 0, 22});
  EXPECT_EQ(place(22), 22);
  EXPECT_FALSE(Data::SkillBlock().GetSkillBlock(1)->Inchips(Data::Belongings())[1].isUsed());
  Data::SkillBlock().SetChips(2, {22});
  EXPECT_EQ(place(22), 20);
  Data::SkillBlock().SetChips(2, {});
  EXPECT_EQ(place(22), -1);
  received<InchipSaleExchange>(R"({"delete_list":[21]})");
  EXPECT_FALSE(Data::SkillBlock().GetSkillBlock(1)->Inchips(Data::Belongings())[0].isUsed())
      << "the chip is gone";
}

TEST_F(Avatar, APartySendsOnlyWhatIsThere) {
  // The request names avatar 1, units 7 and 8 and card 9. Unit 8 is never received and the avatar
  // is removed below, so both go out as 0.
  received<UnitPartyExchange>(R"({"u_spcard":[{"spcard_id":9}]})", {2, {{2, 1, 7, 8, 0, 0, 9}}});
  received<UnitGrowthExchange>(R"({"u_unit":[{"unit_id":7}]})");
  EXPECT_EQ(Data::Party().LeadingUnit(), 7);
  Data::Avatar().Remove(1);
  const bsNetResCommonUParty sent = *Data::Party().GetParty(2);
  EXPECT_EQ(
      toJson(sent),
      R"({"party_id":2,"avatar_no":0,"unit_id1":7,"unit_id2":0,"unit_id3":0,"unit_id4":0,"spcard_id":9})")
      << "a card of which none is left over may be in a party";
}

TEST_F(Avatar, TheGaugeShowsTheWayToTheNextLevel) {
  constexpr std::uint8_t type = Table::eID_LvType::eLGCID_Equip;
  gdTable::Instance()->Lv.AddParams(std::vector<Table::M_LvRow>{
      {1, type, 1, 0, 0}, {2, type, 2, 100, 100}, {3, type, 3, 100, 200}, {4, type, 4, 0, 200}});
  struct {
    int lv;
    std::uint64_t exp;
    float share;
  } const cases[] = {{1, 0, 0}, {1, 25, .25f}, {1, 500, 1}, {2, 99, 0}, {3, 200, 1}, {4, 200, 1}, {9, 0, 1}};
  // At level 1, 25 of the 100 needed is a quarter and 500 is cut to 1. At level 2, 99 lies below
  // the 100 where that level starts and gives 0. Level 4 has no next level and level 9 no row, and
  // both count as full.
  for (const auto& c : cases) EXPECT_EQ(levelProgress(type, c.lv, c.exp), c.share) << c.lv << ", " << c.exp;
}
