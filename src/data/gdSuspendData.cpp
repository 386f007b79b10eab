/*
 * Keeps a cut-off battle in files that can be matched after a kill. The pair file names, by SHA-1,
 * a static part and up to two of its states, and load() takes only parts whose contents fit those
 * names. A new static part waits in a file of its own until its first state and the pair are
 * written; states alternate between two files. If no pair fits, load() falls back to the record of
 * the mission start. SaveDynamicData() does nothing until SaveStaticData() has succeeded.
 */
#include "data/gdSuspendData.h"

#include <filesystem>

#include "app/save/SaveQueue.h"
#include "app/save/bsSaveLoad.h"
#include "data/gdSuspendPreStaticData.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/data/Cipher.h"

namespace {

std::string inSaveFolder(const char* name) { return bsSaveLoad::GetRootDirectory() + "/Save/" + name; }
std::string staticFile() { return inSaveFolder("btl_static.dat"); }
std::string newStaticFile() { return inSaveFolder("btl_static_new.dat"); }  // until its first state is there
std::string dynamicFile(int i) { return inSaveFolder(i ? "btl_dynamic_1.dat" : "btl_dynamic_0.dat"); }
std::string pairFile() { return inSaveFolder("btl_pair.dat"); }

// The length is given because the text holds zero bytes, at which it would otherwise end.
constexpr std::string_view preHeader("ZPW7\0\1\0\0", 8);

std::string nameOf(const Bytes& part) { return toHex(sha1(part)); }

// Without a source nothing happens and the target stays; otherwise an existing target is replaced.
void moveFile(const std::string& from, const std::string& to) {
  if (std::filesystem::exists(from)) std::filesystem::rename(from, to);
}

Bytes loadPart(const std::string& file) {
  Bytes data;
  if (!std::filesystem::exists(file) || !bsSaveLoad::LoadBytes(data, file)) return {};
  return data;
}

// A battle goes on when its saves fail.
void trySave(auto save) {
  try {
    save();
  } catch (...) {
    reportException("suspend data");
  }
}

void removeAllFiles() {
  for (const auto& file : {staticFile(), newStaticFile(), dynamicFile(0), dynamicFile(1), pairFile()})
    removeFile(file);
}

}  // namespace

const gdSuspendData::Found& gdSuspendData::found() const {
  // The files are read at the first question after a save, and the answer is kept. References from
  // the getters end with the next save.
  if (!found_) found_ = load();
  return *found_;
}

gdSuspendData::Found gdSuspendData::load() {
  // Queued writes must be over, or a save could change the files during the reading.
  SaveQueue::finish();
  Found found;
  Pair pair;
  if (std::filesystem::exists(pairFile()) && bsSaveLoad::Load(pair, pairFile())) {
    if (pair.static_part.empty()) {  // the game was killed while it removed them
      removeAllFiles();
      return found;
    }
    // If the pair names the waiting part, the game ended between writing the pair and the
    // renaming, which is made up for here. Otherwise that part has no state yet and the current
    // one counts.
    Bytes part = loadPart(newStaticFile());
    if (!part.empty() && nameOf(part) == pair.static_part)
      moveFile(newStaticFile(), staticFile());
    else
      part = loadPart(staticFile());
    // The names are tried newest first, each in both files, so a damaged last state gives way to
    // the one before.
    if (nameOf(part) == pair.static_part)
      for (const std::string& name : pair.dynamic_parts)
        for (const int i : {0, 1})
          if (Bytes state = loadPart(dynamicFile(i)); !state.empty() && nameOf(state) == name) {
            found.staticPart = std::move(part);
            found.dynamicPart = std::move(state);
            found.file = i;
            return found;
          }
  }

  const Bytes part = loadPart(staticFile());
  // This file holds either a mission record or a static part; the header tells them apart.
  if (textOf(part).starts_with(preHeader))
    if (auto pre = fromJson<gdSuspendPreStaticData>(textOf(part).substr(preHeader.size())))
      found.pre = std::make_shared<const gdSuspendPreStaticData>(std::move(*pre));
  found.invalid =
      !found.pre && (std::filesystem::exists(staticFile()) || std::filesystem::exists(dynamicFile(0)) ||
                     std::filesystem::exists(dynamicFile(1)));
  return found;
}

void gdSuspendData::SavePreStaticData(const gdSuspendPreStaticData& data) {
  recorded_ = {};
  trySave([&] {
    const std::string text = std::string(preHeader) + toJson(data);
    // Goes first: if an old pair still named it, load() would move it over the mission record.
    removeFile(newStaticFile());
    // From here on the old pair no longer fits the static file, so a kill before the removals
    // already finds the new mission.
    if (!bsSaveLoad::SaveBytes({text.begin(), text.end()}, staticFile())) return;
    for (const auto& file : {pairFile(), dynamicFile(0), dynamicFile(1)}) removeFile(file);
  });
  found_.reset();
}

void gdSuspendData::SaveStaticData(const Bytes& data) {
  if (data.empty()) return;
  recorded_ = {};
  trySave([&] {
    const int file = found().file;
    if (!bsSaveLoad::SaveBytes(data, newStaticFile())) return;
    // The first state goes to the first file. What counts until then must not be there.
    if (file == 0)
      moveFile(dynamicFile(0), dynamicFile(1));
    else
      removeFile(dynamicFile(0));
    next_ = 0;
    // Set last: if a step above fails, no states are accepted.
    recorded_.static_part = nameOf(data);
  });
  found_.reset();
}

void gdSuspendData::SaveDynamicData(Bytes data) {
  if (data.empty() || recorded_.static_part.empty()) return;
  auto& names = recorded_.dynamic_parts;
  // After turns 1, 2 and 3 the names are those of 3 and 2, with 3 in file 0 and 2 in file 1.
  names.insert(names.begin(), nameOf(data));
  names.resize(std::min<std::size_t>(names.size(), 2));
  const std::string file = dynamicFile(next_);
  next_ = 1 - next_;
  bsSaveLoad::SaveBytesThread(std::move(data), file);
  // Works on copies, since recorded_ can change before the worker gets here.
  SaveQueue::Instance()->add(
      [pair = recorded_, file, pairs = pairFile(), newStatic = newStaticFile(), current = staticFile()] {
        if (!std::filesystem::exists(file)) return;  // it could not be written: all stays as it was
        // On later turns no new static part is waiting, and the move does nothing.
        if (bsSaveLoad::Save(pair, pairs)) moveFile(newStatic, current);
      });
  found_.reset();
}

void gdSuspendData::Clear() {
  recorded_ = {};
  next_ = 0;
  // A write that came after the removal would bring a file back.
  SaveQueue::finish();
  trySave([] {
    bsSaveLoad::Save(Pair(), pairFile());  // from here on they are gone, whatever happens
    removeAllFiles();
  });
  found_ = Found();
}
