/*
 * Turns a battle context into its own bytes and back, so an image fits only an engine with the
 * same layout and byte order.
 */
#include "gvg/formats/SavedImage.h"

#include <bit>
#include <cstring>

namespace gvg {

static_assert(std::endian::native == std::endian::little);

ByteView imageOf(const SBattleContext& battle) {
  return {reinterpret_cast<const std::uint8_t*>(&battle), sizeof battle};
}

Result<std::unique_ptr<SBattleContext>> readImage(ByteView image) {
  if (image.size() != sizeof(SBattleContext)) return Failure{"it has not the size of a battle"};
  auto battle = std::make_unique<SBattleContext>();
  std::memcpy(battle.get(), image.data(), image.size());
  if (const char* reason = checkContext(*battle)) return Failure{reason};
  return battle;
}

std::int64_t versionOfImage(ByteView image) {
  std::int64_t version = 0;
  // Only the size is checked here, so the version can be told even for an image that readImage
  // refuses.
  if (image.size() >= sizeof(SBattleContext)) std::memcpy(&version, image.data(), sizeof version);
  return version;
}

}  // namespace gvg
