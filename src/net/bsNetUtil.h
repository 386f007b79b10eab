#pragma once
#include <functional>
#include <string>

#include "engine/base/Bytes.h"
#include "engine/task/Task.h"

struct bsNetUtil {
  static std::string GetDataDirectory();
  static void CreateDataDirectory();
  static const std::string& GetTerminalId();

  // Where an address of the production servers, or a path, is found in the present environment.
  static std::string EnvUrl(const std::string& url);

  // Fetches so many bytes; what fails or has another size is fetched again after a tap on the dialog.
  static Task<> DataDownload(std::string url, std::uint32_t size, std::function<void(Bytes)> callback);
};
