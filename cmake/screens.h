// What nearly every screen uses.
#include "cmake/standard.h"
#include "data/gdUserData.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "net/netSeq.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/UIView.h"
