#pragma once
// What nearly every screen is written with. Its stores, tables and requests it includes itself;
// game/items/UIGiftBoxView.cpp is the model.

#include "assets/sound/gsSound.h"
#include "data/gdUserData.h"
#include "engine/base/Format.h"
#include "engine/content/Parts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/netSeq.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UICommonButton.h"
