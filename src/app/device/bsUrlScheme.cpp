#include "app/device/bsUrlScheme.h"

#include "app/device/Device.h"
#include "app/device/bsplugin.h"
#include "engine/base/Text.h"
#include "engine/content/Parts.h"

void bsUrlScheme::start() {
  URL = bsplugin::getURLSchemeURI();
  parseCustomURL(URL);
  Device::get().linkOpened.subscribe(this, [this](const std::string& link) { recvCustomUrl(link); });
  Device::get().permissionAnswered.subscribe(this, bsplugin::RecvPermissionResult);
}

void bsUrlScheme::recvCustomUrl(const std::string& link) {
  URL = link;
  parseCustomURL(link);
  evRecvCustomUrl(ParamView, ParamArg1, ParamArg2);
}

// An argument may be a web address with a query of its own, so the link's query is the one that "view="
// stands in.
void bsUrlScheme::parseCustomURL(std::string_view link) {
  std::string* const params[] = {&ParamView, &ParamArg1, &ParamArg2};
  for (std::string* param : params) param->clear();
  constexpr std::string_view viewMark = "view=";
  const std::size_t view = link.find(viewMark, link.find('?'));
  const std::size_t query = link.rfind('?', view);
  if (query == link.npos) return;

  // What stands between the marks, in their order; the marks' names don't matter.
  std::string text(link.substr(query + 1));
  if (view != link.npos) text.replace(view - query - 1, viewMark.size(), "&arg1=");
  auto next = std::begin(params);
  for (std::string& piece : split(replace(text, "&arg2=", "&arg1="), "&arg1="))
    if (!piece.empty() && next != std::end(params)) **next++ = std::move(piece);
}

PART(bsUrlScheme);
