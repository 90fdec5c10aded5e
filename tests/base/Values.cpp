#include <gmock/gmock.h>

#include <limits>
#include <random>

#include "base/Check.h"
#include "base/Memo.h"
#include "base/Shared.h"
#include "base/Sorted.h"
#include "base/StateTable.h"
#include "base/Text.h"

namespace {

TEST(Values, AMemoKeepsTheLastCall) {
  int calls = 0;
  Memo<int(double, Shared<int>)> memo([&](double factor, const Shared<int>& number) {
    ++calls;
    return static_cast<int>(factor) * *number;
  });
  const Shared<int> four = share(4);
  EXPECT_EQ(memo(2, four), 8);
  EXPECT_EQ(memo(2, four), 8);
  EXPECT_EQ(calls, 1);
  memo(2, share(4));  // an equal record is another one
  memo(2, four);
  EXPECT_EQ(calls, 3);
  const double nan = std::numeric_limits<double>::quiet_NaN();
  Memo<int(double)> ofNumber([&](double) { return ++calls; });
  ofNumber(nan);
  ofNumber(nan);
  EXPECT_EQ(calls, 5);
}

TEST(Values, AStateTableFollowsOnlyWhatItLists) {
  std::vector<std::pair<int, int>> changes;
  StateTable<int, std::string> table(0, {{0, {{"up", 1}}}, {1, {{"up", 2}, {"down", 0}}}},
                                     [&](int from, int to) { changes.emplace_back(from, to); });
  for (const char* const event : {"down", "up", "up", "down", "up"}) table.handle(event);
  EXPECT_EQ(table.state(), 2);
  EXPECT_THAT(changes, testing::ElementsAre(std::pair(0, 1), std::pair(1, 2)));
}

TEST(Values, SortingIsStableAndBearsAnyOrder) {
  std::mt19937 random(5);
  std::vector<std::pair<int, int>> items;
  for (int i = 0; i < 1000; ++i) items.emplace_back(static_cast<int>(random() % 20), i);
  const auto byFirst = sorted(items, [](const auto& a, const auto& b) { return a.first < b.first; });
  EXPECT_TRUE(std::is_sorted(byFirst.begin(), byFirst.end()));  // ties: by place
  auto shuffled = sorted(items, [&](const auto&, const auto&) { return random() % 2 == 0; });
  EXPECT_THAT(shuffled, testing::UnorderedElementsAreArray(items));
  EXPECT_TRUE(sorted(std::vector<int>(), std::less<>()).empty());
}

TEST(Values, WhatWasThereKeepsItsOrder) {
  EXPECT_THAT(keptInOrder(std::vector{1, 2, 3, 4}, {3, 5, 1}), testing::ElementsAre(3, 1, 2, 4));
}

TEST(Values, FloorIndexStaysInRange) {
  const double infinity = std::numeric_limits<double>::infinity();
  const std::vector<std::pair<double, long>> cases = {{2.9, 2},      {-0.1, 1},      {9.5, 5},         {1e300, 5},
                                                      {infinity, 1}, {-infinity, 1}, {std::nan(""), 1}};
  for (const auto& [value, index] : cases) EXPECT_EQ(floorIndex(value, 1, 5), index) << value;
  EXPECT_EQ(floorIndex(-1.5, -5, 5), -2);
}

TEST(Values, ChecksFindWhatIsWrong) {
  const auto person = check::strictRecord({{"name", check::text()},
                                           {"age", check::maybe(check::integer())},
                                           {"scores", check::mapOf(check::listOf(check::positive()))},
                                           {"id", check::oneOf({check::text(), check::integer()})}});
  const std::vector<std::pair<std::string, bool>> cases = {
      {R"({"name":"Ada","scores":{"chess":[1,2.5]},"id":7})", true},
      {R"({"name":"Ada","age":null,"scores":{},"id":"7"})", true},
      {R"({"scores":{},"id":7})", false},
      {R"({"name":"Ada","age":1.5,"scores":{},"id":7})", false},
      {R"({"name":"Ada","scores":{"chess":[1,0]},"id":7})", false},
      {R"({"name":"Ada","scores":{},"id":false})", false},
      {R"({"name":"Ada","scores":{},"id":7,"more":1})", false},
      {R"([])", false},
  };
  for (const auto& [text, isValid] : cases) EXPECT_EQ(!person(Json::parse(text)), isValid) << text;
  EXPECT_EQ(check::record({})(Json::parse(R"({"more":1})")), std::nullopt);
}

TEST(Values, ANumberIsTheWholeText) {
  EXPECT_EQ(toNumber<int>("-12"), -12);
  EXPECT_EQ(toNumber<std::int64_t>("9007199254740993"), 9007199254740993);
  EXPECT_EQ(toNumber<double>("0.5"), 0.5);
  for (const char* const text : {"", "12abc", " 12", "+12", "1.5", "4000000000"}) {
    EXPECT_EQ(toNumber<int>(text), std::nullopt) << text;
  }
  for (const char* const text : {"nan", "inf", "1e999"}) EXPECT_EQ(toNumber<double>(text), std::nullopt) << text;
}

}  // namespace
