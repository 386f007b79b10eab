#pragma once
#include "tools/pack/Job.h"

// The maker that comes before all others: tables/M_Item.txt becomes Table/M_Item.bytes.
void listTables(pack::Maker& maker);
