/*
 * Reads and writes the container that lists the bundles. It starts with two lengths of 4 bytes,
 * lowest byte first; then come a zip archive with the entries as JSON and a table of records, each
 * a digest of 20 bytes and a size of 4. In memory the entries are in bundles_ and the table is in
 * sizes_, keyed by the digest in hexadecimal; fileOf leads from an entry to its key.
 */
#include "assets/bundles/Manifest.h"

#include "assets/bundles/Bundle.h"
#include "engine/base/Format.h"
#include "engine/data/Cipher.h"
#include "engine/data/Json.h"

namespace {

constexpr const char* MANIFEST_ASSET_NAME = "assetbundlemanifest";
constexpr std::size_t headSize = 8, digestSize = 20, recordSize = digestSize + 4;

std::uint32_t numberAt(ByteView bytes, std::size_t at) {
  std::uint32_t number = 0;
  // Starts at the highest byte: 01 02 00 00 gives 513.
  for (int i = 3; i >= 0; --i) number = number << 8 | bytes[at + i];
  return number;
}

void addNumber(Bytes& bytes, std::size_t number) {
  // The cast keeps the lowest 8 bits of each shift, so 513 is added as 01 02 00 00, which numberAt
  // reads back. Only the lower 32 bits of the number are kept.
  for (int i = 0; i < 4; ++i) bytes.push_back(static_cast<std::uint8_t>(number >> 8 * i));
}

Result<std::vector<Manifest::Entry>> listIn(ByteView archive) {
  const Result<Bundle> bundle = Bundle::open(Bytes(archive.begin(), archive.end()));
  if (!bundle) return Failure{bundle.error()};
  const Result<Bytes> list = bundle->read(MANIFEST_ASSET_NAME);
  if (!list) return Failure{list.error()};
  return fromJson<std::vector<Manifest::Entry>>(textOf(*list));
}

}  // namespace

Result<Manifest> Manifest::read(ByteView container) {
  if (container.size() < headSize) return Failure{"the container is too short"};
  // A negative length reads as a huge one.
  const std::uint64_t listSize = numberAt(container, 0), tableSize = numberAt(container, 4);
  // The sum of two 32-bit lengths can't wrap in 64 bits, and the check above keeps size() -
  // headSize from going below zero. Bytes left over behind the table are allowed.
  if (listSize == 0 || tableSize == 0 || listSize + tableSize > container.size() - headSize)
    return Failure{"the container's lengths don't fit"};

  auto list = listIn(container.subspan(headSize, listSize));
  if (!list) return Failure{list.error()};
  Manifest manifest;
  manifest.bundles_ = std::move(*list);
  ByteView table = container.subspan(headSize + listSize, tableSize);
  // A rest shorter than a record is ignored: a table of 50 bytes gives two records of 24 and
  // leaves 2 bytes.
  for (; table.size() >= recordSize; table = table.subspan(recordSize))
    if (!manifest.sizes_.emplace(toHex(table.first(digestSize)), numberAt(table, digestSize)).second)
      return Failure{"a file stands twice in the container"};
  return manifest;
}

Bytes Manifest::write() const {
  const std::string json = toJson(bundles_);
  const Bytes list = Bundle::write({{MANIFEST_ASSET_NAME, Bytes(json.begin(), json.end())}});
  Bytes container;
  addNumber(container, list.size());
  addNumber(container, sizes_.size() * recordSize);
  container.insert(container.end(), list.begin(), list.end());
  for (const auto& [file, size] : sizes_) {
    // Two hexadecimal digits make one byte, so "0a" becomes 10. The key must have 40 valid digits,
    // as those from toHex in read do.
    for (std::size_t i = 0; i < digestSize; ++i)
      container.push_back(*parseNumber<std::uint8_t>(file.substr(2 * i, 2), 16));
    addNumber(container, size);
  }
  return container;
}

void Manifest::add(Entry entry, std::uint32_t size) {
  // Has to come before the push_back, which moves entry away.
  sizes_[fileOf(entry)] = size;
  bundles_.push_back(std::move(entry));
}

// Gives the first entry of that name. The pointer leads into bundles_, so a later add may leave it
// dangling.
const Manifest::Entry* Manifest::find(const std::string& name) const {
  const auto found = std::ranges::find(bundles_, name, &Entry::name);
  return found == bundles_.end() ? nullptr : &*found;
}

std::optional<std::uint32_t> Manifest::sizeOf(const Entry& bundle) const {
  const auto found = sizes_.find(fileOf(bundle));
  return found == sizes_.end() ? std::nullopt : std::optional(found->second);
}

std::string Manifest::hashOf(ByteView file) { return toHex(sha1(file)).substr(0, hashLength); }

// For the name "a" and the hash "b" this is the SHA-1 of "a.b" in 40 digits, the same form as the
// keys of sizes_.
std::string Manifest::MakeAssetBundleHashName(const std::string& name, const std::string& hash) {
  return toHex(sha1(bytesOf(name + "." + hash)));
}
