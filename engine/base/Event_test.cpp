/*
 * Checks whom an Event calls, and in what order, while its handlers subscribe, drop, throw or
 * destroy it, and when a Token releases. Handlers write their names into a Calls list, which is
 * then compared with the expected order. Subscriptions end here in three ways: by their token,
 * with their owner or by being replaced.
 */
#include "engine/base/Event.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"

using testing::ElementsAre;

namespace {

struct Owner : Living {};

struct Calls : std::vector<std::string> {
  // The handler keeps the address of this list, so the list must outlive the calls and stay where
  // it is.
  auto note(std::string name) {
    return [this, name] { push_back(name); };
  }
};

}  // namespace

TEST(Token, ReleasesOnceAndBeforeItHoldsTheNext) {
  Calls calls;
  Token token(calls.note("first"));
  Token moved = std::move(token);
  EXPECT_FALSE(token);
  // The release held so far runs here, while "second" waits for the drop. The second drop finds
  // nothing to release.
  moved = Token(calls.note("second"));
  EXPECT_THAT(calls, ElementsAre("first"));
  moved.drop();
  moved.drop();
  EXPECT_THAT(calls, ElementsAre("first", "second"));
}

TEST(Event, SubscribersMayComeAndGoWhileItFires) {
  Event<> event;
  Calls calls;
  Token self, other, late;
  auto owner = std::make_unique<Owner>();
  // Changes the subscribers in the middle of a round: it drops itself and the next one, ends the
  // owner of the third and adds another. The round goes on with its old list, so "late" is first
  // heard in the next.
  self = event.subscribe([&] {
    calls.push_back("once");
    self.drop();
    other.drop();
    owner.reset();
    late = event.subscribe(calls.note("late"));
  });
  other = event.subscribe(calls.note("dropped"));
  event.subscribe(owner.get(), calls.note("owner is gone"));
  const Token last = event.subscribe(calls.note("last"));

  event();
  EXPECT_THAT(calls, ElementsAre("once", "last"));
  calls.clear();
  event();
  EXPECT_THAT(calls, ElementsAre("last", "late"));
}

TEST(Event, AHandlerMayDestroyIt) {
  auto event = std::make_unique<Event<std::string>>();
  Calls heard;
  // The round holds its own share of the list, so the second handler is still called after the
  // event is gone.
  const Token first = event->subscribe([&](std::string) { event.reset(); });
  const Token second = event->subscribe([&](std::string text) { heard.push_back(text); });
  (*event)("end");
  EXPECT_THAT(heard, ElementsAre("end"));
}

TEST(Event, AHandlerThatThrowsIsLoggedAndTheNextIsCalled) {
  std::vector<std::string> lines;
  Log::setSink([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
  Event<> event;
  Calls calls;
  const Token first = event.subscribe([] { throw std::runtime_error("broken"); });
  const Token second = event.subscribe(calls.note("next"));
  event();
  // The sink refers to lines, so it is taken out before they go.
  Log::setSink({});
  EXPECT_THAT(calls, ElementsAre("next"));
  EXPECT_THAT(lines, ElementsAre("event handler: broken"));
}

TEST(Event, OneSubscriberCanTakeThePlaceOfAll) {
  Event<> event;
  Calls calls;
  Owner owner;
  const Token old = event.subscribe(calls.note("old"));
  event.replace(&owner, calls.note("new"));
  event();
  EXPECT_THAT(calls, ElementsAre("new"));
  event.replace(&owner, nullptr);
  EXPECT_TRUE(event.empty());
}
