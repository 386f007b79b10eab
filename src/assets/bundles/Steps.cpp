#include "assets/bundles/Steps.h"

#include <unistd.h>

#include <cstdio>

#include "assets/bundles/Manifest.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Token.h"
#include "engine/task/Beside.h"
#include "net/bsNetworkManager.h"

namespace bundles {

namespace {

constexpr int DOWNLOAD_RETRAY_MAX = 3;
constexpr double DOWNLOAD_TIMEOUT_SEC = 300;
constexpr std::size_t TEMPORARY_BUFF_SIZE = 131072;  // what is written in a frame

using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

File openFile(const std::filesystem::path& path, const char* mode) {
  return {std::fopen(path.c_str(), mode), std::fclose};
}

std::string faultOf(const HttpReply& reply, std::optional<std::uint32_t> size) {
  if (reply.status != 0 && reply.status != 200) return "HTTP status " + printNumber(reply.status);
  if (!reply.error.empty()) return reply.error;
  return size && reply.body.size() != *size ? "not of the right size" : "";
}

// The archive's checksums leave out its names, so the hash of the whole is compared too.
Result<Bundle> opened(const Bytes& file, const std::string& hash) {
  if (Manifest::hashOf(file) == hash)
    if (auto plain = bsAssetEncryption::DecryptAES(file))
      if (auto bundle = Bundle::open(std::move(*plain))) return bundle;
  return Failure{RW_FILE_FORMAT};
}

// What a bundle on the device says in plain. In the middle the cipher goes by the block before, so it begins
// a little earlier.
Bundle::Reader deciphered(std::shared_ptr<std::FILE> file) {
  return [file = std::move(file)](std::uint64_t at, std::span<std::uint8_t> to) {
    constexpr std::uint64_t blocks = 96;  // whole ones, of any cipher of ours
    const std::uint64_t first = at < blocks ? 0 : (at / blocks - 1) * blocks, skipped = at - first;
    Bytes some((skipped + to.size() + blocks - 1) / blocks * blocks);
    const ssize_t got = ::pread(::fileno(file.get()), some.data(), some.size(), static_cast<off_t>(first));
    some.resize(static_cast<std::size_t>(std::max<ssize_t>(got, 0)));
    const Result<Bytes> plain = bsAssetEncryption::DecryptAES(some);
    if (!plain || plain->size() < skipped + to.size()) return false;
    std::copy_n(plain->data() + skipped, to.size(), to.data());
    return true;
  };
}

Result<Bytes> onlyFileOf(const Result<Bundle>& package) {
  const auto names = package ? package->names() : std::vector<std::string>();
  if (names.size() != 1) return Failure{RW_FILE_FORMAT};
  return package->read(names[0]);
}

}  // namespace

Task<> download(Cargo& cargo) {
  HttpRequest request{.url = cargo.url};
  if (cargo.size) request.most = *cargo.size;
  for (int attempt = 0; attempt < DOWNLOAD_RETRAY_MAX; ++attempt) {
    const auto transfer = bsNetworkManager::Instance()->http->start(request);
    const double end = Clock::get().realTime() + DOWNLOAD_TIMEOUT_SEC;
    const HttpReply* reply = nullptr;
    co_await until([&] { return (reply = transfer->poll()) || Clock::get().realTime() >= end; });
    cargo.error = reply ? faultOf(*reply, cargo.size) : "AssetBundle TimeOut Error";
    if (cargo.error.empty()) cargo.bytes.assign(reply->body.begin(), reply->body.end());
    if (cargo.error.empty() || !reply) break;
  }
}

// A file that is there counts as whole, so it gets its name last.
Task<> write(Cargo& cargo) {
  const bool isRaw = Bundle::isRaw(cargo.name);
  Result<Bytes> raw = Bytes();
  if (isRaw)
    raw = co_await beside([file = cargo.bytes, hash = cargo.hash] { return onlyFileOf(opened(file, hash)); });
  if (!raw) {
    cargo.error = RW_FILE_FORMAT;
    co_return;
  }
  const std::string draft = cargo.file.string() + std::string(draftEnding);
  const Token tidy([&] { std::remove(draft.c_str()); });
  const File file = openFile(draft, "wbe");
  bool isWritten = file != nullptr;
  for (ByteView rest = isRaw ? *raw : cargo.bytes; isWritten && !rest.empty();) {
    const std::size_t size = std::min(rest.size(), TEMPORARY_BUFF_SIZE);
    isWritten = std::fwrite(rest.data(), 1, size, file.get()) == size;
    rest = rest.subspan(size);
    co_await nextFrame();
  }
  isWritten = isWritten && std::fflush(file.get()) == 0 &&
              co_await beside([number = ::fileno(file.get())] { return ::fdatasync(number); }) == 0;
  if (!isWritten || std::rename(draft.c_str(), cargo.file.c_str()) != 0) cargo.error = LOCAL_FILE_WRITE;
}

// It stays enciphered, and on the disk: most of what is in a bundle is seldom needed at the same time.
Result<Bundle> openBundle(const std::filesystem::path& path, const std::string& hash) {
  try {
    const auto bytes = readBytes(path);
    std::shared_ptr<std::FILE> file = openFile(path, "rbe");
    if (!bytes || !file) return Failure{LOCAL_FILE_READ};
    if (Manifest::hashOf(*bytes) == hash)
      if (auto bundle = Bundle::open(bytes->size(), deciphered(std::move(file)))) return bundle;
    return Failure{RW_FILE_FORMAT};
  } catch (const std::filesystem::filesystem_error& error) {
    Log::debug(error.what());
  }
  return Failure{LOCAL_FILE_READ};
}

static void settle(Cargo& cargo, Result<Bundle> bundle) {
  if (bundle)
    cargo.bundle = std::move(*bundle);
  else
    cargo.error = bundle.error();
}

// Its hash takes reading it whole, so it is opened beside the game's thread.
Task<> read(Cargo& cargo) {
  settle(cargo, co_await beside([file = cargo.file, hash = cargo.hash] { return openBundle(file, hash); }));
}

Task<> create(Cargo& cargo) {
  if (!cargo.bundle)
    settle(cargo, co_await beside(
                      [file = std::move(cargo.bytes), hash = cargo.hash] { return opened(file, hash); }));
}

}  // namespace bundles
