#pragma once
#include "data/gdShop.h"

// The two ways into the list of cards: all that a pack can give, or its opening and what it has given.
void showCardsOfPack(const gdMShopItem& pack);
void showDrawnCards(const gdMShopItem& pack, std::vector<std::uint16_t> spcard_ids);
