#include "app/more/thunks.h"
#include "common/account/slices.h"
#include "common/toasts/slices.h"
#include "tests/common/Client.h"

namespace {

class MoreThunks : public Client {};

TEST_F(MoreThunks, ASubscriptionThatTheSiteDoesNotEndGoesOn) {
  result(app::thunks::DevSubs(store, networking));
  const auto isRenewing = [&] { return valueOf(slices::DevSubs).get("91001").isAutoRenewing; };
  ASSERT_TRUE(isRenewing());
  (void)app::thunks::PatchDevSub(store, networking, "91001", false);
  EXPECT_FALSE(isRenewing());
  rig.advance(1);
  EXPECT_FALSE(isRenewing());
  EXPECT_FALSE(valueOf(slices::CurrentToastMessage));

  rig.answer("PATCH", "https://apis.*", {httpReply(400, "{}")});
  (void)app::thunks::PatchDevSub(store, networking, "91001", true);
  EXPECT_TRUE(isRenewing());
  rig.advance(1);
  EXPECT_FALSE(isRenewing());
  EXPECT_TRUE(valueOf(slices::CurrentToastMessage));
}

}  // namespace
