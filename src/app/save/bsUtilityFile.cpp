/*
 * Creates the folder that a file needs, tells whether a file exists, and deletes one after
 * SaveQueue has finished its waiting saves.
 */
#include "app/save/bsUtilityFile.h"

#include "app/save/SaveQueue.h"
#include "engine/base/Files.h"

void bsUtilityFile::CreateDirectory(const std::string& path) {
  createFolders(std::filesystem::path(path).parent_path());
}

bool bsUtilityFile::DeleteFile(const std::string& path) {
  SaveQueue::finish();
  return removeFile(path);
}

bool bsUtilityFile::ExistFile(const std::string& path) { return std::filesystem::exists(path); }
