/*
 * Packs and unpacks gzip data in memory with zlib. Both directions loop in the same way: feed()
 * hands over input once the last piece is used up, zlib fills a fixed buffer, and the buffer's
 * content is appended to the result. The stream's state is released by its destructor, on errors
 * and exceptions too.
 */
#include "engine/data/Gzip.h"

#include <zlib.h>

#include <algorithm>
#include <limits>
#include <new>

namespace {

constexpr int gzipWindow = 15 + 16;  // the largest window, in the gzip wrapping

// zlib counts in 32 bits, so it is handed long data in pieces.
void feed(z_stream& stream, ByteView& data) {
  // Input that zlib hasn't read yet must stay in place, or it would be lost.
  if (stream.avail_in > 0) return;
  const std::size_t size = std::min<std::size_t>(data.size(), std::numeric_limits<uInt>::max());
  stream.next_in = const_cast<Bytef*>(data.data());
  stream.avail_in = static_cast<uInt>(size);
  data = data.subspan(size);
}

template <int (*end)(z_streamp)>
struct Stream : z_stream {
  Stream() : z_stream{} {}
  ~Stream() { end(this); }
};

}  // namespace

Bytes gzip(ByteView data) {
  Stream<deflateEnd> stream;
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  Bytes packed;
  Bytes room(1 << 16);
  for (int state = Z_OK; state != Z_STREAM_END;) {
    feed(stream, data);
    stream.next_out = room.data();
    stream.avail_out = static_cast<uInt>(room.size());
    // Finishing may be asked for only once the last piece is handed over; feed() has emptied
    // `data` by then.
    state = deflate(&stream, data.empty() ? Z_FINISH : Z_NO_FLUSH);
    packed.insert(packed.end(), room.data(), stream.next_out);
  }
  return packed;
}

Result<Bytes> gunzip(ByteView packed, std::size_t most) {
  Stream<inflateEnd> stream;
  if (inflateInit2(&stream, gzipWindow) != Z_OK) throw std::bad_alloc();
  Bytes data;
  Bytes room(1 << 16);
  for (;;) {
    feed(stream, packed);
    stream.next_out = room.data();
    stream.avail_out = static_cast<uInt>(room.size());
    const int state = inflate(&stream, Z_NO_FLUSH);
    data.insert(data.end(), room.data(), stream.next_out);
    // Checked after each buffer, so a small input that unpacks to something huge is stopped at
    // most 64 KiB past the limit.
    if (data.size() > most) return Failure{"gzip: unpacks to more than " + std::to_string(most) + " bytes"};
    // zlib could neither read nor write; as the buffer is empty each time, input is what it lacks.
    if (state == Z_BUF_ERROR) return Failure{"gzip: the data ends too early"};
    if (state != Z_OK && state != Z_STREAM_END) return Failure{"gzip: malformed data"};
    if (state != Z_STREAM_END) continue;
    if (stream.avail_in == 0 && packed.empty()) return data;
    inflateReset(&stream);  // several streams in a row are one file
  }
}
