#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Where each picture, model, sound or script lies.
struct M_ResourceRow {
  std::uint32_t resource_id = 0, assetbundle_id = 0;
  std::uint8_t preload = 0;
  std::string path, valiant, component;
  RECORD(M_ResourceRow, resource_id, assetbundle_id, preload, path, valiant, component)
};

struct M_Resource : BaseTable<M_ResourceRow> {
  M_Resource() : BaseTable("1f20a450372043846ffcfebff180b43a", 9) {}
};

}  // namespace Table
