/*
 * Reads and writes zip archives through libzip. For reading, an Archive presents a size and a
 * Reader to the library as a source that can seek, so bytes are fetched as libzip asks for them;
 * an archive in memory takes the same way with a Reader that copies. Writing fills a source in
 * memory, closes the archive and reads the result back out of that source. Sources change owners
 * at fixed steps, and the smart pointers are released just there.
 */
#include "assets/bundles/Bundle.h"

#include <zip.h>

#include <ctime>
#include <stdexcept>

namespace {

// 256 MiB. The size comes from the archive itself, and Bundle::read allocates that much before it
// has unpacked anything.
constexpr zip_uint64_t largestFile = 1 << 28;

using Source = std::unique_ptr<zip_source_t, void (*)(zip_source_t*)>;

// The 0 leaves the bytes with the caller and libzip makes no copy, so they must outlive the
// source.
Source sourceOf(ByteView bytes) {
  return {zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), zip_source_free};
}

// An archive as the library reads it.
struct Archive {
  std::uint64_t size;
  Bundle::Reader read;
  // Stays between 0 and size: zip_source_seek_compute_offset refuses any other target, and a read
  // is cut at the end. So size - at can't wrap.
  std::uint64_t at = 0;
  zip_error_t error{};

  static zip_int64_t answer(void* self, void* data, zip_uint64_t length, zip_source_cmd_t command) {
    return static_cast<Archive*>(self)->answer(data, length, command);
  }

  zip_int64_t answer(void* data, zip_uint64_t length, zip_source_cmd_t command) {
    switch (command) {
      // No writing command is in the list, which makes the source read-only for libzip.
      case ZIP_SOURCE_SUPPORTS:
        return zip_source_make_command_bitmap(ZIP_SOURCE_OPEN, ZIP_SOURCE_READ, ZIP_SOURCE_CLOSE,
                                              ZIP_SOURCE_STAT, ZIP_SOURCE_ERROR, ZIP_SOURCE_FREE,
                                              ZIP_SOURCE_SEEK, ZIP_SOURCE_TELL, -1);
      case ZIP_SOURCE_OPEN:
        at = 0;
        return 0;
      case ZIP_SOURCE_READ:
        // With a size of 100 and at being 90, a request for 64 bytes gives 10. The next one gives
        // 0, which libzip takes as the end.
        length = std::min(length, size - at);
        if (!read(at, {static_cast<std::uint8_t*>(data), length})) return fail(ZIP_ER_READ);
        at += length;
        return static_cast<zip_int64_t>(length);
      case ZIP_SOURCE_SEEK: {
        const zip_int64_t there = zip_source_seek_compute_offset(at, size, data, length, &error);
        if (there < 0) return -1;
        at = static_cast<std::uint64_t>(there);
        return 0;
      }
      case ZIP_SOURCE_TELL:
        return static_cast<zip_int64_t>(at);
      case ZIP_SOURCE_STAT: {
        auto& about = *static_cast<zip_stat_t*>(data);
        zip_stat_init(&about);
        about.size = size;
        about.valid = ZIP_STAT_SIZE;
        return sizeof about;
      }
      case ZIP_SOURCE_CLOSE:
        return 0;
      case ZIP_SOURCE_ERROR:
        return zip_error_to_data(&error, data, length);
      // Sent when the last share in the source is given up. From zip_source_function_create on
      // this is the only place that deletes the Archive.
      case ZIP_SOURCE_FREE:
        delete this;
        return 0;
      default:
        return fail(ZIP_ER_OPNOTSUPP);
    }
  }

  zip_int64_t fail(int reason) {
    zip_error_set(&error, reason, 0);
    return -1;
  }
};

// The archive gets a share in the source.
zip_t* openZip(const Source& source, int flags) {
  // A successful zip_open_from_source takes over one share. The extra one from zip_source_keep
  // lets the caller's Source free its own without pulling the source from under the archive.
  zip_t* opened = source ? zip_open_from_source(source.get(), flags, nullptr) : nullptr;
  if (opened) zip_source_keep(source.get());
  return opened;
}

// The archive writes local time, so this is the same day wherever it is made.
std::time_t fixedDate() {
  // With tm_isdst at -1 mktime finds out by itself whether summer time holds, so the hour isn't
  // shifted.
  std::tm noon{.tm_hour = 12, .tm_mday = 1, .tm_year = 100, .tm_isdst = -1};
  return std::mktime(&noon);
}

bool isPackedAlready(std::string_view name) { return name.ends_with(".png") || name.ends_with(".awb"); }

}  // namespace

bool Bundle::isRaw(std::string_view name) {
  return name.ends_with(".acf") || name.ends_with(".acb") || name.ends_with(".awb") ||
         name.ends_with(".bytes");
}

// zip_discard closes without writing anything back.
Bundle::Bundle(zip* opened) : zip_(opened, zip_discard) {}

Result<Bundle> Bundle::open(Bytes archive) {
  // Taken before archive is moved into the Reader. That Reader checks no range itself, since
  // Archive::answer never asks for bytes beyond size.
  const std::uint64_t size = archive.size();
  return open(size, [all = std::move(archive)](std::uint64_t at, std::span<std::uint8_t> to) {
    std::copy_n(all.data() + at, to.size(), to.data());
    return true;
  });
}

Result<Bundle> Bundle::open(std::uint64_t size, Reader read) {
  const Failure failure{"no bundle"};
  if (size == 0) return failure;  // it would pass for an archive without files
  auto archive = std::make_unique<Archive>(size, std::move(read));
  const Source source(zip_source_function_create(Archive::answer, archive.get(), nullptr), zip_source_free);
  // libzip owns the Archive once the source exists. If the source couldn't be made, the unique_ptr
  // still deletes it.
  if (source) static_cast<void>(archive.release());
  zip_t* opened = openZip(source, ZIP_RDONLY);
  return opened ? Result<Bundle>(Bundle(opened)) : failure;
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
  // zip_fread gives -1 on an error. std::ssize keeps the comparison signed, so an error and a
  // short read both count as damage.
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
  // libzip writes no archive without entries, so an empty map is refused here.
  expect(archive && !files.empty());
  // The map goes through the names in sorted order, which keeps the order of the entries the same
  // for the same files.
  for (const auto& [name, content] : files) {
    Source source = sourceOf(content);
    const zip_int64_t index = zip_file_add(archive.get(), name.c_str(), source.get(), ZIP_FL_ENC_UTF_8);
    expect(index >= 0);
    // The archive owns the source only after a successful add; if expect throws before, the
    // unique_ptr frees it.
    static_cast<void>(source.release());
    zip_file_set_mtime(archive.get(), index, fixedDate(), 0);
    zip_set_file_compression(archive.get(), index, isPackedAlready(name) ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 6);
  }
  // Only now does libzip read the contents, so files must live until here. A successful close
  // frees the archive, hence the release; after a failed one the unique_ptr discards it.
  expect(zip_close(archive.get()) == 0);
  static_cast<void>(archive.release());

  zip_stat_t about;
  expect(zip_source_stat(target.get(), &about) == 0 && zip_source_open(target.get()) == 0);
  Bytes bytes(about.size);
  expect(zip_source_read(target.get(), bytes.data(), bytes.size()) == std::ssize(bytes));
  zip_source_close(target.get());
  return bytes;
}
