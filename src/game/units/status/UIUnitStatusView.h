#pragma once
#include <optional>

#include "app/ClassWide.h"
#include "data/gdUserDataUnit.h"
#include "game/units/party/PartyEdit.h"

// All about one companion, which needn't be the player's:
//
//   UIUnitStatusView::Open(*gdUserData::Unit().GetUnit(id), true);
//   UIUnitStatusView::Open(gdUnit(row), false);
class UIUnitStatusView : public UIPartyEditView {
 public:
  // Whether the change of views was accepted. The flag offers the way to the power-up screen.
  static bool Open(const gdUnit& unit, bool isEnhanceEnable);

  Task<> Load() override;
  void OnStart() override;

 private:
  static inline auto& Target = ClassWide::ofPlayer<std::optional<gdUnit>>();
  static inline bool& IsEnhanceEnable = ClassWide::ofPlayer(false);

  void enhance();

  std::optional<gdUnit> _target;
  bool _isEnhanceEnable = false;
};
