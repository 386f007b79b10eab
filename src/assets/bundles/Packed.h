#pragma once

// What the packer has made of content/ in this build.
namespace Packed {

// Makes what is built in known to the running engine: tables, pictures, sounds, and the drawings from which
// sprites are made. Whoever starts the game's content in an engine calls it first.
void use();

// For tests and developers' scenes that have no login: the manifest is read, `ValidData` is set, and the
// device has the bundles without a download. It needs the tables, the settings and bsAssetBundle.
enum class Bundles { All, OfTheTwoDownloads };
void fillCache(Bundles which = Bundles::All);

}  // namespace Packed
