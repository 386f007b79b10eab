#pragma once
#include "server/Site.h"

// The pages below "webview/": the files of content/web, and those that features make in the same look.
//
//   SERVES("webview/motto/") { return madePage("港のことば", tag("p", motto(visit.rest))); }
namespace server {

std::string escaped(std::string_view text);                       // to stand in a page, also in an attribute
std::string tag(const std::string& name, std::string_view text);  // an element around a plain text

// `body` is HTML, for which content/web/style.css has the classes. Its links begin with "/webview/".
Page madePage(std::string_view title, const std::string& body);

}  // namespace server
