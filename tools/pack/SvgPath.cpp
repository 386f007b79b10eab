/*
 * Walks over the path command by command and checks that each is followed by whole groups of as
 * many numbers as it takes. It must begin with a move; an empty path is sound.
 */
#include "tools/pack/SvgPath.h"

#include <cctype>
#include <cstdlib>
#include <cstring>
#include <string_view>

namespace pack {

bool isSoundPath(const char* at) {
  constexpr std::string_view commands = "zhvmltsqca";
  // By position in `commands`: c is the ninth, so it takes 6.
  constexpr int counts[] = {0, 1, 1, 2, 2, 2, 4, 4, 6, 7};
  const auto next = [&] { return *(at += std::strspn(at, " ,\t\r\n")); };
  if (next() && std::tolower(*at) != 'm') return false;
  while (next()) {
    const std::size_t command = commands.find(static_cast<char>(std::tolower(*at++)));
    if (command == commands.npos) return false;
    if (counts[command] == 0) continue;
    do {
      for (int i = 0; i < counts[command]; ++i) {
        next();
        char* end = const_cast<char*>(at);
        // The two flags of an arc are single digits that may touch what follows: in "0110" they
        // are 0 and 1, and 10 is the next number, where strtod() would take it all.
        if (commands[command] == 'a' && (i == 3 || i == 4))
          end += *at == '0' || *at == '1';
        else
          std::strtod(at, &end);
        // Nothing was read when the end is still where the number should start.
        if (std::exchange(at, end) == end) return false;
      }
    } while (next() && !std::isalpha(static_cast<unsigned char>(*at)));
  }
  return true;
}

}  // namespace pack
