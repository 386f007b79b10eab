#pragma once
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tools/pack/Job.h"

namespace pack {

// Where the picture of this name belongs: where its row of M_Resource says, if it has one.
inline std::string picturePath(Maker& maker, const std::string& name) {
  const std::string below = "/" + name + ".png";
  for (const auto& row : maker.tables().Resource)
    if (row.path.ends_with(below)) return row.path;
  return name + ".png";
}

}  // namespace pack
