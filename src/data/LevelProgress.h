#pragma once
#include <cstdint>

// How far so much experience leads from a level to the next on a curve (eID_LvType), from 0 to 1. Without a
// next level it is 1.
float levelProgress(int lv_type, int lv, std::uint64_t exp);
