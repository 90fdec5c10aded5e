#include "app/more/thunks.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/http/Url.h"
#include "common/toasts/slices.h"
#include "tests/common/Client.h"

namespace {

class MoreThunks : public Client {};

TEST_F(MoreThunks, ASubscriptionThatTheSiteDoesNotEndGoesOn) {
  result(app::thunks::DevSubs(session));
  const auto isRenewing = [&] { return valueOf(slices::DevSubs).get("91001").isAutoRenewing; };
  ASSERT_TRUE(isRenewing());
  app::thunks::PatchDevSub(session, "91001", false);
  EXPECT_FALSE(isRenewing());
  rig.advance(1);
  EXPECT_FALSE(isRenewing());
  EXPECT_FALSE(valueOf(slices::CurrentToastMessage));

  rig.answer("PATCH", "https://apis.*", {httpReply(400, "{}")});
  app::thunks::PatchDevSub(session, "91001", true);
  EXPECT_TRUE(isRenewing());
  rig.advance(1);
  EXPECT_FALSE(isRenewing());
  EXPECT_TRUE(valueOf(slices::CurrentToastMessage));
}

TEST_F(MoreThunks, ASubscriptionThatIsOverLeavesNothingBehindWhenItsLastWishIsAnswered) {
  result(app::thunks::DevSubs(session));
  app::thunks::PatchDevSub(session, "91001", false);
  store.dispatch(actions::SetDevSubs{});  // what the site has by then
  rig.advance(1);
  EXPECT_TRUE(valueOf(slices::DevSubs).empty());
}

// The service may have done it or not: what it holds then is shown, not what the app supposes.
TEST_F(MoreThunks, AfterALostAnswerTheSiteSaysWhetherASubscriptionRenews) {
  result(app::thunks::DevSubs(session));
  const auto isRenewing = [&] { return valueOf(slices::DevSubs).get("91001").isAutoRenewing; };
  for (const bool isDone : {true, false}) {
    const bool before = isRenewing();
    if (isDone)
      site.answerAs(me, {.method = "PATCH",
                         .url = Url().APIS_URL + "developer-subscriptions/v1/subscriptions/91001",
                         .body = before ? R"({"isAutoRenewing":false})" : R"({"isAutoRenewing":true})",
                         .authenticated = true});
    rig.answer("PATCH", "https://apis.*", {httpReply(HttpProblem::TimedOut), httpReply(HttpProblem::ConnectFail)}, 2);
    rig.answer("GET", "https://apis.*", {httpReply(500, "{}")}, 2);  // that is not what it holds
    app::thunks::PatchDevSub(session, "91001", !before);
    rig.advance(10);
    EXPECT_EQ(isRenewing(), isDone ? !before : before);
    EXPECT_EQ(valueOf(slices::CurrentToastMessage) != nullptr, !isDone);
  }
}

}  // namespace
