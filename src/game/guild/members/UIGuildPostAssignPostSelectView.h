#pragma once
#include "app/ClassWide.h"
#include "game/guild/UIGuildViewBase.h"

// The guild's posts with their holders, of which one is given to the chosen member or taken from him.
class UIGuildPostAssignPostSelectView : public UIGuildViewBase {
 public:
  static inline std::uint64_t& playerID = ClassWide::ofPlayer<std::uint64_t>();  // the chosen member

 private:
  bool HasSomethingToShow() const override { return IsManager() && guild().Players.contains(playerID); }
  void GatherShown(gsDownload::Gather& gather) const override;
  void OnGuildStart() override;

  Task<> designate(std::uint64_t role_no);
  Task<> dismiss(std::uint64_t role_no);
  void hold(std::uint64_t role_no);

  std::string playerName;
};
