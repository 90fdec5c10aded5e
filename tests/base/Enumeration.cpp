#include "base/Enumeration.h"

#include <gtest/gtest.h>

namespace {

ENUMERATION(Vote, Up, Down, None);

TEST(Enumeration, MembersAndTextsMapBothWays) {
  static_assert(toText(Vote::Down) == "Down");
  for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(fromText<Vote>(NAMES<Vote>[i]), static_cast<Vote>(i));
  EXPECT_EQ(fromText<Vote>("up"), std::nullopt);
  EXPECT_EQ(fromText<Vote>(""), std::nullopt);
  try {
    expectFromText<Vote>("Lost");
    FAIL();
  } catch (const Error& error) {
    EXPECT_STREQ(error.what(), "Vote Enum has no value: Lost");
  }
}

}  // namespace
