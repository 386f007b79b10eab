#pragma once
#include "engine/touch/Toggle.h"
#include "tables/rows/M_Inchip.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

struct gdInchip;

// Tells what a chip is, over any screen. One of the player's can be marked as a favourite there.
//
//   UIInChipPopup::Open(*tables.Inchip.Item(reward.value));
//   UIInChipPopup::Open(chip, [this](bool isChangeFavorite) { if (isChangeFavorite) refill(); });
class UIInChipPopup : public UIModalBase {
 public:
  UIInChipPopup();

  static Ref<UIInChipPopup> Open(const gdInchip& chip, std::function<void(bool isChangeFavorite)> closed);
  static Ref<UIInChipPopup> Open(const Table::M_InchipRow& master);

  void OnAwake() override;

 private:
  void Init(const gdInchip& chip);
  void OnBack() override;
  Task<> saveAndClose();

  Get<Toggle> _favoriteBtn;
  Add<UICommonButton> _closeBtn1, _closeBtn2;
  std::uint64_t target = 0;
  std::function<void(bool)> callback;
};
