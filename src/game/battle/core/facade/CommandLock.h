#pragma once
#include <string>
#include <vector>

#include "engine/base/Token.h"

namespace btl {

// The replay of a turn waits while the stage holds a lock:
//
//   const Token lock = CommandLock::GetLock("PlayCutIn");
struct CommandLock {
  // These drop all locks. A token from before them releases nothing.
  static void Init();
  static void BattleInit() { Init(); }
  static void Clear();  // leaves `UnlockUntilAttackEnd` as it is

  static Token GetLock(std::string comment);
  static bool IsLocked() { return LockNum() > 0 && !IsUntilAttackEnd(); }
  static int LockNum();
  static std::vector<std::string> Holders();  // their comments, the oldest first

  // While this is on the replay goes on, whatever is held. The end of the attack switches it off.
  static void UnlockUntilAttackEnd(bool on);
  static bool IsUntilAttackEnd();
};

}  // namespace btl
