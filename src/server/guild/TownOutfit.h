#pragma once
#include "server/guild/Townspeople.h"

namespace server {

// Gives one of the townspeople what a player has by this level: an avatar with equipment, a board and a card.
void fitOut(const gdTable& tables, Player& player, int lv, Lot lot);

}  // namespace server
