/*
 * Enciphers and deciphers asset data with Rijndael, under the caller's key and vector or those of
 * the settings.
 */
#include "assets/bundles/bsAssetEncryption.h"

#include "app/bsAppSettings.h"
#include "engine/data/Rijndael.h"

namespace {

// Key and vector are chosen separately. The view points into the chosen string without a copy, so
// that string must outlive the cipher call.
ByteView either(const std::string& given, const std::string& own) {
  return bytesOf(given.empty() ? own : given);
}

}  // namespace

Result<Bytes> bsAssetEncryption::DecryptAES(ByteView data, const std::string& key,
                                            const std::string& vector) {
  return decipherRijndael(data, either(key, bsAppSettings::strAesKey),
                          either(vector, bsAppSettings::strAesInitVec));
}

Result<Bytes> bsAssetEncryption::EncryptAES(ByteView data, const std::string& key,
                                            const std::string& vector) {
  return encipherRijndael(data, either(key, bsAppSettings::strAesKey),
                          either(vector, bsAppSettings::strAesInitVec));
}
