// For authors: draws a layout into a picture.
//   show UI/Yul_title title.png attention bg/ID     the objects named after it are switched on or off first
#include "assets/bundles/Packed.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/run/Engine.h"
#include "engine/ui/Camera.h"

int main(int argc, char** argv) try {
  if (argc < 3) {
    Log::error("usage: show LAYOUT PICTURE.png [OBJECT...]");
    return 2;
  }
  SteppedTime time;
  EngineOptions options;
  options.content = CONTENT_FOLDER;
  options.headless = true;
  options.time = &time;
  options.seed = 1;
  Engine engine(options);
  Packed::use();

  const Template layout = Resources::get().layout(argv[1]);
  if (!layout) return 1;
  SceneObject::create("camera")->add<Camera>();
  const Ref<SceneObject> shown = layout->clone();
  for (int i = 3; i < argc; ++i) {
    const auto object = shown->find(argv[i]);
    if (!object) Log::error("there is no object \"" + std::string(argv[i]) + "\"");
    object->setActive(!object->isActive());
  }
  engine.run(30);  // so that what moves at the start has arrived
  writeFile(argv[2], engine.picture().encode());
  return 0;
} catch (const std::exception& error) {
  Log::error(error.what());
  return 1;
}
