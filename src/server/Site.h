#pragma once
#include "server/ServerContent.h"

// Files and pages: all that the server has outside "api/". They are served beside the game's requests, in any
// thread, and hold nothing up. The longest beginning that fits a path serves it; nothing is a 404.
//
//   SERVES("manual/") { return fileOf(visit.content.folder / "manual", visit.rest); }
namespace server {

struct Call;

struct Page {
  std::string body;
  std::string type = "text/html; charset=utf-8";
};

struct Visit {
  std::string rest;                                       // of the path
  std::map<std::string, std::string, std::less<>> query;  // what follows its "?"
  const Content& content;
  const std::string& address;  // of the server, with a "/" at the end
  // For tables, records and the time: runs a function between two requests, without a player.
  std::function<void(const std::function<void(Call&)>&)> enter;
};

// With the type that its name says. Nothing when there is no such file, or the path would leave the folder.
std::optional<Page> fileOf(const std::filesystem::path& folder, std::string_view relative);

using PageMaker = std::optional<Page> (*)(const Visit& visit);
bool serve(std::string_view beginning, PageMaker maker);
std::optional<Page> pageOf(Visit visit);  // whose `rest` is the whole path

}  // namespace server

#define SERVES(beginning) SERVES_AT(beginning, __LINE__)
#define SERVES_AT(beginning, line) SERVES_AS(beginning, line)
#define SERVES_AS(beginning, line)                                                                  \
  static std::optional<::server::Page> page##line(const ::server::Visit& visit);                    \
  [[maybe_unused]] static const bool page##line##IsKnown = ::server::serve(beginning, &page##line); \
  static std::optional<::server::Page> page##line([[maybe_unused]] const ::server::Visit& visit)
