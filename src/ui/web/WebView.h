#pragma once
#include "ui/UIBase.h"

class UIScrollViewEx;
class WebSheet;
struct WebFiles;
struct WebLayout;

// Shows pages of the web in the layout UI/parts/web, and follows their links:
//
//   web_->load(bsNetUtil::EnvUrl("webview/help.html"));
//
// A link to the same host is shown here, one to another host in the player's browser, and one that begins
// with "app:" goes to the game. Each link is an object that is named by its text.
class WebView : public UIBase {
 public:
  using Inert = WebView;
  WebView();

  void load(const std::string& address);  // the page before stays until this one is there
  void hide() { object()->setActive(false); }

  enum class State { Loading, Shown, Failed };  // shown: with all its pictures
  State state() const { return state_; }
  const std::string& address() const { return address_; }
  const WebLayout& page() const;

  void OnAwake() override;

 private:
  class Link;

  Task<> fetchAndShow(std::string address);
  void fail(const std::string& address, const std::string& reason);
  void show(WebLayout page);
  void arrive(const std::string& address);
  void follow(const std::string& link);

  Get<UIScrollViewEx> scroll_;
  Add<WebSheet> sheet_;
  Get<SceneObject> waiting_;
  Running loading_;
  std::string address_;  // of the page that is shown
  State state_ = State::Loading;
};
