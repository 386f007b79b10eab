#include <iostream>

#include "app/bsAppSettings.h"
#include "tools/pack/Pack.h"

// The libraries that draw and sound ask for memory all the time; the sanitizer needn't note where.
extern "C" const char* __asan_default_options() {
  return "detect_leaks=0:malloc_context_size=0:quarantine_size_mb=0";
}

// pack ROOT OUT [-v]: makes what the game needs of ROOT/content. With -v it names the jobs that had to run.
int main(int argc, char** argv) try {
  const bool isVerbose = argc == 4 && argv[3] == std::string("-v");
  if (argc != 3 && !isVerbose) {
    std::cerr << "pack needs the root of the tree and a folder for what it makes\n";
    return 2;
  }
  const std::filesystem::path root = argv[1];
  bsAppSettings::Read(root / "content/settings.txt");
  pack::Packing packing({root / "content", root});
  const bool isWhole = pack::packAll(packing);
  if (isVerbose)
    for (const std::string& job : packing.worked) std::cout << job << '\n';
  for (const std::string& mistake : packing.mistakes) std::cerr << mistake << '\n';
  if (!isWhole) return 1;
  packing.write(argv[2]);
  packing.store.tidy();
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
