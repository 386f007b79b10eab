/*
 * Translates scene ids to labels and back by their position in one table, so the labels must stand
 * in the order of ID. Unknown ids and labels fall back to entry 0.
 */
#include "app/scene/bsScene.h"

#include <array>

namespace {

const std::array<std::string, 6> labels{"NULL", "start up", "title", "home", "battle new UI", "maintenance"};

}  // namespace

const std::string& bsScene::ToLabel(ID id) {
  return id >= 0 && static_cast<std::size_t>(id) < labels.size() ? labels[static_cast<std::size_t>(id)]
                                                                 : labels[0];
}

bsScene::ID bsScene::FromLabel(const std::string& label) {
  for (std::size_t i = 0; i < labels.size(); ++i)
    if (labels[i] == label) return static_cast<ID>(i);
  return NULL_;
}
