#pragma once

// Tells that a mission costs more stamina than the player has, and offers the way to the shop.
//
//   if (!gdOutGame::StaminaCheck(cost)) return UINormalMissionStaminaDialog2::Open(cost);
namespace UINormalMissionStaminaDialog2 {
void Open(int use_stamina);
}
