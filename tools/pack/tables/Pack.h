#pragma once
#include <filesystem>
#include <string>
#include <vector>

// Makes the files of all tables from their rows: M_Item.txt in one folder becomes Table/M_Item.bytes in the
// other. When there are mistakes it gives them, as in "M_Item.txt:12: item_id 7 stands twice", and changes
// nothing.
std::vector<std::string> packTables(const std::filesystem::path& rows, const std::filesystem::path& out);
