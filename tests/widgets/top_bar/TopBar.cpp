#include "widgets/top_bar/TopBar.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "common/search/slices.h"
#include "engine/Rig.h"

namespace {

using testing::ElementsAre;

class TopBarTest : public testing::Test {
 protected:
  void turn(FormFactor shape) {
    around.store.dispatch(actions::SetFormFactor{shape});
    around.store.dispatch(actions::SetScreenSize{{shape == FormFactor::WIDE ? 1024.0 : 375.0, 667}});
    rig.step();
  }
  void show(FormFactor shape) {
    around.show(vuxel::make<widgets::TopBar>({.showBuyTokka = true, .showSearch = true}));
    turn(shape);
  }
  void tap(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(0.1);
  }
  void search(const std::string& keyword) {
    tap("Buttons/Search");
    rig.type(keyword);
    rig.returnKey();
    rig.advance(0.1);
    thunks::SetNavigationLocked(around.store, false);
  }
  const PageInfo& page() { return getCurrentPage(around.store.state()); }
  std::vector<std::string> reports() {  // since last asked
    around.analytics.EventStream.releaseKVREventStream();
    std::vector<std::string> all;
    for (; told < rig.analytics().size(); ++told) {
      const auto& event = rig.analytics()[told];
      std::string line = event.context + " " + event.name;
      for (const auto& [name, value] : event.fields) line.append(" ").append(value);
      all.push_back(line);
    }
    return all;
  }

  Rig rig;
  Surroundings around;
  std::size_t told = 0;
};

TEST_F(TopBarTest, PagesBeginBelowTheBarAndTheSitesMessage) {
  const auto height = [&] { return around.store.state()[slices::TopBar].topBarHeight; };
  show(FormFactor::COMPACT);
  const double bar = height();
  around.store.dispatch(actions::ProcessSiteAlertInfoPayload{"Short", true});
  rig.step();
  const double line = height();
  EXPECT_GT(line, bar);
  around.store.dispatch(actions::ProcessSiteAlertInfoPayload{std::string(70, 'm'), true});
  rig.step();
  EXPECT_GT(height(), line);
  around.store.dispatch(actions::ProcessSiteAlertInfoPayload{std::string(2000, 'm'), true});
  rig.step();
  EXPECT_LT(height(), 667 / 3.0);
  around.store.dispatch(actions::ProcessSiteAlertInfoPayload{"Short", false});
  rig.step();
  EXPECT_EQ(height(), bar);
}

TEST_F(TopBarTest, ANewBarDoesNotMoveThePagesBeforeTheSitesMessageIsMeasured) {
  around.store.dispatch(actions::ProcessSiteAlertInfoPayload{"Short", true});
  show(FormFactor::COMPACT);
  std::vector<double> heights;
  const Connection listener = around.store.changed.connect(
      [&](const kelta::State& now, const kelta::State&) { heights.push_back(now[slices::TopBar].topBarHeight); });
  around.show(vuxel::Frame({Size = Length2(375, 400)}, {{"Next", vuxel::make<widgets::TopBar>({})}}));
  thunks::NavigateDown(around.store, {.name = AppPage::ViewProfile}, true);
  rig.advance(1);
  EXPECT_THAT(heights, testing::Each(around.store.state()[slices::TopBar].topBarHeight));
}

TEST_F(TopBarTest, ABarThatIsHiddenDoesNotSayWhereTheShownPageBegins) {
  const auto page = [](double width, bool isShown) {
    return vuxel::Frame({Size = Length2(width, 400), Visible = isShown}, {{"Bar", vuxel::make<widgets::TopBar>({})}});
  };
  around.store.dispatch(actions::ProcessSiteAlertInfoPayload{std::string(70, 'm'), true});
  around.show(vuxel::Frame({}, {{"Shown", page(900, true)}, {"Hidden", page(200, false)}}));
  rig.advance(1);
  const double message = rig.find("Shown/Bar/SiteMessage").get(SizeOnScreen).y;
  EXPECT_GT(message, 0);
  EXPECT_EQ(around.store.state()[slices::TopBar].topBarHeight, 44 + message);
}

TEST_F(TopBarTest, ASearchIsAPageBelowTheTabsFirstOneOrTakesThePlaceOfALaterOne) {
  show(FormFactor::COMPACT);
  search("");
  const std::string first = page().detail;
  EXPECT_EQ(page().name, AppPage::SearchPage);
  search("cats & dogs");
  EXPECT_NE(page().detail, first);
  EXPECT_EQ(currentRoute(around.store.state())->size(), 2u);
  const SearchParameters wanted{.searchKeyword = "cats & dogs", .isKeywordSuggestionEnabled = true};
  EXPECT_EQ(around.store.state()[slices::SearchesParameters].get(page().detail), wanted);
  EXPECT_THAT(reports(), ElementsAre("games search focus", "games search search ", "games search focus",
                                     "games search search cats & dogs"));
}

TEST_F(TopBarTest, TheCrossEmptiesTheBoxAndTypingGoesOn) {
  show(FormFactor::COMPACT);
  tap("Buttons/Search");
  rig.type("dgos");
  rig.advance(0.1);
  tap("Box/Clear");
  rig.type("dogs");
  rig.advance(0.1);
  EXPECT_EQ(rig.find("Box/Input").get(Text), "dogs");
  tap("Search/Cancel");
  EXPECT_THAT(reports(), testing::Contains("games search cancel"));
  rig.find("Buttons/Search");
}

TEST_F(TopBarTest, ATurnedTabletKeepsWhatIsTyped) {
  show(FormFactor::WIDE);
  tap("Box/Icon");  // the magnifier is part of the box
  rig.type("dogs");
  turn(FormFactor::COMPACT);
  rig.type(" and cats");
  rig.step();
  EXPECT_EQ(rig.find("Box/Input").get(Text), "dogs and cats");
  rig.find("Search/Cancel");
}

TEST_F(TopBarTest, AtADeskEscapeLeavesTheSearchAndNotThePageBelow) {
  rig.host().device.kind = engine::Platform::Windows;
  int pagesLeft = 0;
  const Connection back = rig.engine().input().back.connect([&pagesLeft] { ++pagesLeft; });
  show(FormFactor::COMPACT);
  tap("Buttons/Search");
  rig.back();
  rig.advance(0.1);
  EXPECT_EQ(pagesLeft, 0);
  EXPECT_THROW(rig.find("Search/Cancel"), std::exception);
}

TEST_F(TopBarTest, WhileSomethingIsTypedATapOnAButtonOnlyEndsThat) {
  show(FormFactor::WIDE);
  const AppPage before = page().name;
  tap("Box/Input");
  tap("Buttons/Tokka");
  EXPECT_EQ(page().name, before);
  tap("Buttons/Tokka");
  EXPECT_EQ(page().name, AppPage::PurchaseTokka);
}

TEST_F(TopBarTest, ItsButtonsLeadToTheAvatarAndTheCatalog) {
  rig.host().settings.set("UniAppEnableUniCatalogPage3", "true");
  around.show(vuxel::make<widgets::TopBar>({.showCatalogButton = true}));
  turn(FormFactor::COMPACT);
  tap("Buttons/Catalog");
  EXPECT_EQ(page().name, AppPage::Catalog);
  thunks::SetNavigationLocked(around.store, false);
  around.show(vuxel::make<widgets::TopBar>({.showAvatarButton = true}));
  rig.advance(0.5);
  tap("Buttons/Avatar");
  EXPECT_EQ(page().name, AppPage::AvatarEditor);
}

// Back on an earlier search, the box would name the later one.
TEST_F(TopBarTest, ABoxThatStaysKeepsNoWordOfASearchThatIsAPageOfItsOwn) {
  show(FormFactor::WIDE);
  tap("Box/Input");
  rig.type("dog");
  tap("Shade");
  EXPECT_EQ(rig.find("Box/Input").get(Text), "dog");
  tap("Box/Input");
  rig.type("s");
  rig.returnKey();
  rig.advance(0.1);
  EXPECT_EQ(page().name, AppPage::SearchPage);
  EXPECT_EQ(rig.find("Box/Input").get(Text), "");
}

TEST_F(TopBarTest, OverASheetASearchTakesItsPlaceAndNothingLeadsBack) {
  thunks::NavigateToRoute(around.store, makeRoute({{.name = AppPage::Home},
                                                   {.name = AppPage::GamesList, .detail = "Popular"},
                                                   {.name = AppPage::GameDetail, .detail = "3001"}}));
  thunks::SetNavigationLocked(around.store, false);
  show(FormFactor::COMPACT);
  EXPECT_FALSE(rig.find("Bar").findBelow("Back"));
  search("dogs");
  EXPECT_EQ(currentRoute(around.store.state())->size(), 3u);
  EXPECT_EQ(page().name, AppPage::SearchPage);
}

}  // namespace
