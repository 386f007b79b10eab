/*
 * Registers one job for a bundle: it gathers the made files under their root, writes them as a
 * bundle and puts the AES-enciphered bytes at the sealed path.
 */
#include "tools/pack/bundles/Sealing.h"

#include "app/bsAppSettings.h"
#include "assets/bundles/Bundle.h"
#include "assets/bundles/bsAssetEncryption.h"

void addSealing(pack::Maker& maker, const std::string& bundle, const std::set<std::string>& paths) {
  // Key, vector and paths together decide the bytes.
  std::string recipe = bsAppSettings::strAesKey + bsAppSettings::strAesInitVec;
  for (const std::string& path : paths) recipe += '\n' + path;
  maker.add(bundle, recipe, [bundle, paths](pack::Job& job) {
    std::map<std::string, Bytes> files;
    for (const std::string& path : paths) files[Bundle::root + path] = job.made(path).value();
    job.put(sealedPath(bundle), *bsAssetEncryption::EncryptAES(Bundle::write(files)));
  });
}
