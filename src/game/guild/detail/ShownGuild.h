#pragma once
#include "app/ClassWide.h"
#include "data/gdGuild.h"
#include "engine/task/Task.h"

// The guild that the details or the members are shown of:
//
//   ShownGuild::OpenDetail(row.guild_id);
//
// Each of the two views keeps the one that it was opened with, for the way back.
class ShownGuild {
 public:
  static void OpenDetail(std::uint64_t guild_id);
  static void OpenMembers(std::uint64_t guild_id);

  std::uint64_t Id() const;  // opened by a link it is the player's own, or 0
  // Whether its detail is there now, and what that shows on the device. One that is cached isn't asked for.
  Task<bool> Fetch();
  const gdGuildDetail& operator*() const { return *detail_; }
  const gdGuildDetail* operator->() const { return detail_.get(); }

 private:
  static void open(int view, std::uint64_t guild_id);
  static inline std::uint64_t& targetGuildID = ClassWide::ofPlayer<std::uint64_t>();

  std::uint64_t id_ = std::exchange(targetGuildID, 0);
  std::shared_ptr<const gdGuildDetail> detail_;
};
