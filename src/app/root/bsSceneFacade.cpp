/*
 * Keeps the object named by bs::exe inactive until unused resources are released and two frames
 * have passed, and switches it off again when the facade is disabled.
 */
#include "app/root/bsSceneFacade.h"

#include "app/bs.h"
#include "engine/content/Resources.h"
#include "engine/scene/World.h"

void bsSceneFacade::wake() {
  m_exe = World::get().find(std::string("/") + bs::exe);
  m_exe->setActive(false);
}

void bsSceneFacade::start() { run(Routine()); }

Task<> bsSceneFacade::Routine() {
  Resources::get().releaseUnused();
  co_await nextFrame();
  co_await nextFrame();
  m_exe->setActive(true);
}

void bsSceneFacade::disabled() { m_exe->setActive(false); }
