/*
 * Works out where links lead and whether two addresses share a host, with libcurl's URL parser
 * behind both. Each call fills `Address` objects of its own, so nothing is kept between calls.
 */
#include "net/Address.h"

#include <curl/curl.h>

#include <memory>

#include "engine/base/Text.h"

namespace {

class Address {
 public:
  // After a first one, the next may be relative.
  bool go(const std::string& to) {
    return curl_url_set(url_.get(), CURLUPART_URL, to.c_str(), CURLU_ALLOW_SPACE) == CURLUE_OK &&
           (part(CURLUPART_SCHEME) == "http" || part(CURLUPART_SCHEME) == "https");
  }
  std::string part(CURLUPart which, unsigned flags = 0) const {
    char* text = nullptr;
    if (curl_url_get(url_.get(), which, &text, flags) != CURLUE_OK) return {};
    // curl allocated the text; it is freed once the result has its copy.
    return std::unique_ptr<char, void (*)(void*)>(text, curl_free).get();
  }
  std::string host() const {
    return part(CURLUPART_SCHEME) + "://" + lowerCase(part(CURLUPART_HOST)) + ":" +
           part(CURLUPART_PORT, CURLU_DEFAULT_PORT);
  }

 private:
  std::unique_ptr<CURLU, void (*)(CURLU*)> url_{curl_url(), curl_url_cleanup};
};

}  // namespace

std::string resolveAddress(const std::string& base, const std::string& link) {
  const std::string page = base.substr(0, base.find('#'));
  if (link.empty() || link.starts_with('#')) return page + link;
  const std::size_t mark = link.find_first_of(":/?#");
  const bool hasScheme = mark != link.npos && link[mark] == ':';
  Address address;
  return (hasScheme || address.go(page)) && address.go(link) ? address.part(CURLUPART_URL) : "";
}

bool isSameHost(const std::string& address, const std::string& other) {
  Address a, b;
  return a.go(address) && b.go(other) && a.host() == b.host();
}
