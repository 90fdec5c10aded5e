#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/game_details/ActionBar.h"
#include "app/game_details/outsideLinks.h"
#include "common/events/NotificationType.h"
#include "common/style/AppTheme.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

TEST(PlayButton, DoesWhatTheGameAllows) {
  using enum RetrievalStatus;
  using enum PlayButtonStates;
  const Shared<GameDetail> game = share(GameDetail());
  const auto refused = [](const char* reason) { return GamePlayability{.playabilityStatus = reason}; };
  const GameProductInfo forSale{.isForSale = true};
  const std::pair<app::PlayabilityFacts, PlayButtonStates> CASES[] = {
      {{NotStarted, Done, {}, game}, Loading},
      {{Done, Fetching}, Loading},
      {{Done, Fetching, refused("PurchaseRequired"), game, forSale}, PaidAccess},  // known from before
      {{Fetching, Done, GamePlayability{.isPlayable = true}, game}, Playable},
      {{Fetching, Done, refused("PurchaseRequired"), game, forSale}, Loading},
      {{Failed, Done, {}, game}, Playable},
      {{Done, Done, GamePlayability{.isPlayable = true}, game}, Playable},
      {{Done, Failed, GamePlayability{.isPlayable = true}}, UnplayableOther},
      {{Done, Done, refused("UniverseRootPlaceIsPrivate"), game}, Private},
      {{Done, Done, refused("PurchaseRequired"), game, forSale}, PaidAccess},
      {{Done, Done, refused("PurchaseRequired"), game, GameProductInfo()}, UnplayableOther},
      {{Done, Done, refused("SomethingNew"), game}, UnplayableOther}};
  for (const auto& [facts, state] : CASES) EXPECT_EQ(selectPlayButtonState(facts), state) << &facts - &CASES[0].first;
}

TEST(OutsideLinks, OnlyWebAddressesAreOpened) {
  for (const char* fine : {"https://a.example/b", "HTTP://a.example", "a.example/b?c=d:e", "//a.example"})
    EXPECT_TRUE(app::isWebAddress(fine)) << fine;
  for (const char* refused : {"", "javascript:alert(1)", "file:///etc/passwd", "kivora://navigation/home"})
    EXPECT_FALSE(app::isWebAddress(refused)) << refused;
}

class GameDetailsTest : public testing::Test {
 protected:
  GameDetailsTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
  }
  void open(const std::string& universeId) {
    rig.host().native.event.fire("DeepLink", "",
                                 R"({"url":"kivora://navigation/game_details?gameId=)" + universeId + "\"}");
    rig.advance(1);
  }
  void tap(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }
  std::vector<std::string> told(NotificationType type) const {
    std::vector<std::string> payloads;
    for (const auto& said : rig.broadcasts()) {
      if (said.type == numberOf(type)) payloads.push_back(said.payload);
    }
    return payloads;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(GameDetailsTest, TheHostStartsTheGame) {
  open("3001");
  tap("ActionBar/Bar/Play");
  const std::vector<std::string> started = told(NotificationType::LAUNCH_GAME);
  ASSERT_EQ(started.size(), 1u);
  const Json payload = Json::parse(started[0]);
  EXPECT_EQ(payload["placeId"].id(), site.world.games.at("3001").placeId);
  EXPECT_EQ(payload["referralPage"].text(), "UniGameCard");
}

TEST_F(GameDetailsTest, AGameCanBePlayedWhileItsPriceOrPlayabilityIsNotTold) {
  for (const char* const silent : {"*games-product-info*", "*playability-status*universeIds=3002*"})
    rig.hold("GET", silent, httpReply(503, "{}"));
  open("3001");
  tap("ActionBar/Bar/Play");
  EXPECT_EQ(told(NotificationType::LAUNCH_GAME).size(), 1u);
  rig.back();
  rig.advance(1);
  open("3002");
  rig.advance(8);
  tap("ActionBar/Bar/Play");
  EXPECT_EQ(told(NotificationType::LAUNCH_GAME).size(), 2u);
}

constexpr const char* PAID = "3116";  // a game that costs

TEST_F(GameDetailsTest, AGameThatCostsIsPlayableOncePaidFor) {
  open(PAID);
  tap("ActionBar/Bar/Play");
  EXPECT_TRUE(told(NotificationType::LAUNCH_GAME).empty());
  rig.answer("GET", "*playability-status*", 200,  // the site takes a moment
             R"({"data":[{"universeId":3116,"isPlayable":false,"playabilityStatus":"PurchaseRequired"}]})");
  tap("Buttons/Confirm");
  tap("ActionBar/Bar/Play");
  EXPECT_EQ(told(NotificationType::LAUNCH_GAME).size(), 1u);
}

TEST_F(GameDetailsTest, AGameThatWasPaidForElsewhereIsPlayableToo) {
  open(PAID);
  site.world.user().products.insert(site.world.games.at(PAID).productId());
  tap("ActionBar/Bar/Play");
  tap("Buttons/Confirm");
  rig.advance(1);
  tap("ActionBar/Bar/Play");
  EXPECT_EQ(told(NotificationType::LAUNCH_GAME).size(), 1u);
}

TEST_F(GameDetailsTest, WhoIsRefusedIsThenToldTheNewPrice) {
  open(PAID);
  tap("ActionBar/Bar/Play");
  site.world.games.at(PAID).price += 5;
  tap("Buttons/Confirm");
  rig.advance(1);
  tap("ActionBar/Bar/Play");
  tap("Buttons/Confirm");
  EXPECT_TRUE(rig.findText("Purchase Complete"));
}

TEST_F(GameDetailsTest, WhoHasPaidIsToldSoThoughTheAnswerGotLost) {
  open(PAID);
  tap("ActionBar/Bar/Play");
  rig.answer("POST", "https://economy.*", {httpReply(HttpProblem::TimedOut)}, 1);
  tap("Buttons/Confirm");
  site.world.user().products.insert(site.world.games.at(PAID).productId());  // some seconds later
  rig.advance(6);
  EXPECT_TRUE(rig.findText("Purchase Complete"));
  EXPECT_THROW(rig.find("Buttons/Confirm"), std::exception);
  tap("ActionBar/Bar/Play");
  EXPECT_EQ(told(NotificationType::LAUNCH_GAME).size(), 1u);
}

TEST_F(GameDetailsTest, AQuestionThatWasOpenedAgainGoesWithThePurchase) {
  open(PAID);
  tap("ActionBar/Bar/Play");
  site.delay = 4;
  tap("Buttons/Confirm");
  tap("Buttons/Cancel");
  tap("ActionBar/Bar/Play");
  EXPECT_NO_THROW(rig.find("Buttons/Confirm"));
  rig.advance(4);
  EXPECT_TRUE(rig.findText("Purchase Complete"));
  EXPECT_THROW(rig.find("Buttons/Confirm"), std::exception);
}

TEST_F(GameDetailsTest, ASecondTapTakesAVoteBack) {
  open(*site.world.user().played.begin());
  rig.set("screen.viewport", Json::List{400, 1600});  // the votes are in sight
  rig.advance(0.5);
  const auto votes = [&] {
    std::vector<std::string> sent;
    for (const auto& request : rig.requests()) {
      if (request.method == "PATCH") sent.push_back(request.body);
    }
    return sent;
  };
  tap("Ratings/Down");
  tap("Ratings/Down");
  EXPECT_EQ(votes(), (std::vector<std::string>{R"({"vote":false})", R"({"vote":"null"})"}));
}

TEST_F(GameDetailsTest, WhatDidNotComeIsFetchedByTheRetryAlsoOnATurnedPhone) {
  rig.set("screen.viewport", Json::List{568, 320});
  rig.answer("GET", "https://games.*games?universeIds*", {httpReply(400, "{}")}, 1);
  open("3001");
  const Object& page = rig.find("GameDetail:3001");
  EXPECT_FALSE(page.findBelow("Description"));
  tap("Retry");
  EXPECT_TRUE(page.findBelow("Description"));
}

TEST_F(GameDetailsTest, TheEdgesBelowItsFirstPictureAreSeenOnceThatIsThere) {
  open("3005");
  const Object& edge = rig.find("Pile/Column/2/Edge");
  EXPECT_EQ(edge.get(BackgroundTransparency), DeprecatedDarkTheme().GameMediaAccordion.Loaded.Color.transparency);
}

TEST_F(GameDetailsTest, AGameWithoutPicturesShowsItsPlace) {
  open("3120");
  EXPECT_TRUE(rig.find("GameDetail:3120").findBelow("Pile"));
}

TEST_F(GameDetailsTest, ItsBackgroundFollowsSlowly) {
  open("3005");
  const Object &background = rig.find("Background/Image"), &sections = rig.find("Loaded/Sections");
  const auto places = [&] { return Vector2(background.get(PositionOnScreen).y, sections.get(PositionOnScreen).y); };
  const Vector2 before = places();
  rig.drag({200, 400}, {0, -200}, 0.5);
  rig.advance(1);
  const Vector2 moved = places() - before;
  EXPECT_LT(moved.y, -100);
  EXPECT_NEAR(moved.x, moved.y / 10, 0.5);
}

TEST_F(GameDetailsTest, OnAWideScreenItScrollsFromBesideItToo) {
  rig.set("screen.viewport", Json::List{1280, 800});
  open("3005");
  const Object& sections = rig.find("Loaded/Sections");
  const double before = sections.get(PositionOnScreen).y;
  rig.wheel({100, 400}, {0, -2});
  rig.advance(1);
  const double turned = sections.get(PositionOnScreen).y;
  EXPECT_LT(turned, before - 50);
  rig.drag({1200, 400}, {0, -100}, 0.5);
  rig.advance(1);
  EXPECT_LT(sections.get(PositionOnScreen).y, turned - 50);
}

TEST_F(GameDetailsTest, ItsMenuGoesWhereverOneTapsBesideIt) {
  rig.set("screen.viewport", Json::List{1024, 768});
  open("3001");
  tap("ActionBar/Bar/More/Button");
  const double height = rig.findText("Invite Friends")->get(PositionOnScreen).y;
  rig.tap({900, height});
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Invite Friends"));
}

TEST_F(GameDetailsTest, ItsMenuGoesWhenTheDeviceIsTurned) {
  open("3001");
  tap("ActionBar/Bar/More/Button");
  EXPECT_TRUE(rig.findText("Invite Friends"));
  rig.set("screen.viewport", Json::List{667, 375});
  rig.advance(0.5);
  EXPECT_FALSE(rig.findText("Invite Friends"));
}

TEST_F(GameDetailsTest, OfAGameThatDoesNotExistThePageSaysSo) {
  open("999999");
  EXPECT_TRUE(rig.findText("This game can't be found."));
}

TEST_F(GameDetailsTest, AllItsSocialLinksFitOnASmallPhone) {
  rig.set("screen.viewport", Json::List{320, 568});
  site.world.games.at("3001").socialLinks = {{"news"}, {"page"}, {"chat"}, {"group"}, {"video"}, {"stream"}};
  open("3001");
  const Object& last = rig.find("Social/Twitch");
  EXPECT_LE(last.get(PositionOnScreen).x + last.get(SizeOnScreen).x, 300);
}

// A game's page as a sheet.
class GameSheet : public GameDetailsTest {
 protected:
  GameSheet() {
    rig.host().settings.set("UniAppPercentRolloutGameDetailsPeekViewV1p5", "100");
    rig.set("screen.viewport", Json::List{375, 667});
    rig.advance(0.5);
  }
};

TEST_F(GameSheet, LeavesThePageBelowInReachUntilItIsDrawnUp) {
  open("3001");
  EXPECT_TRUE(rig.findText("Popular"));  // of the page below, though a link has opened both
  const double brief = rig.find("Sheet/PeekView/Sheet").get(PositionOnScreen).y;
  EXPECT_GT(brief, 100);
  rig.drag({180, 400}, {0, -250}, 0.2);
  rig.advance(1);
  EXPECT_LT(rig.find("Sheet/PeekView/Sheet").get(PositionOnScreen).y, brief - 50);
  tap("TopBar/Back");
  EXPECT_TRUE(rig.findText("Popular"));
  EXPECT_THROW(rig.find("PeekView"), std::exception);
}

TEST_F(GameSheet, WhatDidNotComeIsFetchedByTheRetryAboveItsBar) {
  rig.answer("GET", "https://games.*games?universeIds*", {httpReply(400, "{}")}, 1);
  open("3001");
  tap("Retry");
  EXPECT_TRUE(rig.findText(site.world.games.at("3001").description));
}

TEST_F(GameSheet, AVideoOpensThoughThePhoneWasTurnedAmidTheQuestion) {
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone", .under13 = true});
  rig.answer("GET", "*/media", 200, R"({"data":[{"assetTypeId":33,"videoHash":"abc","videoTitle":"Waves"}]})");
  open("3001");
  rig.tap(*rig.find("GameDetail:3001").findBelow("Open"));
  rig.advance(1);
  rig.set("screen.viewport", Json::List{667, 375});
  rig.advance(1);
  tap("Buttons/Confirm");
  EXPECT_EQ(told(NotificationType::OPEN_YOUTUBE_VIDEO).size(), 1u);
}

TEST_F(GameSheet, OnATabletItIsNoWiderThanAPage) {
  rig.set("screen.viewport", Json::List{768, 1024});
  open("3001");
  const Object& sheet = rig.find("Sheet/PeekView/Sheet");
  EXPECT_EQ(sheet.get(SizeOnScreen).x, 640);
  EXPECT_EQ(sheet.get(PositionOnScreen).x, 64);
}

TEST_F(GameSheet, DrawnDownItIsGone) {
  open("3001");
  rig.drag({180, 300}, {0, 300}, 0.2);
  rig.advance(1.5);
  EXPECT_THROW(rig.find("PeekView"), std::exception);
  EXPECT_TRUE(rig.findText("Popular"));
}

}  // namespace
