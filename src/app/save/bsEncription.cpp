/*
 * Joins the Rijndael cipher and Base64: enciphering comes before encoding, and reading goes the
 * other way round. Both methods return an empty text on failure.
 */
#include "app/save/bsEncription.h"

#include "app/Debug.h"
#include "app/save/bsBase64.h"
#include "engine/data/Rijndael.h"

std::string bsEncription::EncryptRJ256(std::string_view prm_key, std::string_view prm_iv,
                                       std::string_view prm_text_to_encrypt) {
  const auto made = encipherRijndael(bytesOf(prm_text_to_encrypt), bytesOf(prm_key), bytesOf(prm_iv));
  return made ? bsBase64::Encode(*made) : "";
}

std::string bsEncription::DecryptRJ256(std::string_view prm_key, std::string_view prm_iv,
                                       std::string_view prm_text_to_decrypt) {
  auto data = bsBase64::Decode(prm_text_to_decrypt);
  // Runs only if the Base64 could be read, so data.error() below belongs to whichever step failed
  // first.
  if (data) data = decipherRijndael(*data, bytesOf(prm_key), bytesOf(prm_iv));
  if (data) return std::string(textOf(*data));
  Debug::Log("デコードに失敗した[" + data.error() + "]");
  return {};
}
