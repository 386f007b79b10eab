#pragma once
#include <cstdlib>

#include "app/bsAppSettings.h"
#include "app/device/Device.h"

// A device for one test, with a folder of its own that ends with it.
struct TestDevice : Device {
  TestDevice() : Device(newFolder()) { bsAppSettings::Read("content/settings.txt"); }
  ~TestDevice() { std::filesystem::remove_all(dataFolder); }
  std::string path(const std::string& name) const { return dataFolder / name; }

 private:
  static std::filesystem::path newFolder() {
    const std::filesystem::path inMemory = "/dev/shm";  // where no save waits for a disk
    const auto base = std::filesystem::exists(inMemory) ? inMemory : std::filesystem::temp_directory_path();
    std::string name = base / "deviceXXXXXX";
    if (!::mkdtemp(name.data())) throw std::runtime_error("no folder for the test");
    return name;
  }
};
