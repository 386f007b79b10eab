#include <set>

#include "engine/base/Files.h"
#include "server/Server_test.h"

namespace {

// The client's code, without its tests.
std::string clientSource() {
  std::string all;
  for (const char* room : {"src/net", "src/assets", "src/ui", "src/game"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(room))
      if (file.is_regular_file() && !file.path().stem().string().ends_with("_test"))
        all += readText(file.path()).value_or("");
  return all;
}

// The names that follow a prefix.
void collect(std::string_view text, std::string_view prefix, std::set<std::string_view>& names) {
  for (auto at = text.find(prefix); at != text.npos; at = text.find(prefix, at)) {
    const auto begin = at += prefix.size();
    while (at < text.size() && std::isalnum(static_cast<unsigned char>(text[at]))) ++at;
    names.insert(text.substr(begin, at - begin));
  }
}

TEST_F(ServerTest, AnswersEveryEndpointThatTheClientCanSend) {
  const std::string source = clientSource();
  std::set<std::string_view> sent, answered;
  for (const char* prefix : {"netSeq", "endpoints::"}) collect(source, prefix, sent);
  ASSERT_TRUE(sent.contains("BoxGet"));
  using Step = server::answering::Step;
  for (const Step& step : server::answering::steps())
    if (step.how == Step::Usual || step.how == Step::Once) answered.insert(step.endpoint);

  for (const std::string_view name : {
#define ENDPOINT(name, ...) #name,
#include "protocol/Endpoints.inc"
#undef ENDPOINT
       })
    EXPECT_TRUE(answered.contains(name) || !sent.contains(name)) << name;
}

}  // namespace
