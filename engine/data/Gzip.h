#pragma once
#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

Bytes gzip(ByteView data);
// Fails on anything but a whole gzip stream, and on one that unpacks to more than `most` bytes.
Result<Bytes> gunzip(ByteView packed, std::size_t most = std::size_t{256} << 20);
