#pragma once
#include <set>
#include <string>

// What the game knows of the player, as far as a fresh load tells it: a line for each thing.
std::set<std::string> storeDigest();
