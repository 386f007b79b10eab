/*
 * Gives a test the managers that content needs, a folder to write files into, and the log as a
 * list of lines. Members are built from top to bottom, so the clock finds its time and the
 * resources their folder.
 */
#pragma once
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"

// A content folder of its own, and all lines that are logged.
struct TestContent : testing::Test {
  // The process id keeps tests that run at the same time out of each other's files.
  std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("content" + std::to_string(::getpid()));
  SteppedTime time;
  Clock clock{time};
  Canvas canvas{8, 8};
  Parts parts;
  Resources resources{{folder}};
  World world;
  std::vector<std::string> lines;

  TestContent() {
    Log::setSink([this](Log::Level, std::string_view line) { lines.emplace_back(line); });
  }
  ~TestContent() {
    // The sink points into this object, so it has to go before the lines do.
    Log::setSink({});
    std::filesystem::remove_all(folder);
  }
  void write(const std::string& file, std::string_view text) {
    createFolders((folder / file).parent_path());
    writeFile(folder / file, text);
  }
};
