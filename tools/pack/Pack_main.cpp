#include <iostream>

#include "tools/pack/tables/Pack.h"

// pack ROWS OUT: makes the files of all tables from the rows in one folder.
int main(int argc, char** argv) try {
  if (argc != 3) {
    std::cerr << "pack needs the folder of the rows and the one for the tables\n";
    return 2;
  }
  const std::vector<std::string> mistakes = packTables(argv[1], argv[2]);
  for (const std::string& mistake : mistakes) std::cerr << argv[1] << '/' << mistake << '\n';
  return mistakes.empty() ? 0 : 1;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
