#include "assets/bundles/Bundle.h"

#include <zip.h>

#include <ctime>
#include <stdexcept>

namespace {

constexpr zip_uint64_t largestFile = 1 << 28;

using Source = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;

Source sourceOf(ByteView bytes) {
  return {zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), zip_source_free};
}

// The archive gets a share in the source.
zip_t* openZip(const Source& source, int flags) {
  zip_t* opened = source ? zip_open_from_source(source.get(), flags, nullptr) : nullptr;
  if (opened) zip_source_keep(source.get());
  return opened;
}

// The archive writes local time, so this is the same day wherever it is made.
std::time_t fixedDate() {
  std::tm noon{.tm_hour = 12, .tm_mday = 1, .tm_year = 100, .tm_isdst = -1};
  return std::mktime(&noon);
}

bool isPackedAlready(std::string_view name) { return name.ends_with(".png") || name.ends_with(".awb"); }

}  // namespace

bool Bundle::isRaw(std::string_view name) {
  return name.ends_with(".acf") || name.ends_with(".acb") || name.ends_with(".awb") ||
         name.ends_with(".bytes");
}

Bundle::Bundle(Bytes archive, zip* opened) : archive_(std::move(archive)), zip_(opened, zip_discard) {}

Result<Bundle> Bundle::open(Bytes archive) {
  // Nothing at all would pass for an archive without files.
  zip_t* opened = archive.empty() ? nullptr : openZip(sourceOf(archive), ZIP_RDONLY);
  if (!opened) return Failure{"no bundle"};
  return Bundle(std::move(archive), opened);
}

std::vector<std::string> Bundle::names() const {
  std::vector<std::string> all;
  for (zip_int64_t i = 0; i < zip_get_num_entries(zip_.get(), 0); ++i)
    if (const char* name = zip_get_name(zip_.get(), i, 0)) all.push_back(name);
  return all;
}

bool Bundle::has(const std::string& name) const { return zip_name_locate(zip_.get(), name.c_str(), 0) >= 0; }

Result<Bytes> Bundle::read(const std::string& name) const {
  const Failure damaged{name + " is damaged"};
  zip_stat_t about;
  if (zip_stat(zip_.get(), name.c_str(), 0, &about) != 0 || about.size > largestFile) return damaged;
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen(zip_.get(), name.c_str(), 0),
                                                               zip_fclose);
  if (!file) return damaged;

  Bytes content(about.size);
  if (zip_fread(file.get(), content.data(), content.size()) != std::ssize(content)) return damaged;
  // The checksum is compared only when the end is met.
  if (char more; zip_fread(file.get(), &more, 1) != 0) return damaged;
  return content;
}

Bytes Bundle::write(const std::map<std::string, Bytes>& files) {
  const auto expect = [](bool done) {
    if (!done) throw std::runtime_error("a bundle can't be written");
  };
  const Source target = sourceOf({});
  std::unique_ptr<zip_t, void (*)(zip_t*)> archive(openZip(target, ZIP_TRUNCATE), zip_discard);
  expect(archive && !files.empty());
  for (const auto& [name, content] : files) {
    Source source = sourceOf(content);
    const zip_int64_t index = zip_file_add(archive.get(), name.c_str(), source.get(), ZIP_FL_ENC_UTF_8);
    expect(index >= 0);
    static_cast<void>(source.release());
    zip_file_set_mtime(archive.get(), index, fixedDate(), 0);
    zip_set_file_compression(archive.get(), index, isPackedAlready(name) ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 6);
  }
  expect(zip_close(archive.get()) == 0);
  static_cast<void>(archive.release());

  zip_stat_t about;
  expect(zip_source_stat(target.get(), &about) == 0 && zip_source_open(target.get()) == 0);
  Bytes bytes(about.size);
  expect(zip_source_read(target.get(), bytes.data(), bytes.size()) == std::ssize(bytes));
  zip_source_close(target.get());
  return bytes;
}
