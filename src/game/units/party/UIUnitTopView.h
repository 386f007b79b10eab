#pragma once
#include <optional>

#include "app/ClassWide.h"
#include "game/units/party/PartyEdit.h"

struct UIUnitTop;

// The player's five parties, one of which may be edited. Whoever wants that to begin at once:
//
//   UIUnitTopView::MissionEditParty = party;
//   ViewHolder()->ViewHistoryCrearSkipOnce = ViewHolder()->ChangeView(View::UIUnitTopView);
class UIUnitTopView : public UIPartyEditView {
 public:
  static inline auto& MissionEditParty = ClassWide::ofPlayer<std::optional<bsNetResCommonUParty>>();

  PartyEdit* edit() override { return edit_ ? &*edit_ : nullptr; }

 private:
  Task<> Load() override;
  void OnAwake() override;
  void OnStart() override;
  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override;
  void OnViewChange(int) override;

  void showMode();
  Task<> beginEdit();
  Task<> ModeChange();
  void onTap(int slot);
  void autoSet();
  Task<> SaveParty();
  Task<> EditDestruction();
  Task<> endEdit();

  std::optional<PartyEdit> edit_;
  int party_id_ = 0;  // the one in front, also after a look at somebody
  Ref<UIUnitTop> top;
};
