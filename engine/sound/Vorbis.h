#pragma once
#include <memory>
#include <span>

#include "engine/base/Bytes.h"

class CueSheet;
struct Cue;
struct OggVorbis_File;

// A recording of these samples, which alternate between the channels. The same samples give the same bytes.
Bytes encodeVorbis(std::span<const float> samples, int channels);

// Decodes a cue's recording as it is heard. Sheet and cue must outlast it.
class VorbisReader {
 public:
  VorbisReader(const CueSheet& sheet, const Cue& cue);
  VorbisReader(const VorbisReader&) = delete;
  ~VorbisReader();

  // The next frames, left and right in turn. What is broken or beyond the end is silence.
  void read(std::span<float> stereo);

 private:
  const CueSheet& sheet_;
  const Cue& cue_;
  std::size_t bytesRead_ = 0;
  std::unique_ptr<OggVorbis_File> file_;
  bool isOpen_ = false, ended_ = false;
};
