/*
 * Checks that references turn empty when their target ends, stay empty when its memory and slot
 * are reused, and otherwise hold. Thing has no Inert, so calling through an empty reference
 * throws; Label declares it and gets a spare.
 */
#include "engine/base/Ref.h"

#include <gtest/gtest.h>

namespace {

struct Thing : Living {
  int number = 0;
  using Living::end;
};

struct Label : Living {
  using Inert = Label;
  std::string text;
};

}  // namespace

TEST(Ref, IsEmptyOnceItsTargetIsGoneThoughAnotherTakesItsPlace) {
  std::optional<Thing> place(std::in_place);
  const Ref<Thing> old = *place;
  EXPECT_TRUE(old);
  place.emplace();  // the same memory, and the slot that has just become free
  EXPECT_FALSE(old);
  EXPECT_TRUE(old == nullptr);
  EXPECT_EQ(Ref<Thing>(*place).get(), &*place);
  EXPECT_THROW(old->number = 1, AbsentError);
}

TEST(Ref, EndsBeforeTheMemoryDoesAndOnlyOnce) {
  std::optional<Thing> ended(std::in_place);
  ended->end();
  Thing heir;  // takes the free slot
  const Ref<Thing> ref = heir;
  // Runs the destructor of something already ended. Were the slot's number raised again, the
  // reference to its heir would turn empty.
  ended.reset();
  EXPECT_TRUE(ref);
  Thing copy = heir;
  copy.end();
  EXPECT_TRUE(ref) << "a copy has a life of its own";
}

TEST(Ref, HoldsWhileManyOthersAreMade) {
  Thing first;
  const Ref<Thing> ref = first;
  std::vector<std::unique_ptr<Thing>> crowd;
  // Enough to make the generation array grow and move several times while the first reference is
  // in use.
  for (int i = 0; i < 10'000; ++i) crowd.push_back(std::make_unique<Thing>());
  EXPECT_TRUE(ref);
  const Ref<Thing> last = crowd.back().get();
  crowd.clear();
  EXPECT_TRUE(ref);
  EXPECT_FALSE(last);
}

TEST(Ref, CallsThroughAnEmptyOneReachAFreshSpare) {
  const Ref<Label> absent;
  absent->text = "for nobody";
  // Each call through the empty reference rebuilds the spare, so the text just set is gone.
  EXPECT_EQ(absent->text, "");
  EXPECT_FALSE(Ref<Label>(*absent)) << "nobody may hold on to the spare";
}
