#include "server/ServerWorld.h"

#include <stdexcept>

#include "protocol/Master.h"
#include "rules/Growth.h"
#include "server/Transaction.h"
#include "server/battle/Hall.h"
#include "tables/rows/M_Rank.h"
#include "tables/rows/MasterInfoTable.h"

namespace server {
namespace {

Table::AnyTable* tableOf(const gdTable& tables, std::string_view server_name) {
  for (const auto& row : tables.MasterInfo)
    if (row.server_name == server_name) return tables.Find(row.field_name);
  return nullptr;
}

// Players keep numbers from the tables, which may be others by now: those of blocks, chips and equipment, the
// points that their avatars have left, what their companions' levels cost, and how many blocks their rank lets
// them lay. As guilds fight with members who never log in, too, all players are gone through: one at a time,
// since there may be many.
void renewPlayers(World& world) {
  const std::vector<std::uint64_t> ids = Transaction(world.database).ids<Player>();
  for (const std::uint64_t id : ids) {
    Transaction store(world.database);
    Player* player = store.find<Player>(id);
    if (!player) continue;
    for (auto& block : player->u_skill_block) rules::renew(world.tables, block);
    for (auto& chip : player->u_inchip) rules::renew(world.tables, chip);
    for (auto& piece : player->u_equip) rules::renew(world.tables, piece);
    for (auto& avatar : player->u_avatar) rules::renew(world.tables, avatar);
    for (auto& unit : player->u_unit) rules::renew(world.tables, unit);
    if (const auto* rank = world.tables.Rank.Item(player->u_status.player_rank)) {
      auto& status = player->u_status;
      status.a_skillblock_max = std::max(status.a_skillblock_max, rank->a_skillblock_max);
      status.p_skillblock_max = std::max(status.p_skillblock_max, rank->p_skillblock_max);
    }
    store.commit();
  }
}

}  // namespace

World::World(const std::filesystem::path& folder, const std::function<void(gdTable&)>& fill, Content what,
             std::uint64_t seed)
    : content(std::move(what)), database(folder), chance(seed) {
  fill(tables);
  content.check(tables);
  renewPlayers(*this);
  hall = std::make_unique<Hall>(content.of<BattleContent>(), address);
}

World::~World() = default;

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
    update.members.insert_or_assign(name, std::move(text));
  }
  update.date = date;
  townspeople.clear();
  renewPlayers(*this);
  battle = BattleMaster(tables);
}

std::string World::code(int length) {
  static constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  static_assert(letters.size() == 32);
  std::string text;
  std::random_device device;
  while (length-- > 0) text += letters[device() % letters.size()];
  return text;
}

}  // namespace server
