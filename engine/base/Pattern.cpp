/*
 * Matches a whole name against a pattern recursively, consuming both from the front.
 */
#include "engine/base/Pattern.h"

bool fits(std::string_view name, std::string_view pattern) {
  if (pattern.empty()) return name.empty();
  // The star either stands for nothing more, or swallows one character and stays.
  if (pattern[0] == '*')
    return fits(name, pattern.substr(1)) || (!name.empty() && fits(name.substr(1), pattern));
  if (name.empty() || !(pattern[0] == '#' ? name[0] >= '0' && name[0] <= '9' : name[0] == pattern[0]))
    return false;
  return fits(name.substr(1), pattern.substr(1));
}
