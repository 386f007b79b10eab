#include "gvg/CGvG.h"

#include "app/ClassWide.h"
#include "engine/base/Log.h"
#include "gvg/formats/MasterFile.h"
#include "gvg/formats/WorkImage.h"

namespace btl::imp {

namespace {

auto& theEngine = ClassWide::ofGame<std::shared_ptr<gvg::Engine>>();

}  // namespace

gvg::Engine& CGvG::engine() {
  if (!theEngine) theEngine = std::make_shared<gvg::Engine>();
  return *theEngine;
}

bool CGvG::setupMasterTable(ByteView master) {
  auto read = gvg::readMaster(textOf(master));
  if (!read) {
    Log::error("battle master: " + read.error());
    return false;
  }
  engine().setMaster(*read);
  return true;
}

void CGvG::initializeBattleContext(const SMissionInfo& mission) {
  const auto fresh = std::make_unique<SBattleContext>();
  gvg::initialize(*fresh, mission.mission_id);
  for (const int slot : {0, 1, 2}) engine().setContext(*fresh, slot);
}

bool CGvG::getBattleContextWorkDecompressBinary_cs2(int slot, ByteView image) {
  const auto battle = std::make_unique<SBattleContext>(engine().context(slot));
  return gvg::expandWork(image, *battle) && engine().setContext(*battle, slot);
}

}  // namespace btl::imp
