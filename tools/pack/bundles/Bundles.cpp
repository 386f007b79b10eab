/*
 * Distributes the made files over bundles, has the bundles sealed by jobs, and lays out what a
 * host and a cache hold. The plan made by fillTables() is the thread through it: the sealing jobs
 * are listed from it, and fillHost() looks up their output by the same names. The files and tables
 * must have been made by an earlier run, since the plan is drawn from both.
 */
#include "tools/pack/bundles/Bundles.h"

#include "app/bsAppSettings.h"
#include "assets/bundles/Bundle.h"
#include "assets/bundles/Manifest.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "engine/base/Format.h"
#include "engine/data/Json.h"
#include "protocol/Master.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_Resource.h"
#include "tools/pack/bundles/BundleRules.h"
#include "tools/pack/bundles/Sealing.h"

namespace {

struct Planned {
  BundleRules::Place place;
  std::set<std::string> paths;
};
using Plan = std::map<std::string, Planned>;  // by the bundles' names

// From its name, so that a new bundle changes no other row.
std::uint32_t idOf(const std::string& bundle) {
  // Seven hexadecimal digits are 28 bits, so the ids go from 1 to 268435456 and 0 is never given:
  // "000000a" gives 11.
  return *parseNumber<std::uint32_t>(pack::hashOf(bundle).substr(0, 7), 16) + 1;
}

Plan fillTables(pack::Packing& packing, const std::set<std::string>& builtIn) {
  const BundleRules rules(packing);
  gdTable& tables = packing.tables();
  Plan plan;
  std::vector<Table::M_ResourceRow> rows;
  for (Table::M_ResourceRow row : tables.Resource) {
    // Rows without a made file, and those of built-in files, keep the bundle id they have.
    if (!packing.made.contains(row.path) || builtIn.contains(row.path)) continue;
    const BundleRules::Place place = rules.placeOf(row.path);
    // The bundle keeps the place of the first row that named it, and later rows are compared with
    // that.
    Planned& bundle = plan.try_emplace(place.bundle, place).first->second;
    bundle.paths.insert(row.path);
    if (bundle.place.attr != place.attr)
      throw pack::Mistake{rules.file, place.line,
                          place.bundle + " is in another download in line " + printNumber(bundle.place.line)};
    if (Bundle::isRaw(place.bundle) && bundle.paths.size() > 1)
      throw pack::Mistake{rules.file, place.line, place.bundle + " is a raw file, and can hold no other"};
    row.assetbundle_id = idOf(place.bundle);
    rows.push_back(std::move(row));
  }
  // Handed over after the loop, which walks over this same table.
  tables.Resource.AddParams(std::move(rows));
  for (const auto& [name, bundle] : plan) {
    // Each bundle is added before the next is looked up, so two new names with one id are caught
    // as well as a clash with an older row.
    if (const auto* other = tables.Assetbundle.Item(idOf(name)))
      throw pack::Mistake{rules.file, bundle.place.line,
                          name + " has the id of " + other->url + ": rename one"};
    tables.Assetbundle.AddParam({.assetbundle_id = idOf(name), .attr = bundle.place.attr, .url = name});
  }
  // Replaces the tables made before, which lack the new ids.
  packing.made[gdTable::GetPath("M_Resource", true)] = packing.store.keep(tables.Resource.SaveBinary());
  packing.made[gdTable::GetPath("M_Assetbundle", true)] = packing.store.keep(tables.Assetbundle.SaveBinary());
  return plan;
}

// Comes after a run without mistakes: extract() and mapped() need every sealed file to be there.
void fillHost(pack::Packing& packing, const Plan& plan) {
  pack::Files& made = packing.made;
  Manifest manifest;
  for (const auto& [name, bundle] : plan) {
    // Taken out of `made`, so that the sealed file appears under its host and cache names only.
    const pack::Kept sealed = made.extract(sealedPath(name)).mapped();
    const Manifest::Entry entry{name, sealed.hash.substr(0, Manifest::hashLength)};
    manifest.add(entry, static_cast<std::uint32_t>(sealed.size));
    made["host/" + Manifest::fileOf(entry)] = sealed;
    // A raw bundle has exactly one path, as fillTables() sees to. Its file is looked up here,
    // before the loop below may erase it.
    made["cache/" + Manifest::fileOf(entry)] = Bundle::isRaw(name) ? made.at(*bundle.paths.begin()) : sealed;
    if (!bundle.place.isAlsoBuiltIn)
      for (const std::string& path : bundle.paths) made.erase(path);
  }
  const Bytes plain = manifest.write();
  const pack::Kept container = packing.store.keep(*bsAssetEncryption::EncryptAES(plain));
  made["host/" + container.hash] = container;
  // `hash` and `enc_size` describe the encrypted container, `size` the manifest before encryption.
  const MasterResultProtocol::DownloadFileInfo info{.name = "android",
                                                    .hash = container.hash,
                                                    .size = static_cast<std::uint32_t>(plain.size()),
                                                    .enc_size = static_cast<std::uint32_t>(container.size)};
  made["host.json"] = packing.store.keep(bytesOf(toJson(info)));
}

}  // namespace

void packBundles(pack::Packing& packing, const std::set<std::string>& builtIn) {
  if (bsAppSettings::strAesKey.size() != 32 || bsAppSettings::strAesInitVec.size() != 32)
    throw pack::Mistake{"settings.txt", 0, "strAesKey and strAesInitVec need 32 characters each"};
  const Plan plan = fillTables(packing, builtIn);
  packing.list("bundles", "tools/pack/bundles/Sealing.h", [&](pack::Maker& maker) {
    for (const auto& [name, bundle] : plan) addSealing(maker, name, bundle.paths);
  });
  // With mistakes the host's files are left out, as some sealed ones may be missing.
  if (packing.run()) fillHost(packing, plan);
}
