#include <gtest/gtest.h>

#include "common/account/DevSub.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/games/actions.h"
#include "common/games/slices.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

TEST(Birthday, ThirteenOnTheDayItself) {
  Rig rig;
  rig.setZone("America/Los_Angeles");
  rig.setWallTime(1584428400);  // 17 March 2020, 00:00 there
  const std::pair<Birthday, bool> CASES[] = {{{3, 17, 2007}, false},
                                             {{3, 18, 2007}, true},
                                             {{4, 1, 2007}, true},
                                             {{12, 31, 2006}, false},
                                             {{1, 1, 2008}, true}};
  for (const auto& [birthday, isUnder13] : CASES) EXPECT_EQ(birthday.IsUnder13(), isUnder13) << birthday.ToString("/");
  EXPECT_EQ((Birthday{3, 5, 1970}).FormatForEndpoint(), "1970-3-5T12:00:00.000Z");
}

TEST(LoginResult, TellsOfASecondStepAndRefusesAReplyWithoutAUser) {
  const LoginResult result = LoginResult::fromJsonData(Json::parse(
      R"({"user":{"id":12345678901234567,"name":"Mira"},"twoStepVerificationData":{"mediaType":"Email","ticket":"t"}})"));
  EXPECT_EQ(result.userId, "12345678901234567");
  EXPECT_EQ(result.twoStepVerificationData->ticket, "t");
  EXPECT_FALSE(
      LoginResult::fromJsonData(Json::parse(R"({"user":{"id":1},"twoStepVerificationDataV2":{}})")).hasTwoStepData());
  EXPECT_THROW(LoginResult::fromJsonData(Json::parse(R"({"message":"ok"})")), JsonError);
}

TEST(Account, NothingOfAUserIsLeftAfterLogOutButTheScreenIs) {
  Rig rig{{.settings = {{"AppBridgeStartupController", "true"}}}};
  kelta::Store store;
  store.dispatch(actions::SetScreenSize{{375, 667}});
  store.dispatch(actions::SetTopBarHeight{64});
  store.dispatch(actions::SetSignUpPassword{"secret"});
  store.dispatch(actions::SetUserTokka{"1001", 50});
  store.dispatch(actions::AddGames{{{UniverseId("3001"), share(Game())}}});
  thunks::ClearUserSpecificData(store);
  const kelta::State state = store.state();
  EXPECT_EQ(state[slices::ScreenSize], (Vector2{375, 667}));
  EXPECT_EQ(state[slices::TopBar].topBarHeight, 64);
  EXPECT_EQ(state[slices::SignUpInfo], SignUpInfo());
  EXPECT_TRUE(state[slices::UserTokka].empty());
  EXPECT_TRUE(state[slices::Games].empty());
}

}  // namespace
