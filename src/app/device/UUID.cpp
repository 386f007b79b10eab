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

// The second copy is written twice, so that damage to it shows.
std::string twice(const std::string& id) { return id + "\n" + id + "\n"; }

std::optional<std::string> readCopy(const std::filesystem::path& file) {
  const std::string text = readText(file).value_or("");
  const std::string id = text.substr(0, text.find('\n'));
  return wellFormed(id) && text == twice(id) ? std::optional(id) : std::nullopt;
}

// A few wrong digits are damage; an identifier that is wholly another was put there on purpose.
bool isGarbled(std::string_view id, std::string_view original) {
  int wrong = 0;
  for (std::size_t i = 0; i < id.size(); ++i) wrong += id[i] != original[i];
  return 0 < wrong && wrong <= 8;
}

}  // namespace

const std::string& UUID::Identifier() {
  std::string& id = Device::get().installId;
  if (!id.empty()) return id;

  const std::filesystem::path file = Device::get().dataFolder / "data/.uuid",
                              second = file.string() + ".copy";
  const auto kept = readText(file);
  const auto copy = readCopy(second);
  std::string found(trim(kept.value_or("")));
  if (!wellFormed(found) || (copy && isGarbled(found, *copy))) {
    if (copy)
      Log::warning("the install identifier was damaged and is restored from its copy");
    else if (kept)
      Log::error("the install identifier is damaged; a new one takes its place");
    if (kept) std::filesystem::rename(file, file.string() + ".old");
    found = copy ? *copy : generate();
    createFolders(file.parent_path());
    writeFile(file, found);
  }
  if (copy != found) writeFile(second, twice(found));
  return id = found;
}
