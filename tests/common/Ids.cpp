#include "common/Ids.h"

#include <gtest/gtest.h>

#include "common/games/slices.h"
#include "common/http/Reply.h"
#include "packages/kelta/Store.h"

namespace {

template <class Id>
concept FindsAPlace = requires(const kelta::State& state, const Id& id) {
  state[slices::PlaceInfos].contains(id);
};
static_assert(FindsAPlace<PlaceId> && FindsAPlace<std::string> && !FindsAPlace<UniverseId>);

template <class A, class B>
concept Comparable = requires(const A& a, const B& b) {
  a == b;
};
static_assert(Comparable<PlaceId, PlaceId> && Comparable<PlaceId, std::string> && !Comparable<PlaceId, UniverseId>);

static_assert(!std::is_constructible_v<PlaceId, UniverseId> && sizeof(PlaceId) == sizeof(std::string));

TEST(Id, KeepsTheDigitsOfItsService) {
  const Json reply = Json::parse(R"({"placeId":9007199254740993,"name":"Brick Run"})");
  const PlaceId id = idIn(reply, "placeId");
  EXPECT_EQ(id, "9007199254740993");
  EXPECT_EQ("places/" + id, "places/9007199254740993");
}

}  // namespace
