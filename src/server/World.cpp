/*
 * Builds what the server shares among its players: the filled tables, the content, and the battle
 * tables as one JSON text with its hash. The constructor fills the tables first, since the check
 * of the content and the battle text both read them. Later, `publish` applies changes to the
 * tables and gathers their text in `update`.
 */
#include "server/World.h"

#include <stdexcept>

#include "engine/data/Cipher.h"
#include "engine/data/Json.h"
#include "protocol/Master.h"
#include "tables/rows/M_Effect.h"
#include "tables/rows/M_EffectContent.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_MissionAIJudge.h"
#include "tables/rows/M_MissionAISet.h"
#include "tables/rows/M_SkillSet.h"
#include "tables/rows/M_SkillTarget.h"
#include "tables/rows/M_SkillTargetEffect.h"
#include "tables/rows/M_SkillTargetFilter.h"
#include "tables/rows/M_TargetFilter.h"
#include "tables/rows/M_TeamTarget.h"
#include "tables/rows/MasterInfoTable.h"

namespace server {
namespace {

template <class Rows>
std::string rowsOf(const Rows& table) {
  std::vector<typename Rows::Param> rows;
  for (const auto& row : table) rows.push_back(row);
  return toJson(rows);
}

std::string battleMaster(const gdTable& tables) {
  std::string text;
// The first member opens the object and the others begin with a comma:
// {"SkillSet":[…],"SkillTarget":[…] and so on, closed by the return.
#define ADD(property) \
  text += (text.empty() ? "{\"" : ",\"") + std::string(#property "\":") + rowsOf(tables.property)
  ADD(SkillSet), ADD(SkillTarget), ADD(SkillTargetEffect), ADD(SkillTargetFilter), ADD(TargetFilter);
  ADD(TeamTarget), ADD(Effect), ADD(EffectContent), ADD(MissionAIJudge), ADD(MissionAISet);
#undef ADD
  return text + "}";
}

// Published changes use server names, while `Find` wants the field name; MasterInfo links the two.
// Null when it has no such row.
Table::AnyTable* tableOf(const gdTable& tables, std::string_view server_name) {
  for (const auto& row : tables.MasterInfo)
    if (row.server_name == server_name) return tables.Find(row.field_name);
  return nullptr;
}

}  // namespace

World::World(std::filesystem::path folder, const std::function<void(gdTable&)>& fill, Content what,
             std::uint64_t seed)
    : content(std::move(what)), players(folder / "players"), chance(seed) {
  fill(tables);
  for (const std::uint16_t id : content.avatar_equips)
    if (!tables.Equip.Item(id))
      throw std::runtime_error("avatar_equips: there is no equipment " + std::to_string(id));
  battle.master = battleMaster(tables);
  // The hash covers the exact bytes of `master`, so it has to be made after the text is complete.
  battle.hash = toHex(sha1(bytesOf(battle.master)));
}

void World::publish(DateTime date, std::string_view changes) {
  auto members = json::members(changes);
  if (!members) throw std::invalid_argument(members.error());
  for (auto& [name, text] : *members) {
    if (name == "delete_list") {
      const auto removed = fromJson<std::vector<MasterResultProtocol::DeleteTbl>>(text);
      if (!removed) throw std::invalid_argument(removed.error());
      for (const auto& row : *removed)
        if (auto* table = tableOf(tables, row.table_name)) table->Remove(row.pk_value);
    } else if (auto* table = tableOf(tables, name)) {
      if (const std::string reason = table->AddParams(text); !reason.empty())
        throw std::invalid_argument(reason);
    }
    // A name without a table is kept here too. Publishing a name again replaces its earlier text
    // and doesn't add to it.
    update.members.insert_or_assign(name, std::move(text));
  }
  update.date = date;
}

std::string World::code(int length) {
  // I, O, 0 and 1 are left out, as they are easily confused. The 32 that remain divide the range
  // of `device()` evenly, so each is equally likely. The seed of the world has no influence on
  // codes.
  static constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  static_assert(letters.size() == 32);
  std::string text;
  std::random_device device;
  while (length-- > 0) text += letters[device() % letters.size()];
  return text;
}

}  // namespace server
