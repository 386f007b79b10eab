#pragma once
#include <map>
#include <string>

#include "engine/base/Bytes.h"

// The files of all tables, by class, with as many rows as a full game has: some 27,000.
const std::map<std::string, Bytes>& fullGame();
