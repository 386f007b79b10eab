/*
 * Turns the player's data in gdUserData into a set of text lines, so that two states can be
 * compared by comparing two sets. storeDigest walks the stores and hands single values to
 * Digest::value and whole lists to Digest::records, which writes each record through value too.
 * The order within a list leaves no trace in the set, so wherever a position matters it is written
 * into the line.
 */
#include "tests/tools/StoreDigest.h"

#include "data/gdGiftBox.h"
#include "data/gdHome.h"
#include "data/gdItem.h"
#include "data/gdMission.h"
#include "data/gdParty.h"
#include "data/gdRequest.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "engine/data/Json.h"

namespace {

struct Digest {
  // Equal lines fall together, so records show up separately only if something in them differs.
  std::set<std::string> lines;

  void value(std::string_view name, const auto&... values) {
    // The values follow the name as JSON, in the order given and with a blank before each:
    // ("active party", 3) becomes "active party 3".
    std::string line(name);
    ((line += " " + toJson(values)), ...);
    lines.insert(std::move(line));
  }
  // A pile of which nothing is left is as good as none.
  template <class Record>
  void records(std::string_view name, const auto& store) {
    for (const Record& record : store) {
      // Decided for each record type when compiling: a type without num has all its records
      // written.
      if constexpr (requires { record.num; })
        if (record.num == 0) continue;
      value(name, record);
    }
  }

  void player(const gdUserGeneral& p) {
    value("name", p.PlayerName());
    value("rank, experience", p.PlayerRank(), p.Exp());
    value("Dovin, coins, tickets", p.Dovin(), p.RovarCoin(), p.CardTicket());
    // Both amounts stay apart, so a shift from one to the other shows even when the sum is the
    // same.
    value("diamonds", p.FreeDia(), p.PurchaseDia());
    value("most stamina, battle points", p.StaminaMax(), p.BpMax());
    value("room for equipment, chips", p.EquipmentHolderMax(), p.InchipHolderMax());
    value("aura memory", p.AuraMemoryW(), p.AuraMemoryH(), p.ActiveSkillBlockMax(), p.PassiveSkillBlockMax());
    value("released", p.SystemRelease());
    value("hours, who may look", p.TimeGroup(), p.AvatarRange());
    value("transfer code", p.TransferCode);
  }

  void avatar(const gdAvatar& a) {
    // The number begins each line of this avatar; without it, equal values of two avatars would
    // merge into one line.
    const std::string name = formatText("avatar {0}", a.avatar_no);
    const AvatarConfig& looks = a.avatar_config;
    value(name + " looks", looks.name, looks.voice_set, looks.body_type, looks.face_id, looks.hair_id,
          looks.hair_color_id, looks.eyes_color_id);
    value(name + " growth", a.avatar_qel_type_id, a.lv, a.exp, a.pt_basic, a.pt_qel, a.btl_power);
    // The index is part of the line, so the same pieces in other places give other lines. The
    // other two arrays have to be at least as long as equipment_id.
    for (std::size_t i = 0; i < a.equipment_id.size(); ++i)
      value(name + " wears", i, a.equipment_id[i], a.sub_equipment_id[i], a.appearance_equipment_id[i]);
    value(name + " uses memories", a.am_no_single, a.am_no_gvg);
    // All three memories have to exist, as each is used unchecked. The order of blocks within one
    // doesn't matter.
    for (const int am_no : {1, 2, 3})
      for (const auto& block : a.AuraMemory(am_no)->contents)
        value(name + " memory", am_no, block.skillblock_id, block.pos_x, block.pos_y);
  }
};

}  // namespace

std::set<std::string> storeDigest() {
  using Data = gdUserData;
  Digest all;
  all.player(Data::General());
  for (const gdAvatar& avatar : Data::Avatar().Character) all.avatar(avatar);
  for (const gdParty& party : Data::Party().PartyList)
    all.value("party", party.party_id, party.avatar_no,
              std::vector(party.unit_id.begin(), party.unit_id.end()), party.spcard_id);
  all.value("active party", Data::Party().ActivePartyId);
  all.records<bsNetResCommonEquipment>("equipment", Data::Equipment().Equipment);
  all.records<bsNetResCommonInchip>("chip", Data::Inchip().QelInchip);
  all.records<bsNetResCommonSkillBlock>("skill block", Data::SkillBlock().SkillBlockList());
  all.records<bsNetResCommonUnit>("companion", Data::Unit().Character);
  all.records<bsNetResCommonSpcard>("card", Data::SpCard().SpCards);
  all.records<bsNetResCommonItem>("item", Data::Item().Item);
  all.records<bsNetResCommonCode>("recipe", Data::Code().Code);
  all.records<bsNetResCommonMission>("mission", Data::Mission().Mission);
  all.records<bsNetResCommonRequest>("errand", Data::Request().Request);
  // While the flag is set, no gift is written at all, so the gifts of two digests compare only if
  // the flag was clear for both.
  if (!Data::Home().IsBoxChangedFlag) all.records<bsNetResCommonGiftBox>("gift", Data::GiftBox().Box);
  return all.lines;
}
