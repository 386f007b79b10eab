#include "assets/bundles/Steps.h"

#include <unistd.h>

#include <cstdio>

#include "assets/bundles/Manifest.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "engine/base/Format.h"
#include "engine/base/Token.h"
#include "net/bsNetworkManager.h"

namespace bundles {

namespace {

constexpr int DOWNLOAD_RETRAY_MAX = 3;
constexpr double DOWNLOAD_TIMEOUT_SEC = 300;
constexpr std::size_t TEMPORARY_BUFF_SIZE = 131072;  // what is read or written in a frame

using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

File openFile(const std::filesystem::path& path, const char* mode) {
  return {std::fopen(path.c_str(), mode), std::fclose};
}

// False at the end of the file, and when it can't be read.
bool readChunk(const File& file, Cargo& cargo) {
  const std::size_t before = cargo.bytes.size();
  cargo.bytes.resize(before + TEMPORARY_BUFF_SIZE);
  const std::size_t got = file ? std::fread(&cargo.bytes[before], 1, TEMPORARY_BUFF_SIZE, file.get()) : 0;
  cargo.bytes.resize(before + got);
  if (!file || std::ferror(file.get())) cargo.error = LOCAL_FILE_READ;
  return got == TEMPORARY_BUFF_SIZE;
}

std::string faultOf(const HttpReply& reply, std::optional<std::uint32_t> size) {
  if (reply.status != 0 && reply.status != 200) return "HTTP status " + printNumber(reply.status);
  if (!reply.error.empty()) return reply.error;
  return size && reply.body.size() != *size ? "not of the right size" : "";
}

// The archive's checksums leave out its names, so the hash of the whole is compared too.
Result<Bundle> opened(const Cargo& cargo) {
  if (Manifest::hashOf(cargo.bytes) == cargo.hash)
    if (auto plain = bsAssetEncryption::DecryptAES(cargo.bytes))
      if (auto bundle = Bundle::open(std::move(*plain))) return bundle;
  return Failure{RW_FILE_FORMAT};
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
  const Result<Bytes> raw = Bundle::isRaw(cargo.name) ? onlyFileOf(opened(cargo)) : Bytes();
  if (!raw) {
    cargo.error = RW_FILE_FORMAT;
    co_return;
  }
  const std::string draft = cargo.file.string() + std::string(draftEnding);
  const Token tidy([&] { std::remove(draft.c_str()); });
  const File file = openFile(draft, "wbe");
  bool isWritten = file != nullptr;
  for (ByteView rest = Bundle::isRaw(cargo.name) ? *raw : cargo.bytes; isWritten && !rest.empty();) {
    const std::size_t size = std::min(rest.size(), TEMPORARY_BUFF_SIZE);
    isWritten = std::fwrite(rest.data(), 1, size, file.get()) == size;
    rest = rest.subspan(size);
    co_await nextFrame();
  }
  if (!isWritten || std::fflush(file.get()) != 0 || ::fdatasync(::fileno(file.get())) != 0 ||
      std::rename(draft.c_str(), cargo.file.c_str()) != 0)
    cargo.error = LOCAL_FILE_WRITE;
}

Task<> read(Cargo& cargo) {
  const File file = openFile(cargo.file, "rbe");
  while (readChunk(file, cargo)) co_await nextFrame();
}

Task<> create(Cargo& cargo) {
  if (auto bundle = opened(cargo))
    cargo.bundle = std::move(*bundle);
  else
    cargo.error = bundle.error();
  co_return;
}

Result<Bundle> openAtOnce(Cargo cargo) {
  if (!cargo.error.empty()) return Failure{cargo.error};
  const File file = openFile(cargo.file, "rbe");
  while (readChunk(file, cargo)) continue;
  return cargo.error.empty() ? opened(cargo) : Failure{cargo.error};
}

}  // namespace bundles
