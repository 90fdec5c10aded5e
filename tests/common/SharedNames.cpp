#include "common/SharedNames.h"

#include <gtest/gtest.h>

#include "common/users/actions.h"
#include "common/users/slices.h"
#include "packages/kelta/Store.h"

SHARED_NAMES(program)

namespace program {

namespace actions {
struct CountVisit {
  static constexpr std::string_view type = "CountVisit";
};
}  // namespace actions

namespace slices {
const kelta::Slice<int> Visits{"Visits", 0, [](int visits, const actions::CountVisit&) { return visits + 1; }};
}

TEST(SharedNames, AreFoundBesideAProgramsOwn) {
  kelta::Store store{{&slices::Visits, &slices::FriendCount}};
  store.dispatch(actions::CountVisit{});
  store.dispatch(actions::SetFriendCount{3});
  EXPECT_EQ(store.state()[slices::Visits], 1);
  EXPECT_EQ(store.state()[slices::FriendCount], 3);
}

}  // namespace program
