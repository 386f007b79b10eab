/*
 * Reads the project's own source as text to check that the server has an answer for the endpoints
 * the client uses. `sourceOf` joins the files, `collect` picks out the names after a prefix, and
 * the test compares them with the server's list of steps. The names are views into the joined
 * texts, so those strings must outlive the sets.
 */
#include <set>

#include "engine/base/Files.h"
#include "server/Server_test.h"

namespace {

// The code of these rooms, without its tests.
std::string sourceOf(std::initializer_list<const char*> rooms) {
  std::string all;
  for (const char* room : rooms)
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
  const std::string protocol = sourceOf({"src/protocol"});
  const std::string client = sourceOf({"src/net", "src/assets", "src/ui", "src/game"});
  std::set<std::string_view> all, sent, answered;
  collect(protocol, "\nENDPOINT(", all);
  for (const char* prefix : {"netSeq", "endpoints::"}) collect(client, prefix, sent);
  // Without a known name in both sets, a changed prefix could leave them empty and the test would
  // still pass.
  ASSERT_TRUE(all.contains("BoxGet") && sent.contains("BoxGet"));
  using Step = server::answering::Step;
  for (const Step& step : server::answering::steps())
    if (step.how == Step::Answer) answered.insert(step.endpoint);

  for (const std::string_view name : all)
    EXPECT_TRUE(answered.contains(name) || !sent.contains(name)) << name;
}

}  // namespace
