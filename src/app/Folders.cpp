/*
 * Turns two folder macros set by the build into paths.
 */
#include "app/Folders.h"

std::filesystem::path Folders::content() { return CONTENT_FOLDER; }
std::filesystem::path Folders::packed() { return PACKED_CONTENT; }
