#pragma once
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Web requests. They go on in the background; whoever started one polls it once a frame.

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  std::string url;                  // http or https; any other fails
  std::optional<std::string> post;  // what to send; without it the address is fetched
  HttpHeaders headers;
  std::size_t most = std::size_t{64} << 20;  // a longer reply fails
  int idleSeconds = 0;                       // fails after so long without a byte; 0: never
};

struct HttpReply {
  std::string error;  // why there is none
  int status = 0;
  HttpHeaders headers;
  std::string body;  // as it was sent, packed or not
};

// Dropping one breaks it off.
struct HttpTransfer {
  virtual ~HttpTransfer() = default;
  virtual HttpReply* poll() = 0;  // null while it is under way
};

struct Http {
  virtual ~Http() = default;
  virtual std::unique_ptr<HttpTransfer> start(HttpRequest request) = 0;

  static std::unique_ptr<Http> connected();  // to the network
};
