/*
 * Turns data into enciphered files and back. Text goes through bsPse::Es and Ds; bytes are gzipped
 * before Eb, so Db has to come before gunzip on the way back. Both use the installation's
 * identifier and bsAppSettings::SavePassword. Bytes are written at once or handed to SaveQueue,
 * and SaveBytes, LoadBytes and Delete finish that queue first so that they don't overtake a
 * waiting save.
 */
#include "app/save/bsSaveLoad.h"

#include "app/Debug.h"
#include "app/bsAppSettings.h"
#include "app/device/Device.h"
#include "app/device/UUID.h"
#include "app/device/bsPse.h"
#include "app/save/SaveQueue.h"
#include "app/save/bsUtilityFile.h"
#include "engine/data/Gzip.h"

namespace {

// Salt and password are arguments because this also runs on the worker, with the values that held
// when the save was asked for.
bool writeBytes(const Bytes& data, const std::string& path, const std::string& salt,
                const std::string& password) {
  if (data.empty()) return false;
  const auto made = bsPse::Eb(gzip(data), salt, password);
  if (!made) {
    Log::error("cannot save " + path + ": " + made.error());
    return false;
  }
  bsUtilityFile::CreateDirectory(path);
  writeFile(path, ByteView(*made));
  Debug::Log("Save :" + path);
  return true;
}

}  // namespace

std::string bsSaveLoad::GetRootDirectory() { return Device::get().dataFolder; }
std::string bsSaveLoad::GetMasterDirectory() {
  return GetRootDirectory() + "/master" + Device::get().serverMark;
}

bool bsSaveLoad::saveText(const std::string& json, const std::string& path) {
  if (json.empty()) return false;
  const auto made = bsPse::Es(json, UUID::Identifier(), bsAppSettings::SavePassword);
  if (!made) return reject(path, made.error());
  bsUtilityFile::CreateDirectory(path);
  writeFile(path, std::string_view(*made));
  Debug::Log("Save :" + path);
  return true;
}

std::optional<std::string> bsSaveLoad::loadText(const std::string& path) {
  auto text = readText(path);
  if (!text) {
    Debug::LogError("Load failed. file not exist. :" + path);
    return {};
  }
  auto plain = bsPse::Ds(*text, UUID::Identifier(), bsAppSettings::SavePassword);
  // Text that can't be deciphered is handed back as it stands. That lets plain JSON through, and
  // leaves it to fromJson in Load to refuse the rest.
  return plain ? std::move(*plain) : std::move(*text);
}

bool bsSaveLoad::Delete(const std::string& path) {
  // A save still waiting would otherwise bring the file back after it was deleted.
  SaveQueue::finish();
  return bsUtilityFile::DeleteFile(path);
}

bool bsSaveLoad::reject(const std::string& path, const std::string& reason) {
  Log::error(path + ": " + reason);
  return false;
}

bool bsSaveLoad::SaveBytes(const Bytes& data, const std::string& path) {
  SaveQueue::finish();
  return writeBytes(data, path, UUID::Identifier(), bsAppSettings::SavePassword);
}

void bsSaveLoad::SaveBytesThread(Bytes data, const std::string& path) {
  SaveQueue::CreateInstance();
  SaveQueue::Instance()->add(
      [data = std::move(data), path, salt = UUID::Identifier(), password = bsAppSettings::SavePassword] {
        writeBytes(data, path, salt, password);
      });
}

bool bsSaveLoad::LoadBytes(Bytes& data, const std::string& path) {
  data.clear();
  SaveQueue::finish();
  auto file = readBytes(path);
  if (!file) {
    Debug::LogError("Load failed. file not exist. :" + path);
    return false;
  }
  data = std::move(*file);
  // Each step replaces data only when it succeeds: after a failure here data holds the file as
  // read, after one in gunzip the deciphered but still packed bytes.
  auto packed = bsPse::Db(data, UUID::Identifier(), bsAppSettings::SavePassword);
  if (!packed) return reject(path, packed.error());
  data = std::move(*packed);
  auto unpacked = gunzip(data);
  if (!unpacked) return reject(path, unpacked.error());
  data = std::move(*unpacked);
  return true;
}
