// What the files of screens use besides, but for the ids of texts and views and the records of replies: a new
// one must not rebuild them all.
#include "cmake/screens.h"
// Those below count on the standard headers above.
#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/content/Parts.h"
#include "entities/gdRecords.h"
#include "tables/gdTable.h"
#include "ui/common/RewardCategory.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UIPager.h"
#include "ui/list/UITabs.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UICommonButton.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"
