/*
 * Fetches pages and shows them in a scroll view. load starts fetchAndShow, which lays the page
 * out, fetches what the layout lacks and lays it out again until nothing is missing or the rounds
 * are used up. show hands a layout to the sheet and puts touchable objects over its links; arrive
 * then scrolls and sets address_, against which follow decides where a tapped link goes. A new
 * load cancels the one before, so that an older page can't replace a newer one.
 */
#include "ui/web/WebView.h"

#include "app/device/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Resources.h"
#include "engine/layout/UIScrollViewEx.h"
#include "net/Address.h"
#include "net/bsNetworkManager.h"
#include "ui/web/WebSheet.h"

namespace {

// All else that a page asks of the game takes a tap.
constexpr char loadedLink[] = "app://game?view=loaded";

constexpr int idleSeconds = 20;
constexpr int mostRounds = 4;  // a page, its style sheets, those that they import, and their pictures
constexpr std::size_t mostFiles = 48, longestPicture = 4 << 20;
constexpr long mostPixels = 16 << 20;  // of all pictures of a page

std::string withoutPlace(const std::string& address) { return address.substr(0, address.find('#')); }

std::unique_ptr<HttpTransfer> fetch(const std::string& address, std::size_t most) {
  return bsNetworkManager::Instance()->http->start(
      {.url = address, .most = most, .idleSeconds = idleSeconds});
}

Task<Result<std::string>> bodyOf(std::unique_ptr<HttpTransfer> transfer) {
  HttpReply* reply = nullptr;
  co_await until([&] { return (reply = transfer->poll()) != nullptr; });
  if (!reply->error.empty()) co_return Failure{reply->error};
  if (reply->status != 200) co_return Failure{"status " + std::to_string(reply->status)};
  co_return std::move(reply->body);
}

// Side by side. What can't be had is empty.
Task<std::map<std::string, std::string>> fetchAll(std::set<std::string> addresses, std::size_t most) {
  // All are started before the first is awaited, so they load at the same time.
  std::map<std::string, std::unique_ptr<HttpTransfer>> transfers;
  for (const std::string& address : addresses)
    if (!address.empty() && transfers.size() < mostFiles) transfers[address] = fetch(address, most);
  std::map<std::string, std::string> bodies;
  // Each address gets an entry, also one that fails or exceeds mostFiles; the layout then finds it
  // and doesn't ask again.
  for (const std::string& address : addresses) bodies[address];
  for (auto& [address, transfer] : transfers) {
    if (auto body = co_await bodyOf(std::move(transfer)))
      bodies[address] = *std::move(body);
    else
      Log::warning("web view: " + address + ": " + body.error());
  }
  co_return bodies;
}

}  // namespace

// One line of a link.
class WebView::Link : public Touchable {
 public:
  Ref<WebView> view;
  WebLayout::Link link;

  void pressed(const Press&) override { view->sheet_->lit = link.areas; }
  void released(const Press&) override { view->sheet_->lit.clear(); }
  // A copy, as following may replace the page and destroy this object with its link.
  void tapped(const Press&) override { view->follow(std::string(link.href)); }
};

WebView::WebView() {
  scroll_.bind(this, "scrollview");
  sheet_.bind(this, "scrollview/sheet");
  waiting_.bind(this, "waiting");
}

void WebView::OnAwake() {
  const Rect window = scroll_->window();
  sheet_->object()->setPosition({window.x, window.top()});
  scroll_->wholeContent = window;
}

const WebLayout& WebView::page() const { return sheet_->page(); }

void WebView::load(const std::string& address) {
  state_ = State::Loading;
  loading_.cancel();
  loading_ = run(fetchAndShow(address));
}

Task<> WebView::fetchAndShow(std::string address) {
  WebFiles files{withoutPlace(address)};
  auto html = co_await bodyOf(fetch(files.address, WebFiles::longestText));
  if (!html) co_return fail(address, html.error());
  files.html = *std::move(html);

  long pixels = 0;
  bool hasArrived = false;
  // With a style sheet and a picture, round 1 lacks the sheet and isn't shown, round 2 is shown
  // without the picture, and round 3 is complete.
  for (int round = 1;; ++round) {
    auto laidOut = WebLayout::of(files, scroll_->window().size());
    if (!laidOut) co_return fail(address, laidOut.error());
    const auto sheets = laidOut->lackingSheets, pictures = laidOut->lackingPictures;
    const bool isLast = round == mostRounds || (sheets.empty() && pictures.empty());

    // The text doesn't wait for the pictures.
    if (sheets.empty() || isLast) {
      show(*std::move(laidOut));
      // Only the first showing calls arrive, or each later round would throw the player back.
      if (!std::exchange(hasArrived, true)) {
        arrive(address);
        if (page().frames.contains(loadedLink)) Device::get().linkOpened(loadedLink);
      }
      if (isLast) break;
    }
    // Sheets come first, as they help decide which pictures are needed.
    if (!sheets.empty()) {
      files.sheets.merge(co_await fetchAll(sheets, WebFiles::longestText));
      continue;
    }
    for (const auto& [from, png] : co_await fetchAll(pictures, longestPicture)) {
      // Makes an entry even if nothing is decoded; the null marks it as tried.
      TexturePtr& texture = files.pictures[from];
      if (pixels > mostPixels) continue;
      const auto image = Image::decode(bytesOf(png));
      if (image && (pixels += long{image->width} * image->height) <= mostPixels)
        texture = Texture::from(*image);
    }
  }
  state_ = State::Shown;
}

// It stands under the page's own address, so its empty link tries that again.
void WebView::fail(const std::string& address, const std::string& reason) {
  Log::warning("web view: " + address + ": " + reason);
  // If no notice can be laid out the old page stays, but arrive still takes the failed address.
  if (const auto html = Resources::get().text("UI/web/failed"))
    if (auto notice = WebLayout::of({withoutPlace(address), *html}, scroll_->window().size()))
      show(*std::move(notice));
  arrive(address);
  state_ = State::Failed;
}

void WebView::show(WebLayout laidOut) {
  const Ref<SceneObject> paper = sheet_->object();
  waiting_->setActive(false);
  sheet_->setPage(std::move(laidOut), scroll_->window().width);
  // Before the new ones are made, which this would find as well.
  for (const auto& old : paper->getAllInChildren<Link>()) old->object()->destroy();
  for (const WebLayout::Link& link : page().links)
    for (const Rect& area : link.areas) {
      const auto spot = SceneObject::create(replace(trim(link.text), "/", " "), paper);
      spot->setLayer(paper->layer());
      spot->setPosition(area.center());
      spot->add<TouchArea>()->size = area.size();
      const auto touch = spot->add<Link>();
      touch->view = this;
      touch->link = link;
    }
  // A Rect starts at its bottom: with the sheet's top at 300 and a height of 1000, y is -700.
  scroll_->wholeContent = {paper->position().x, paper->position().y - page().height, sheet_->width(),
                           page().height};
  scroll_->updatePosition();
}

// At the top of the page, or at the place that follows the "#".
void WebView::arrive(const std::string& address) {
  address_ = withoutPlace(address);
  // Skips the "#"; min keeps substr in range when there is none.
  const auto place = page().places.find(address.substr(std::min(address_.size() + 1, address.size())));
  const float room = page().height - scroll_->window().height;
  // A place at -500 on a page of 1600 in a window of 600 gives 500 / 1000 = 0.5. A page that fits
  // the window has no room and stays at 0.
  scroll_->setDragAmount(
      0, place != page().places.end() && room > 0 ? std::clamp(-place->second / room, 0.f, 1.f) : 0);
}

void WebView::follow(const std::string& link) {
  // The page's own address is let past the host test and loaded anew; with a "#" after it, it only
  // scrolls.
  if (link.starts_with("app:"))
    Device::get().linkOpened(link);
  else if (!isSameHost(link, address_) && link != address_)
    Device::get().openAddress(link);
  else if (link.starts_with(address_ + "#"))
    arrive(link);
  else
    load(link);
}
