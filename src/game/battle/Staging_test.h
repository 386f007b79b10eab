#pragma once
#include "engine/base/Files.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Sight.h"

// A battle whose banners and cut-ins are looked at while they move.
class Staging : public Fighting {
 public:
  using Fighting::Fighting;

  // The layouts that are shown below it.
  static std::vector<std::string> below(Ref<SceneObject> parent) {
    std::vector<std::string> names;
    if (parent)
      for (const auto& child : parent->children())
        names.push_back(child->name().substr(0, child->name().find("(Clone)")));
    return names;
  }
  // The newest copy of this layout among the effects and the grounds.
  static Ref<SceneObject> shown(const std::string& layout) {
    if (const auto scene = btl::InGame::Variables; scene && scene->guiEffectParent)
      for (const auto& parent : {scene->guiEffectParent, scene->sspFrontEffectParent, scene->spriteAnimView})
        for (int i = parent->childCount(); i-- > 0;)
          if (parent->child(i)->name() == layout + "(Clone)") return parent->child(i);
    return {};
  }
  Ref<SceneObject> untilShown(const std::string& layout) {
    until([&] { return bool(shown(layout)); }, longest);
    return shown(layout);
  }

  // Like `look`, but of this very frame.
  void glimpse(const std::string& name) {
    const std::filesystem::path file = "build/tour/battle/" + name + ".png";
    createFolders(file.parent_path());
    save(file);
    for (const std::string& flaw : sight::flaws()) fail(name + " shows: " + flaw);
  }

  // Five on either side, who wait for the test: the first turn never ends.
  void startStill(btl::EBattleMode mode = btl::EBattleMode::eSingleBattle) {
    if (const auto failed = prepare(missionOf(3))) fail(*failed);
    auto& fighters = btl::BattlePrepare::I().avatars;
    for (const int side : {0, 1}) {
      std::vector<btl::SBattleAvatar> team;
      std::ranges::copy_if(fighters, back_inserter(team), [=](auto& one) { return one.team() == side; });
      for (std::size_t i = team.size(); i < 5; ++i) fighters.push_back(team[team.size() - 1 - i % 2]);
    }
    btl::BattleData::BattleMode = mode;
    enter();
    untilPlaying();
    btl::BattleData::TimerSpeed = 0;
    btl::InGame::Game->IsEnemyAIEnabled = false;
  }
};
