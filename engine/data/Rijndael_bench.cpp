// Deciphering bundles, beside the library's AES. To take its hardware help away, run it with
// OPENSSL_ia32cap="~0x200000000000000".
#include "engine/data/Rijndael.h"

#include <benchmark/benchmark.h>
#include <openssl/evp.h>

namespace {

const Bytes key(32, 7), start(32, 9);
// Must stand after key and start, which it reads while it is initialised. Its 2^20 bytes fill
// blocks of 32 and of 16 exactly.
const Bytes data = *encipherRijndael(Bytes(1 << 20), key, start);

void rijndaelWithBlocksOf32(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(decipherRijndael(data, key, start));
  state.SetBytesProcessed(state.iterations() * std::ssize(data));
}
BENCHMARK(rijndaelWithBlocksOf32)->Unit(benchmark::kMillisecond);

void aes256OfTheLibrary(benchmark::State& state) {
  EVP_CIPHER_CTX* cipher = EVP_CIPHER_CTX_new();
  for (auto _ : state) {
    // The library may write up to a block more than it is given.
    Bytes plain(data.size() + 16);
    int size = 0;
    // Set up in each pass, as decipherRijndael expands its key each time too. AES reads only the
    // first 16 bytes of start.
    EVP_DecryptInit_ex(cipher, EVP_aes_256_cbc(), nullptr, key.data(), start.data());
    EVP_DecryptUpdate(cipher, plain.data(), &size, data.data(), static_cast<int>(data.size()));
    benchmark::DoNotOptimize(plain);
  }
  EVP_CIPHER_CTX_free(cipher);
  state.SetBytesProcessed(state.iterations() * std::ssize(data));
}
BENCHMARK(aes256OfTheLibrary)->Unit(benchmark::kMillisecond);

}  // namespace
