#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Bytes.h"

// Files of the device. What goes wrong with one that is there (no permission, a full disk) is thrown as
// std::filesystem::filesystem_error, which names the file and the reason.

// The whole file; nothing when there is none.
std::optional<Bytes> readBytes(const std::filesystem::path& file);
std::optional<std::string> readText(const std::filesystem::path& file);

// Replaces the file as a whole: even after a crash at any moment, whoever looks finds the old or the new one.
void writeFile(const std::filesystem::path& file, ByteView content);
void writeFile(const std::filesystem::path& file, std::string_view content);

bool removeFile(const std::filesystem::path& file);  // false when there was none
// Sorted names; none when there is no such folder.
std::vector<std::string> listFolder(const std::filesystem::path& folder);
// With missing parents; what it makes is for this user only.
void createFolders(const std::filesystem::path& folder);

// Where a relative path that came from outside leads, or nothing when it could leave the root. All such paths
// go through here.
std::optional<std::filesystem::path> insideFolder(const std::filesystem::path& root,
                                                  std::string_view relative);

// Where a program of this name keeps what must last. It may not exist yet.
std::filesystem::path dataFolder(std::string_view program);
