#pragma once
#include "data/gdShop.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

// The opening of a card pack: it comes, shakes and tears, and each card rises and turns. A touch ends it.
namespace UIShopTicketEffect {

// However it ends, the screen and the back key are back then.
Task<> Open(gdMShopItem pack, std::vector<std::uint16_t> spcard_ids);

}  // namespace UIShopTicketEffect

// Gives the layout UI/card_pack the colour and the number of this pack.
void dressPack(Ref<SceneObject> wrapper, const gdMShopItem& pack);
