#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "common/events/NotificationType.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using testing::HasSubstr;

class SearchTest : public testing::Test {
 protected:
  SearchTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    program = app::start(rig.engine());
    rig.advance(1);
  }
  void search(const std::string& keyword) {
    rig.tap(rig.find("Buttons/Search"));
    rig.advance(0.3);
    rig.type(keyword);
    rig.returnKey();
    rig.advance(1.5);
  }
  void tap(const std::string& text) {
    rig.tap(*rig.findText(text));
    rig.advance(1.5);
  }
  std::string lastSearch() const {
    std::string last;
    for (const auto& request : rig.requests()) {
      if (request.url.find("games/list?keyword=") != std::string::npos) last = request.url;
    }
    return last;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(SearchTest, ATypoIsCorrectedUnlessThePersonInsists) {
  search("lihgthouse");
  EXPECT_TRUE(rig.findText("lighthouse"));
  EXPECT_TRUE(rig.findText("Search instead for"));
  EXPECT_FALSE(rig.findText("Search instead for players named"));
  tap("lihgthouse");
  EXPECT_THAT(lastSearch(), HasSubstr("keyword=lihgthouse&isKeywordSuggestionEnabled=false"));
  EXPECT_TRUE(rig.findText("No results found."));
  rig.back();  // to the first search, which begins anew
  rig.advance(1.5);
  EXPECT_TRUE(rig.findText("Search instead for"));
}

TEST_F(SearchTest, ASimilarWordIsOffered) {
  search("comet");
  EXPECT_TRUE(rig.findText("Did you mean"));
  tap("comets");
  EXPECT_THAT(lastSearch(), HasSubstr("keyword=comets&"));
}

TEST_F(SearchTest, PlayersOfThatNameAreSoughtOnTheSite) {
  search("sea & sun");
  tap("sea & sun");
  ASSERT_FALSE(rig.broadcasts().empty());
  EXPECT_THAT(rig.broadcasts().back().payload, HasSubstr("search/users?keyword=sea%20%26%20sun"));
}

TEST_F(SearchTest, TheTabBarIsBackAfterAGameFromTheResults) {
  search("lighthouse");
  rig.tap(*rig.findText("Lighthouse Keepers"));
  rig.advance(1);
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Showing results for"));
  rig.tap(rig.find("Tabs/Games"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Top Rated"));
}

TEST_F(SearchTest, WhatFailsCanBeTriedAgain) {
  rig.answer("GET", "*games/list?keyword=*", {httpReply(400, "{}")}, 1);
  search("rally");
  EXPECT_FALSE(rig.findText("Showing results for"));
  rig.tap(rig.find("Results/Retry"));
  rig.advance(3);
  EXPECT_TRUE(rig.findText("Showing results for"));
}

TEST_F(SearchTest, ANewSearchTakesThePlaceOfTheLast) {
  search("rally");
  search("pizza");
  EXPECT_TRUE(rig.findText("Fraction Pizza"));
  rig.tap(rig.find("TopBar/Bar/Back"));  // on Android this leads up
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Continue Playing"));
}

}  // namespace
