#pragma once
#include <memory>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"
#include "gvg/Setup.h"

// A context as a suspended battle saves it: its own bytes.
namespace gvg {

// The view lasts as long as the context.
ByteView imageOf(const SBattleContext& battle);
// Fails on another size, and on all that `checkContext` refuses.
Result<std::unique_ptr<SBattleContext>> readImage(ByteView image);
// That of the engine which wrote it; 0 for an image that is too short.
std::int64_t versionOfImage(ByteView image);

}  // namespace gvg
