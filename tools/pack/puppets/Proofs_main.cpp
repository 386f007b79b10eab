// What tools/show runs for puppets. It needs nothing packed, so it works while the content has mistakes.
#include <iostream>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "tools/pack/Job.h"
#include "tools/pack/puppets/Proofs.h"

int main(int argc, char** argv) try {
  if (argc < 4) {
    std::cerr << "usage: show figure|figures|made PICTURE.png NAME...\n";
    return 2;
  }
  writeFile(argv[2], pack::puppets::proof(Folders::content(), argv[1], {argv + 3, argv + argc}).encode());
  std::_Exit(0);  // the captions' font library never frees its settings, which the sanitizers would report
} catch (const pack::Mistake& mistake) {
  if (!mistake.file.empty()) std::cerr << "content/" << mistake.file << ':' << mistake.line << ": ";
  std::cerr << mistake.text << '\n';
  return 1;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
