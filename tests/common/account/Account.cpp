#include <gtest/gtest.h>

#include "common/account/AvatarDescription.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/errors/mutedError.h"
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

TEST(PurchaseProduct, TellsWhatIsLackingAlsoWithoutAReason) {
  const auto error = [](const char* json) { return PurchaseProduct::fromJsonData(Json::parse(json)).error; };
  EXPECT_EQ(error(R"({"purchased":false,"shortfallPrice":20})"), PurchaseErrors::NotEnoughTokka);
  EXPECT_EQ(error(R"({"purchased":false,"shortfallPrice":0})"), PurchaseErrors::UnknownFailure);
}

TEST(AvatarDescription, HoldsWhatIsKnownOfAnOutfitAndTheRestIsReported) {
  Rig rig;
  std::vector<std::string> errors;
  const Connection heard =
      mutedErrors().connect([&](const std::string& message, const auto&, const auto&) { errors.push_back(message); });
  const AvatarDescription look = fromOutfitDetailsWebApi(Json::parse(R"({"id":7,"assets":[
      {"id":12345678901234567,"assetType":{"id":8}},{"id":5,"assetType":{"id":8}},{"id":6,"assetType":{"id":99}},
      {"id":7,"assetType":{"id":2}},{"id":8,"assetType":{"id":11}}],
      "bodyColors":{"headColorId":301,"tailColorId":301},"scale":{"height":0.9}})"));
  EXPECT_EQ(look.assets, (std::map<std::string, std::string>{
                             {"HatAccessory", "12345678901234567,5"}, {"Shirt", "8"}, {"TShirt", "7"}}));
  EXPECT_EQ(look.headColor, rgb(0xFB, 0xE3, 0xD0));
  EXPECT_EQ(look.height, 0.9);
  EXPECT_EQ(errors.size(), 2u);
  EXPECT_EQ(fromOutfitDetailsWebApi(Json::parse(R"({"id":7,"assets":[],"scale":{"width":0.8}})")).width, 0.8);
  EXPECT_EQ(errors.size(), 3u);
}

TEST(Account, NothingOfAUserIsLeftAfterLogOutButTheScreenIs) {
  Rig rig;
  kelta::Store store;
  store.dispatch(actions::SetScreenSize{{375, 667}});
  store.dispatch(actions::SetTopBarHeight{64});
  store.dispatch(actions::SetGlobalContextMenuInset{{.bottom = 34}});
  store.dispatch(actions::SetSignUpUsername{"Ada"});
  store.dispatch(actions::SetUserTokka{"1001", 50});
  store.dispatch(actions::AddGames{{{UniverseId("3001"), share(Game())}}});
  thunks::ClearUserSpecificData(store);
  const kelta::State state = store.state();
  EXPECT_EQ(state[slices::ScreenSize], (Vector2{375, 667}));
  EXPECT_EQ(state[slices::TopBar].topBarHeight, 64);
  EXPECT_EQ(state[slices::GlobalContextMenuInset].bottom, 34);
  EXPECT_EQ(state[slices::SignUpInfo], SignUpInfo());
  EXPECT_TRUE(state[slices::UserTokka].empty());
  EXPECT_TRUE(state[slices::Games].empty());
}

}  // namespace
