#pragma once
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

// Receives the links that address the game, from web pages, push notices and its own web view:
// "scheme://host?view=TARGET&arg1=FIRST&arg2=SECOND". Found as `bs::UrlScheme`.
class bsUrlScheme : public Component {
 public:
  // The last link, and its parts as they stand in it.
  std::string URL, ParamView, ParamArg1, ParamArg2;
  // A link that came while the game runs, with its three parts.
  Event<std::string, std::string, std::string> evRecvCustomUrl;

  void recvCustomUrl(const std::string& link);
  void start() override;  // takes the link that started the program, without the event

 private:
  void parseCustomURL(std::string_view link);
};
