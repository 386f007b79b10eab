#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/data/Result.h"

class gdTable;

// The battle master: what the rules need of the tables, as one JSON text.
//
//   gvg::Engine engine(*gvg::readMaster(gvg::writeMaster(tables)));
namespace gvg {

struct Master;

std::string writeMaster(const gdTable& tables);
// Fails on a text that is cut or has no mission, on kinds that the rules don't know, and on ids without a
// row.
Result<std::shared_ptr<const Master>> readMaster(std::string_view text);

}  // namespace gvg
