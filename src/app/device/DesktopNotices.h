#pragma once
#include "app/device/Device.h"

namespace DesktopNotices {

// From now on the device shows its notices on the player's desktop, whose session keeps a timer for each: it
// goes off also when the game has long ended, and is gone once the player logs out. Where there is no such
// session nothing happens.
//
// Nobody waits for the session's programs, and one that hangs is ended after so many seconds.
void use(Device& device, double patience = 3);

}  // namespace DesktopNotices
