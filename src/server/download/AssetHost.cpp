// The asset host: the bundles that the packer has made, and their container.
#include "engine/base/Files.h"
#include "engine/data/Json.h"
#include "protocol/Master.h"
#include "server/Call.h"
#include "server/Site.h"

namespace server {

SERVES("assets/asset/android/") { return fileOf(visit.content.packed / "host", visit.rest); }

// Read anew each time, since a build may pack while the server runs. Without one there is nothing to
// download.
ALSO(Master) {
  auto info = fromJson<MasterResultProtocol::DownloadFileInfo>(
      readText(call.world.content.packed / "host.json").value_or("{}"));
  if (info) body.m_dlfile_info = std::move(*info);
}

}  // namespace server
