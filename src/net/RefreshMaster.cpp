/*
 * Brings the master tables up to date with a reply from the server. Reading leaves the rows of
 * each table as text; the refresh then deletes, adds and saves, parsing a table only when its turn
 * comes and yielding a frame after each one. The reply is held by reference all that time and must
 * outlive the task. The dates of the update are stored last and only if nothing failed, and they
 * are wiped when the downloaded tables can't be loaded, so that they don't vouch for tables that
 * aren't there.
 */
#include "net/RefreshMaster.h"

#include <set>

#include "app/gsDebug.h"
#include "data/Received.h"
#include "data/gdDownloadFileInfo.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Log.h"
#include "net/bsNetworkManager.h"
#include "protocol/Master.h"
#include "protocol/StatusCode.h"
#include "tables/gdTable.h"
#include "tables/rows/MasterInfoTable.h"

namespace {

struct Refresh {
  const MasterResultProtocol& reply;
  gdTable& tables = *gdTable::Instance();
  // Tables touched by a deletion or a login bonus. They need saving even when the reply brings no
  // rows under their name.
  std::set<Table::AnyTable*> changed = {};
  bool complete = true;  // whether all that came is in the tables and on the device

  // Doesn't stop the refresh: the other tables still get their turn, but the dates won't be
  // stored.
  void fail(const std::string& table, const std::string& reason) {
    Log::error(table + ": " + reason);
    complete = false;
  }

  // The server's name for a table is looked up in MasterInfo to find the table itself. A name that
  // isn't there is passed over, which doesn't count as a failure.
  void remove(const MasterResultProtocol::DeleteTbl& entry) {
    for (const auto& info : tables.MasterInfo) {
      if (info.server_name != entry.table_name) continue;
      if (Table::AnyTable* table = tables.Find(info.field_name)) {
        table->Remove(entry.pk_value);
        changed.insert(table);
      }
      return;
    }
  }

  // Times in which logging in is rewarded come with their rewards, which have a table of their own.
  template <class Time, class Reward>
  void add(const OptionalList<Time>& times, std::vector<Reward> Time::*rewards, auto& table,
           auto& rewardTable) {
    if (!times) return;
    for (const Time& time : *times) {
      table.AddParam(time);
      rewardTable.AddParams(time.*rewards);
    }
    // Both are marked by hand, because their rows don't come through the texts in the reply and
    // the loop over the tables would skip them.
    changed.insert({&table, &rewardTable});
  }

  // One table a frame.
  Task<> takeOver() {
    // Deleting comes before adding, so a row that is both deleted and sent anew is there in the
    // end.
    if (reply.body.delete_list)
      for (const auto& entry : *reply.body.delete_list) remove(entry);
    add(reply.body.m_loginbonus_sp, &MasterResultProtocol::LoginbonusSP::m_loginbonus_sp_reward,
        tables.LoginBonusSP, tables.LoginBonusSPReward);
    add(reply.body.m_loginbonus_cb, &MasterResultProtocol::LoginbonusCB::m_loginbonus_cb_reward,
        tables.LoginBonusCB, tables.LoginBonusCBReward);

    for (const auto& info : tables.MasterInfo) {
      Table::AnyTable* table = tables.Find(info.field_name);
      const auto rows = reply.tables.find(info.server_name);
      // Skipped tables cost no frame; only those with new rows or an earlier change are saved.
      if (!table || (rows == reply.tables.end() && !changed.contains(table))) continue;
      if (rows != reply.tables.end())
        if (const std::string reason = table->AddParams(rows->second); !reason.empty())
          fail(info.server_name, reason);
      // A file that can't be written is caught here, so that it counts as a failure of this table
      // and not of the whole task.
      try {
        table->SaveBinary(gdTable::GetPath(info.local_name, false));
      } catch (const std::exception& error) {
        fail(info.server_name, error.what());
      }
      co_await nextFrame();
    }
  }
};

void UpdateURL(const std::string& url_store, const std::string& url_review, const std::string& url_support) {
  gdUserData::UrlStore() = url_store;
  gdUserData::UrlReview() = url_review;
  gdUserData::UrlSupport() = url_support;
}
void UpdateURLSore(const std::string& url_store) { gdUserData::UrlStore() = url_store; }

}  // namespace

// The tables beside the other members are left as texts for the refresh.
static std::string read(std::string_view text, MasterResultProtocol& reply) {
  const std::string reason = receiving::read(text, reply);
  if (auto members = json::members(text)) reply.tables = std::move(*members);
  // A table sent as null would otherwise count as one with rows to add.
  std::erase_if(reply.tables, [](const auto& table) { return table.second == "null"; });
  // The login bonuses have their rewards nested within them and were read as members above, so
  // they must not be added a second time as plain rows.
  reply.tables.erase("m_loginbonus_sp");
  reply.tables.erase("m_loginbonus_cb");
  return reason;
}
// From there comes the version that the server wants.
FAILED(Master) {
  // Only the address of the store is taken from a failed reply; the other addresses keep their
  // values.
  if (reply.StatusCode() == eStatusCodeTable::SC_RequiredNewestVersion) UpdateURLSore(reply.body.url_store);
}
RECEIVED(Master) {}  // but for RefreshMaster, which takes many frames

Task<> RefreshMaster(const MasterResultProtocol& reply) {
  const auto& body = reply.body;
  UpdateURL(body.url_store, body.url_review, body.url_support);
  // Addresses and file information are taken over at once, before the first frame is given away.
  if (body.m_dlfile_info) gdUserData::DownloadFileInfo().Update(*body.m_dlfile_info);

  Refresh refresh{reply};
  if (!gsDebug::Instance()->UseLocalMaster) co_await refresh.takeOver();

  // A date left at its default means that none came. Unless both are there, no version is
  // recorded.
  if (body.master_max_update == DateTime() || body.master_max_opdate == DateTime()) co_return;
  // Not asked for again in this run; in the next one, if something is missing.
  bsNetworkManager::Instance()->MasterUpdateUtil.SetLocalLatest(body.master_max_update,
                                                                body.master_max_opdate);
  if (!refresh.complete) co_return;
  gdUserData::Local().MasterUpdateInfo = {body.master_max_update, body.master_max_opdate, body.date};
  // The tables are already in use by now, so failing to store the dates is reported and goes no
  // further.
  try {
    gdUserData::Local().SaveMasterUpdate();
  } catch (...) {
    reportException("dates of the master tables");
  }
}

void LoadRefreshedTables() {
  // True means that the tables are loaded and the dates hold. Otherwise they are cleared on the
  // device as well as in the manager, since either alone would still claim the old version.
  if (gdTable::Instance()->CreateDownload()) return;
  gdUserData::Local().MasterUpdateInfo = {};
  gdUserData::Local().SaveMasterUpdate();
  bsNetworkManager::Instance()->MasterUpdateUtil.Clear();
}
