#include "server/web/WebPages.h"

#include "engine/base/Text.h"
#include "protocol/Master.h"
#include "server/Call.h"

namespace server {

std::string escaped(std::string_view text) {
  std::string safe;
  for (const char letter : text)
    if (std::string_view("&<>\"'").find(letter) != std::string_view::npos)
      safe += "&#" + std::to_string(int{letter}) + ";";
    else
      safe += letter;
  return safe;
}

std::string tag(const std::string& name, std::string_view text) {
  return "<" + name + ">" + replace(escaped(text), "\n", "<br>") + "</" + name + ">\n";
}

Page madePage(std::string_view title, const std::string& body) {
  return {"<!DOCTYPE html>\n<html lang=ja>\n<meta charset=utf-8>\n" + tag("title", title) +
          "<link rel=stylesheet href=/webview/style.css>\n" + tag("h1", title) + "<main>\n" + body +
          "</main>\n"};
}

// A page may tell the player the server's own address, as "{server}".
SERVES("webview/") {
  auto page = fileOf(visit.content.folder / "web", visit.rest);
  if (page && visit.rest.ends_with(".html")) page->body = replace(page->body, "{server}", visit.address);
  return page;
}

// The packer puts there each picture of the game that a page names.
SERVES("webview/pictures/") { return fileOf(visit.content.packed / "web/pictures", visit.rest); }

// These open in the player's browser, which needs whole addresses.
ALSO(Master) {
  const std::string pages = call.world.address + "webview/";
  body.url_store = pages + "store.html";
  body.url_review = pages + "review.html";
  body.url_support = pages + "support.html";
}

}  // namespace server
