#pragma once
#include "engine/base/Bytes.h"

namespace server {

// SQLite reads its log up to the first frame with a wrong check sum, and takes whatever follows for remains
// of an older log. Whether finished changes of this one are left there, so that it must have been damaged.
//
// A kill in the very middle of writing the last frame can look the same.
bool holdsUnreadChanges(ByteView log, std::size_t pageSize);

}  // namespace server
