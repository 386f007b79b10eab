#include "app/device/UUID.h"

#include <cctype>
#include <random>

#include "app/device/Device.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"

namespace {

bool wellFormed(std::string_view id) {
  constexpr std::string_view form = "hhhhhhhh-hhhh-hhhh-hhhh-hhhhhhhhhhhh";
  return std::ranges::equal(id, form, [](char letter, char place) {
    return place == '-' ? letter == '-' : std::isxdigit(static_cast<unsigned char>(letter)) != 0;
  });
}

// Not from the game's own source of chance, which may be set to repeat itself.
std::string generate() {
  std::random_device chance;
  const std::uint32_t a = chance(), b = chance(), c = chance(), d = chance();
  return formatText("{0:X8}-{1:X4}-4{2:X3}-{3:X4}-{4:X4}{5:X8}", a, b >> 16, b & 0xFFF,
                    (c >> 16 & 0x3FFF) | 0x8000, c & 0xFFFF, d);
}

}  // namespace

const std::string& UUID::Identifier() {
  std::string& id = Device::get().installId;
  if (!id.empty()) return id;

  const std::filesystem::path file = Device::get().dataFolder / "data/.uuid";
  const auto kept = readText(file);
  if (kept && wellFormed(trim(*kept))) return id = trim(*kept);
  if (kept) {
    Log::error("the install identifier is damaged; a new one takes its place");
    std::filesystem::rename(file, file.string() + ".old");
  }
  createFolders(file.parent_path());
  const std::string made = generate();
  writeFile(file, made);
  return id = made;
}
