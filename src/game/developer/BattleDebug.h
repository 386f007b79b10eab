#pragma once
#include <deque>

#include "app/ClassWide.h"
#include "engine/scene/SceneObject.h"

namespace btl {

// What developers see over the battle with `./run --battle-debug`: a label on every fighter and command, the
// last damages, and what comes and goes on a fighter.
class BattleDebug : public Component {
 public:
  static inline bool& debugEnabled = ClassWide::ofGame(false);
  static bool IsEnabled() { return debugEnabled; }

  void Init();  // before the battle is entered
  void Popup(std::int64_t avatarID, const std::string& popupString);
  const std::deque<int>& LastDamage() const { return lastDamage_; }  // the oldest first

 private:
  void AddLastDamage(int damage);
  Task<> Execute(Vec3 start, std::string text);
  Task<> labelAll();

  std::deque<int> lastDamage_;
};

}  // namespace btl
