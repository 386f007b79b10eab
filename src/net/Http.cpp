#include "net/Http.h"

#include <curl/curl.h>

#include "engine/base/Text.h"
#include "engine/base/Underway.h"

namespace {

class CurlTransfer : public HttpTransfer {
 public:
  CurlTransfer(std::shared_ptr<CURLM> group, HttpRequest request)
      : group_(std::move(group)), request_(std::move(request)), easy_(curl_easy_init()) {
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, request_.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    if (request_.url.starts_with("http://127.0.0.1:")) set(CURLOPT_PROXY, "");  // no proxy reaches it
    set(
        CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t size, std::size_t count, CurlTransfer* self) {
          return self->take({data, size * count});
        });
    set(CURLOPT_WRITEDATA, this);
    set(
        CURLOPT_HEADERFUNCTION, +[](char* data, std::size_t size, std::size_t count, CurlTransfer* self) {
          self->takeHeader({data, size * count});
          return size * count;
        });
    set(CURLOPT_HEADERDATA, this);
    if (request_.idleSeconds) {
      set(CURLOPT_LOW_SPEED_LIMIT, 1L);
      set(CURLOPT_LOW_SPEED_TIME, long{request_.idleSeconds});
      set(CURLOPT_CONNECTTIMEOUT, long{request_.idleSeconds});
    }
    if (request_.post) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.post->size()));
      set(CURLOPT_POSTFIELDS, request_.post->data());
      addHeader("Expect:");  // long bodies go at once too
      // A broken connection that was used before would be taken for an old one, and the request sent again
      // behind our back.
      set(CURLOPT_FRESH_CONNECT, 1L);
      set(CURLOPT_FORBID_REUSE, 1L);
    } else {
      set(CURLOPT_FOLLOWLOCATION, 1L);
      set(CURLOPT_MAXREDIRS, 5L);
      set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    }
    for (auto& [name, value] : request_.headers) addHeader(name + (value.empty() ? ";" : ": " + value));
    set(CURLOPT_HTTPHEADER, headers_);
    curl_multi_add_handle(group_.get(), easy_);
    poll();  // connects, so that the next poll sends: a server on this machine then answers by the next frame
  }
  ~CurlTransfer() override {
    curl_multi_remove_handle(group_.get(), easy_);
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
  }

  HttpReply* poll() override {
    if (done_) return &reply_;
    int running, left;
    curl_multi_perform(group_.get(), &running);
    while (const CURLMsg* message = curl_multi_info_read(group_.get(), &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      CurlTransfer* ended;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &ended);
      ended->finish(message->data.result);
    }
    return done_ ? &reply_ : nullptr;
  }

 private:
  // A test that asked again and again would take the processor from the server that is to answer.
  bool waitAWhile() {
    constexpr int longest = 10;  // ms, for others may be under way too
    if (!poll()) curl_multi_poll(group_.get(), nullptr, 0, longest, nullptr);
    return poll() != nullptr;
  }

  template <class T>
  void set(CURLoption option, T value) {
    curl_easy_setopt(easy_, option, value);
  }
  void addHeader(const std::string& line) { headers_ = curl_slist_append(headers_, line.c_str()); }

  std::size_t take(std::string_view part) {
    if (reply_.body.size() + part.size() > request_.most) return 0;
    reply_.body += part;
    return part.size();
  }
  void takeHeader(std::string_view line) {
    if (line.starts_with("HTTP/")) reply_.headers.clear();  // of the last answer only
    const std::size_t colon = line.find(':');
    if (colon != line.npos) reply_.headers.emplace_back(line.substr(0, colon), trim(line.substr(colon + 1)));
  }
  void finish(CURLcode result) {
    done_ = true;
    if (result != CURLE_OK) reply_.error = curl_easy_strerror(result);
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    reply_.status = static_cast<int>(status);
  }

  const std::shared_ptr<CURLM> group_;
  const HttpRequest request_;
  CURL* const easy_;
  curl_slist* headers_ = nullptr;
  HttpReply reply_;
  bool done_ = false;
  const Token underway_ = Underway::note([this] { return waitAWhile(); });
};

struct CurlHttp : Http {
  // Transfers of one group share their connections.
  const std::shared_ptr<CURLM> group{curl_multi_init(), curl_multi_cleanup};

  std::unique_ptr<HttpTransfer> start(HttpRequest request) override {
    return std::make_unique<CurlTransfer>(group, std::move(request));
  }
};

}  // namespace

std::unique_ptr<Http> Http::connected() {
  static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
  if (!ready) throw std::runtime_error("the network library doesn't start");
  return std::make_unique<CurlHttp>();
}
