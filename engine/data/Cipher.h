#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

// AES with a 128-bit key in CBC mode, padded after PKCS #7. Key and start vector have 16 bytes each. A wrong
// key shows as malformed data or as other data than went in.
Result<Bytes> encipherAes(ByteView data, ByteView key, ByteView vector);
Result<Bytes> decipherAes(ByteView data, ByteView key, ByteView vector);

std::array<std::uint8_t, 20> sha1(ByteView data);

// The standard alphabet with "=" at the end and no line breaks; nothing else is read.
std::string toBase64(ByteView data);
Result<Bytes> fromBase64(std::string_view text);

std::string toHex(ByteView data);  // two lower-case digits a byte
