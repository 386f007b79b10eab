/*
 * Keeps the held locks as a map from key to comment, beside a switch that overrules them. GetLock
 * adds an entry and hands out a token that erases just that one, while Clear empties the map at
 * once.
 */
#include "game/battle/core/facade/CommandLock.h"

#include <map>

#include "app/ClassWide.h"

namespace btl {
namespace {

auto& lockDictionary = ClassWide::ofGame<std::map<std::uint64_t, std::string>>();
bool& unLockUntilAttackEnd = ClassWide::ofGame(false);
std::uint64_t unlockIdx = 0;  // never set back, so that an old key fits no new lock

}  // namespace

void CommandLock::Clear() { lockDictionary.clear(); }

void CommandLock::Init() {
  Clear();
  unLockUntilAttackEnd = false;
}

Token CommandLock::GetLock(std::string comment) {
  lockDictionary[++unlockIdx] = std::move(comment);
  // The key is captured by value, as unlockIdx moves on with the next lock.
  return Token([key = unlockIdx] { lockDictionary.erase(key); });
}

int CommandLock::LockNum() { return static_cast<int>(lockDictionary.size()); }

std::vector<std::string> CommandLock::Holders() {
  std::vector<std::string> comments;
  // Keys only grow and the map is sorted by them, so the oldest comes first.
  for (const auto& [key, comment] : lockDictionary) comments.push_back(comment);
  return comments;
}

void CommandLock::UnlockUntilAttackEnd(bool on) { unLockUntilAttackEnd = on; }
bool CommandLock::IsUntilAttackEnd() { return unLockUntilAttackEnd; }

}  // namespace btl
