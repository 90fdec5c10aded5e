#include <gtest/gtest.h>

#include "common/navigation/AppPageProperties.h"
#include "common/navigation/actions.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

class NavigationTest : public testing::Test {
 protected:
  // "Home | Home/GamesList:Popular"
  std::string history() const {
    std::string text;
    for (const Route& route : store.state()[slices::Navigation].history) {
      if (!text.empty()) text += " | ";
      for (const PageInfo& page : *route) text += (&page == &route->front() ? "" : "/") + page.key();
    }
    return text;
  }
  void unlock() { thunks::SetNavigationLocked(store, false); }

  Rig rig{{.settings = {{"UniAppDefaultPageOverride", "Home"}}}};
  kelta::Store store;
};

TEST_F(NavigationTest, PagesLeadDownSidewaysUpAndBack) {
  thunks::NavigateDown(store, {.name = AppPage::GamesList, .detail = "Popular"});
  unlock();
  thunks::NavigateSideways(store, {.name = AppPage::GamesList, .detail = "Top"});
  unlock();
  thunks::NavigateSideways(store, {.name = AppPage::GamesList, .detail = "Top"});  // is there already
  unlock();
  EXPECT_EQ(history(), "Home | Home/GamesList:Popular | Home/GamesList:Top");
  thunks::NavigateToRoute(store, makeRoute({{.name = AppPage::Games}}));
  unlock();
  thunks::NavigateBack(store);
  unlock();
  EXPECT_EQ(getIndexOfTopMostPage(AppPage::GamesList, store.state()[slices::Navigation].history), 2);
  EXPECT_FALSE(getIndexOfTopMostPage(AppPage::Chat, store.state()[slices::Navigation].history));
  thunks::NavigateBackUp(store);
  thunks::NavigateBackUp(store);  // a second tap
  unlock();
  thunks::NavigateBackUp(store);  // already at the root
  EXPECT_EQ(history(), "Home");   // the lists are gone
}

TEST_F(NavigationTest, WhatWasLeftLongAgoIsForgotten) {
  for (int i = 0; i < 100; ++i) thunks::NavigateToRoute(store, makeRoute({{.name = AppPage::Games}}), true);
  EXPECT_EQ(store.state()[slices::Navigation].history.size(), 50u);
}

TEST_F(NavigationTest, UpLeadsToThePageBelowThoughItHasNeverBeenThere) {
  thunks::NavigateToRoute(store, makeRoute({{.name = AppPage::More}, {.name = AppPage::About}}));
  unlock();
  thunks::NavigateBackUp(store);
  EXPECT_EQ(history(), "Home | More/About | More");
}

TEST_F(NavigationTest, UntilThePagesStandOnlyTheHostNavigates) {
  thunks::NavigateDown(store, {.name = AppPage::More});
  thunks::NavigateDown(store, {.name = AppPage::About});
  thunks::NavigateBack(store);
  EXPECT_EQ(history(), "Home | Home/More");
  thunks::NavigateDown(store, {.name = AppPage::Events}, true);
  EXPECT_EQ(history(), "Home | Home/More | Home/More/Events");
  thunks::NavigateBack(store, true);
  thunks::ResetNavigationHistory(store, {});  // would leave no page at all
  EXPECT_EQ(history(), "Home | Home/More");
  thunks::ResetNavigationHistory(store, {makeRoute({{.name = AppPage::Chat}})});
  thunks::NavigateBack(store, true);
  EXPECT_EQ(history(), "Chat");
}

TEST_F(NavigationTest, WhatIsTappedAgainBesideItsSheetOpensOnce) {
  const PageInfo game{.name = AppPage::GameDetail, .detail = "3001"};
  thunks::NavigateDown(store, game);
  unlock();
  thunks::NavigateDown(store, game);
  EXPECT_EQ(history(), "Home | Home/GameDetail:3001");
  thunks::NavigateDown(store, {.name = AppPage::GameDetail, .detail = "3002"});
  EXPECT_EQ(history(), "Home | Home/GameDetail:3001 | Home/GameDetail:3001/GameDetail:3002");
}

TEST_F(NavigationTest, NobodyGoesBackWhileARequestIsUnderWay) {
  thunks::NavigateDown(store, {.name = AppPage::Login}, true);
  store.dispatch(actions::SetBackNavigationDisabled{false});  // its other half came before a reset
  store.dispatch(actions::SetBackNavigationDisabled{true});
  thunks::NavigateBack(store, true);
  unlock();
  thunks::NavigateBackUp(store);
  EXPECT_EQ(history(), "Home | Home/Login");
  store.dispatch(actions::SetBackNavigationDisabled{false});
  thunks::NavigateBack(store);
  EXPECT_EQ(history(), "Home");
}

TEST_F(NavigationTest, OnlyScreensOfTheHostCloseWhenItSaysSo) {
  thunks::NavigateDown(store, {.name = AppPage::More});
  unlock();
  thunks::NavigateBackFromNativePageWrapper(store);
  EXPECT_EQ(history(), "Home | Home/More");
  for (const PageInfo& page :
       {PageInfo{.name = AppPage::PurchaseTokka}, {.name = AppPage::Events, .nativeWrapper = true}}) {
    thunks::NavigateDown(store, page);
    unlock();
    thunks::NavigateBackFromNativePageWrapper(store);
    unlock();
    EXPECT_EQ(history(), "Home | Home/More");
  }
}

TEST(Arguments, AreReadAsTheirKindOrAsTheHostSentThem) {
  struct Titled : Arguments {
    std::string title;
    static Titled fromJson(const Json& record) {
      Titled titled;
      titled.title = record["title"].text().value_or("");
      return titled;
    }
  };
  struct Other : Arguments {};
  EXPECT_EQ(as<Titled>(share(HostArguments(Json::parse(R"({"title":"News"})"))))->title, "News");
  EXPECT_FALSE(as<Titled>(share(Other())));
  EXPECT_FALSE(as<Titled>(nullptr));
}

}  // namespace
