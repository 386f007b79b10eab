/*
 * Stops the player at a full store of equipment or inchips with a dialog that shows the number
 * held beside the limit, and whose right button leads to the view where they are sold.
 */
#include "game/units/mission/HoldingLimits.h"

#include "data/gdOutGame.h"
#include "data/gdUserGeneral.h"
#include "entities/gdBelongings.h"
#include "game/Screens.h"

namespace {

void offerToSell(const DialogReplaceText& text, int view) {
  // The view is captured by value, because the button is pressed after this function has returned.
  UIDialogHolder::Open(text, {.right = [view] { UIView::Holder()->ChangeView(view); }});
}

}  // namespace

bool EquipOverDialog() {
  if (!gdOutGame::IsEquipOver()) return false;
  offerToSell({Dialog::MISSION_EQUIP_OVER,
               {gdUserData::Equipment().Equipment.size(), gdUserData::General().EquipmentHolderMax()}},
              View::UIEquipmentSellView);
  return true;
}

bool InChipOverDialog() {
  if (!gdOutGame::IsInChipOver()) return false;
  offerToSell({Dialog::MISSION_INCHIP_OVER,
               {gdUserData::Inchip().QelInchip.size(), gdUserData::General().InchipHolderMax()}},
              View::UIInChipSellView);
  return true;
}
