#pragma once
#include <filesystem>
#include <memory>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"
#include "engine/sound/Cue.h"

// Cues that are added to the mixer together. The file is a line of JSON that lists them, and after it their
// recordings in Ogg Vorbis; those of streamed cues make a second file. Only the list is held in memory. The
// files stay open, so a sheet goes on playing when they are deleted.
class CueSheet {
 public:
  // `stream` is empty where there is no second file.
  static Result<std::shared_ptr<const CueSheet>> open(const std::filesystem::path& sheet,
                                                      const std::filesystem::path& stream = {});
  CueSheet(const CueSheet&) = delete;
  ~CueSheet();

  const std::vector<Cue>& cues() const { return cues_; }
  const Cue* find(std::string_view name) const;
  const Cue* find(int number) const;

  // Fills `into` from so many bytes into the cue's recording, and tells how much there was.
  std::size_t read(const Cue& cue, std::size_t from, std::span<std::uint8_t> into) const;

 private:
  CueSheet() = default;
  std::string readList();

  std::vector<Cue> cues_;
  int sheet_ = -1, stream_ = -1;
  std::size_t recordings_ = 0;  // where they begin in the first file
};

// Makes the files of a sheet.
class CueSheetWriter {
 public:
  void add(Cue cue, ByteView recording);  // fills in where it lies
  Bytes sheet() const;
  const Bytes& stream() const { return stream_; }

 private:
  std::vector<Cue> cues_;
  Bytes recordings_, stream_;
};
