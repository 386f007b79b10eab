#pragma once
#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

// Rijndael in CBC mode with zero padding. Key and start vector have 16, 24 or 32 bytes each; the block is as
// long as the vector, so with 16 bytes this is AES. A wrong key isn't noticed: other data come out.
Result<Bytes> encipherRijndael(ByteView data, ByteView key, ByteView vector);
// The padding stays at the end: as much comes out as went in.
Result<Bytes> decipherRijndael(ByteView data, ByteView key, ByteView vector);
