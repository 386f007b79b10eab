/*
 * Turns samples into an Ogg Vorbis recording in memory, and decodes such a recording piece by
 * piece. The encoder's packets gather in an Ogg stream, whose pages are appended to the result.
 * The reader hands libvorbisfile a callback that fetches bytes from the cue sheet at a running
 * offset, so decoding pulls in data as it needs it.
 */
#include "engine/sound/Vorbis.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisenc.h>
#include <vorbis/vorbisfile.h>

#include <stdexcept>

#include "engine/base/Token.h"
#include "engine/sound/CueSheet.h"

// Samples that don't fill a whole frame at the end are dropped: 7 samples for two channels make 3
// frames.
Bytes encodeVorbis(std::span<const float> samples, int channels) {
  constexpr float quality = 0.2f;  // about 96 kbit/s for two channels
  // A constant instead of the usual random number keeps the result the same from run to run.
  constexpr int serialNumber = 1;
  constexpr std::size_t framesAtOnce = 4096;

  vorbis_info info;
  vorbis_info_init(&info);
  const Token clearInfo([&] { vorbis_info_clear(&info); });
  if (vorbis_encode_init_vbr(&info, channels, soundRate, quality) != 0)
    throw std::runtime_error("sound with " + std::to_string(channels) + " channels can't be encoded");
  vorbis_dsp_state encoder;
  vorbis_block block;
  vorbis_comment comment;
  ogg_stream_state stream;
  vorbis_analysis_init(&encoder, &info);
  vorbis_block_init(&encoder, &block);
  vorbis_comment_init(&comment);
  ogg_stream_init(&stream, serialNumber);
  // Declared after clearInfo and so run before it: the encoder refers to info until it is cleared.
  const Token clearRest([&] {
    ogg_stream_clear(&stream);
    vorbis_comment_clear(&comment);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&encoder);
  });

  Bytes recording;
  const auto flush = [&] {
    for (ogg_page page; ogg_stream_flush(&stream, &page) != 0;) {
      recording.insert(recording.end(), page.header, page.header + page.header_len);
      recording.insert(recording.end(), page.body, page.body + page.body_len);
    }
  };
  ogg_packet headers[3];
  vorbis_analysis_headerout(&encoder, &comment, &headers[0], &headers[1], &headers[2]);
  for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
  // Ogg Vorbis wants the audio to begin on a fresh page after the headers.
  flush();

  // The last round hands over no frames, which tells the encoder of the end.
  const auto sides = static_cast<std::size_t>(channels);
  // The 1 only lets the loop begin. 10000 frames go in as 4096, 4096, 1808 and 0.
  for (std::size_t frames = 1; frames != 0; samples = samples.subspan(frames * sides)) {
    frames = std::min(samples.size() / sides, framesAtOnce);
    float** buffer = vorbis_analysis_buffer(&encoder, static_cast<int>(frames));
    const float* sample = samples.data();
    for (std::size_t frame = 0; frame < frames; ++frame)
      for (std::size_t side = 0; side < sides; ++side) buffer[side][frame] = *sample++;
    vorbis_analysis_wrote(&encoder, static_cast<int>(frames));
    // A round may complete no block or several, since the encoder holds samples back until it has
    // enough.
    for (ogg_packet packet; vorbis_analysis_blockout(&encoder, &block) == 1;) {
      vorbis_analysis(&block, &packet);
      ogg_stream_packetin(&stream, &packet);
    }
  }
  flush();
  return recording;
}

// Opening already reads the headers through the callback, which gets this object's address, so the
// object must stay where it is.
VorbisReader::VorbisReader(const CueSheet& sheet, const Cue& cue)
    : sheet_(sheet), cue_(cue), file_(std::make_unique<OggVorbis_File>()) {
  const auto read = [](void* into, std::size_t size, std::size_t count, void* source) {
    auto& self = *static_cast<VorbisReader*>(source);
    const std::size_t got =
        self.sheet_.read(self.cue_, self.bytesRead_, {static_cast<std::uint8_t*>(into), size * count});
    self.bytesRead_ += got;
    return got / size;
  };
  // Without a way to seek, the library reads no further than what is heard.
  isOpen_ = ov_open_callbacks(this, file_.get(), nullptr, 0, {.read_func = read}) == 0;
  // A recording that doesn't open counts as ended: read() then gives silence and never touches the
  // file.
  ended_ = !isOpen_;
}

VorbisReader::~VorbisReader() {
  if (isOpen_) ov_clear(file_.get());
}

void VorbisReader::read(std::span<float> stereo) {
  float *into = stereo.data(), *const end = into + stereo.size();
  while (into < end && !ended_) {
    float** channels = nullptr;
    // The library may give fewer frames than asked for, hence the loop. 0 is the end and a
    // negative number an error; either one ends the reading for good.
    const long frames = ov_read_float(file_.get(), &channels, static_cast<int>((end - into) / 2), nullptr);
    ended_ = frames <= 0;
    if (ended_) break;
    // One channel goes to both sides; of more than two, the first two are heard.
    const float *left = channels[0], *right = channels[ov_info(file_.get(), -1)->channels > 1 ? 1 : 0];
    for (long frame = 0; frame < frames; ++frame) {
      *into++ = left[frame];
      *into++ = right[frame];
    }
  }
  std::fill(into, end, 0.f);
}
