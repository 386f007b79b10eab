#pragma once
#include <filesystem>

#include "engine/base/Bytes.h"

namespace server {

// SQLite reads its log up to the first frame with a wrong check sum, and takes whatever follows for remains
// of an older log. Whether finished changes of this one are left there, so that it must have been damaged.
//
// A kill in the very middle of writing the last frame can look the same.
bool holdsUnreadChanges(ByteView log, std::size_t pageSize);

// Whether the log is that of another state of the database, such as a newer one that a backup was copied
// over. The first change in a log brings the number (PRAGMA user_version) that its database has then. One
// without it is from before that was so, and counts as the database's own; and so does one that fits the
// copy, since the database's number may be what is damaged.
bool isOfAnotherState(const std::filesystem::path& log, const std::filesystem::path& database,
                      const std::filesystem::path& copy);

}  // namespace server
