#pragma once
#include <string>

namespace bsScene {

enum ID { NULL_ = 0, START_UP, TITLE, HOME, BATTLE, MAINTENANCE };

// The name of the scene's description; "NULL" for anything that is no scene.
const std::string& ToLabel(ID id);
ID FromLabel(const std::string& label);

}  // namespace bsScene
