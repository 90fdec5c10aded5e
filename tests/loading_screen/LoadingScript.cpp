#include "loading_screen/LoadingScript.h"

#include <gtest/gtest.h>

#include <memory>

#include "engine/Rig.h"

namespace {

using loading_screen::LoadingScript;

constexpr double REMOVAL_TIME = 5;

class Loading : public testing::Test {
 protected:
  void start(Vector2 viewport = {1920, 1080}) {
    rig.set("screen.viewport", Json::List{viewport.x, viewport.y});
    rig.answer("GET", "*Asset.ashx*", 404, "");
    rig.step(0);
    before = rig.engine().living();
    script = std::make_unique<LoadingScript>();
  }
  void answerNames(const std::string& name, const std::string& creator) {
    rig.answer("GET", "*places/2001/product-info", 200, productInfo(name, creator));
  }
  static std::string productInfo(const std::string& name, const std::string& creator) {
    return Json::record({{"name", name}, {"creator", Json::record({{"name", creator}})}}).dump();
  }

  Object& at(std::string_view path) { return rig.find(path); }
  double textSize(std::string_view path) { return at(path).get(TextExtent).y; }
  Rect rectOf(std::string_view path) {
    const Vector2 corner = at(path).get(PositionOnScreen);
    return {corner, corner + at(path).get(SizeOnScreen)};
  }
  bool isShown() { return !rig.engine().root().children().empty(); }

  Rig rig;
  engine::Game& game = rig.host().game;
  Engine::Living before;
  std::unique_ptr<LoadingScript> script;
};

TEST_F(Loading, FitsTheHeightOfTheScreen) {
  struct Case {
    double height;
    int main, lead;
    double thumbnail;
    bool hasCounters;
  };
  game.placeId.set("2001");
  answerNames("Sky", "Ann");
  start();
  rig.settle();
  for (const Case& expected :
       {Case{1080, 48, 36, 230, true}, Case{800, 48, 36, 230, true}, Case{799, 36, 24, 230, true},
        Case{667, 36, 24, 230, true}, Case{666, 24, 18, 230, true}, Case{501, 18, 14, 230 * 501 / 630.0, true},
        Case{500, 18, 14, 230 * 500 / 630.0, false}, Case{399, 14, 12, 230 * 399 / 630.0, false},
        Case{266, 12, 12, 230 * 266 / 630.0, false}, Case{130, 12, 12, 50, false}}) {
    SCOPED_TRACE(expected.height);
    rig.set("screen.viewport", Json::List{1000, expected.height});
    rig.step();
    EXPECT_EQ(textSize("OnYourWay"), expected.lead);
    EXPECT_EQ(textSize("GameName"), expected.main);
    EXPECT_EQ(textSize("CreatorName"), expected.main);
    EXPECT_EQ(textSize("CreatorNamePrefix"), expected.main);
    const Rect thumbnail = rectOf("ThumbnailContainer");
    EXPECT_NEAR(thumbnail.size().y, expected.thumbnail, 1e-6);
    EXPECT_NEAR(thumbnail.size().x, expected.thumbnail * 420 / 230, 1e-6);
    EXPECT_NEAR((thumbnail.min.y + thumbnail.max.y) / 2, expected.height / 2 - 20, 1e-6);
    EXPECT_EQ(at("LoadingInfoContainer").get(Visible), expected.hasCounters);
    EXPECT_NEAR(rectOf("BottomBar").min.y, expected.height - 150 * expected.main / 48.0, 1e-6);
  }
}

TEST_F(Loading, NamesEndAtTheBar) {
  game.placeId.set("2001");
  answerNames("Sky Gardens", "Ann");
  start();
  rig.settle();
  const double barEnd = rectOf("BottomBarActual").max.x;
  EXPECT_EQ(barEnd, 1920 - 130);
  for (const char* const line : {"OnYourWay", "GameName", "CreatorName"}) EXPECT_EQ(rectOf(line).max.x, barEnd - 5);
  EXPECT_EQ(rectOf("GameName").min.y - rectOf("OnYourWay").min.y, 30);
  EXPECT_EQ(rectOf("CreatorName").min.y - rectOf("OnYourWay").min.y, 70);
  const double prefixEnd = rectOf("CreatorNamePrefix").max.x - at("CreatorNamePrefix").get(PaddingRight).offset;
  EXPECT_NEAR(prefixEnd, barEnd - 5 - at("CreatorName").get(TextExtent).x - 5, 1e-6);
}

TEST_F(Loading, TallLettersKeepOffTheLinesAroundThem) {
  game.placeId.set("2001");
  answerNames("空中庭園の大冒険", "김민수 게임즈");
  start();
  rig.settle();
  EXPECT_GE(rectOf("GameName").min.y, rectOf("OnYourWay").max.y);
  EXPECT_GE(rectOf("CreatorName").min.y, rectOf("GameName").max.y - 1);
  EXPECT_LE(textSize("GameName"), rectOf("GameName").size().y);
}

TEST_F(Loading, NothingIsCutOffOnAPhone) {
  game.placeId.set("2001");
  answerNames("The Extraordinary Adventure of the Lighthouse Keepers", "The Society of Very Patient Game Makers");
  game.error.set("The game could not be reached. Check your connection; we try again every few seconds.");
  start({375, 667});
  rig.settle();
  for (const char* const name : {"ThumbnailContainer", "GameName", "CreatorName", "CreatorNamePrefix", "ErrorText"}) {
    const Rect rect = rectOf(name);
    EXPECT_TRUE(rect.min.x >= 0 && rect.max.x <= 375) << name;
  }
  for (const char* const name :
       {"OnYourWay", "GameName", "CreatorName", "CreatorNamePrefix", "ErrorText", "ConnectorsLabel"}) {
    EXPECT_TRUE(at(name).get(TextFitsBox)) << name;
  }
}

TEST_F(Loading, CountsEveryFrame) {
  start();
  EXPECT_EQ(at("VoxelsValue").get(Text), "0");
  game.instances.set(1234567);
  game.bricks.set(20);
  game.connectors.set(3);
  rig.step();
  EXPECT_EQ(at("InstancesValue").get(Text), "1234567");
  EXPECT_EQ(at("BricksValue").get(Text), "20");
  EXPECT_EQ(at("ConnectorsValue").get(Text), "3");
  EXPECT_EQ(at("VoxelsValue").get(Text), "0");
  game.voxels.set(3);
  rig.step();
  EXPECT_EQ(at("VoxelsValue").get(Text), "3 million");
}

TEST_F(Loading, TheCloseButtonLeavesTheGame) {
  std::vector<std::string> commands;
  const Connection listener =
      rig.engine().input().command.connect([&](const std::string& name) { commands.push_back(name); });
  start();
  rig.step();
  rig.tap(at("CloseButton"));
  rig.step();
  EXPECT_EQ(commands, std::vector<std::string>{"Exit"});
}

TEST_F(Loading, ShowsTheErrorWhileThereIsOne) {
  game.error.set("No connection");
  start();
  EXPECT_TRUE(at("ErrorFrame").get(Visible));
  EXPECT_EQ(at("ErrorText").get(Text), "No connection");
  game.error.set("");
  EXPECT_FALSE(at("ErrorFrame").get(Visible));
  game.error.set("Server full");
  EXPECT_TRUE(at("ErrorFrame").get(Visible));
  EXPECT_EQ(at("ErrorText").get(Text), "Server full");
}

TEST_F(Loading, FillsInWhatArrivesLate) {
  start();
  rig.advance(1);
  EXPECT_TRUE(rig.requests().empty());
  EXPECT_EQ(at("Thumbnail").get(Image), "");

  const auto release = rig.hold("GET", "*places/2001/product-info", httpReply(200, productInfo("Sky Gardens", "Ann")));
  game.placeId.set("2001");
  rig.advance(1);
  EXPECT_EQ(at("Thumbnail").get(Image),
            "https://www.kivora.example/Thumbs/Asset.ashx?format=png&width=420&height=230&assetId=2001");
  EXPECT_EQ(at("GameName").get(Text), "");
  EXPECT_FALSE(at("CreatorNamePrefix").get(Visible));

  release();
  rig.settle();
  EXPECT_EQ(at("GameName").get(Text), "Sky Gardens");
  EXPECT_EQ(at("CreatorName").get(Text), "Ann");
  EXPECT_TRUE(at("CreatorNamePrefix").get(Visible));
}

TEST_F(Loading, AFailedRequestLeavesTheNamesEmpty) {
  game.placeId.set("2001");
  rig.answer("GET", "*places/2001/product-info", 500, "");
  start();
  rig.advance(2);
  EXPECT_EQ(at("GameName").get(Text), "");
  EXPECT_FALSE(at("CreatorNamePrefix").get(Visible));
  EXPECT_TRUE(rig.scriptErrors().empty());
}

TEST_F(Loading, TheThumbnailsAddressIsASetting) {
  rig.host().settings.set("GameThumbnailUrl", "https://pictures.example/games/");
  game.placeId.set("2001");
  answerNames("Sky Gardens", "Ann");
  rig.answer("GET", "https://pictures.example/*", 404, "");
  start();
  EXPECT_EQ(at("Thumbnail").get(Image), "https://pictures.example/games/2001");
}

// In the middle of the animation, while names and picture are on their way.
TEST_F(Loading, NothingIsLeftWhenTheGameAsksForTheRemoval) {
  const auto release = rig.hold("GET", "*places/2001/product-info", httpReply(200, productInfo("Sky", "Ann")));
  start();
  rig.advance(1);
  game.placeId.set("2001");
  rig.advance(0.7);
  ASSERT_TRUE(isShown());
  game.removeLoadingScreen.fire();
  EXPECT_FALSE(isShown());
  release();
  rig.advance(REMOVAL_TIME);
  EXPECT_EQ(rig.engine().living(), before);
}

TEST_F(Loading, GoesSomeSecondsAfterTheGameHasLoaded) {
  start();
  rig.advance(1);
  game.loaded.set(true);
  rig.advance(REMOVAL_TIME - 0.1);
  EXPECT_TRUE(isShown());
  rig.advance(0.2);
  EXPECT_FALSE(isShown());
  EXPECT_EQ(rig.engine().living(), before);
}

TEST_F(Loading, GoesAtOnceWhenTheGameHasTakenOver) {
  start();
  rig.advance(1);
  game.loadingScreenRemoved.set(true);
  EXPECT_TRUE(isShown());
  game.loaded.set(true);
  EXPECT_FALSE(isShown());
  rig.step();
  EXPECT_EQ(rig.engine().living(), before);
}

TEST_F(Loading, IsNeverSeenWhenTheGameHasTakenOverBefore) {
  game.loadingScreenRemoved.set(true);
  start();
  EXPECT_FALSE(isShown());
  rig.step();
  EXPECT_EQ(rig.engine().living(), before);
}

TEST_F(Loading, StandsStillWhenTheGameIsLoadedAlready) {
  game.loaded.set(true);
  start();
  rig.advance(REMOVAL_TIME - 0.1);
  game.bricks.set(7);
  rig.step();
  EXPECT_EQ(at("BricksValue").get(Text), "7");
  EXPECT_EQ(at("BottomBar").find("Block"), nullptr);
  rig.advance(0.1);
  EXPECT_FALSE(isShown());
}

// What a person sees of the blocks: from the left one by one, into one that grows, and out on the right.
TEST_F(Loading, BlocksRunThroughTheMiddle) {
  constexpr double T = 0.64;  // from the edge to the middle of this screen
  constexpr double FRAME = T / 64;
  start();
  const auto blocks = [this] {  // left edge and size of those on the screen
    std::vector<std::pair<double, double>> shown;
    for (const Object* const block : at("BottomBar").children()) {
      const Vector2 place = block->get(PositionOnScreen);
      if (block->get(Name) == "Block" && place.x > -10 && place.x < 1920)
        shown.emplace_back(place.x, block->get(SizeOnScreen).x);
    }
    return shown;
  };
  const auto reach = [&](double times) { rig.advance(times * T - rig.engine().now(), FRAME); };
  using Blocks = std::vector<std::pair<double, double>>;

  EXPECT_EQ(blocks(), Blocks());
  reach(0.5);
  EXPECT_EQ(blocks().size(), 1);
  EXPECT_NEAR(blocks()[0].first, -10 + 965 * std::sqrt(0.5), 0.01);
  EXPECT_EQ(at("Block").get(PositionOnScreen).y, 1080 - 150 - 35);
  reach(1.25);
  EXPECT_EQ(blocks().size(), 1);
  reach(2.5);
  EXPECT_EQ(blocks().size(), 3);
  reach(5);
  ASSERT_EQ(blocks().size(), 6);  // five of them behind the large one
  EXPECT_EQ(blocks().front(), std::pair(940.0, 40.0));
  EXPECT_NEAR(at("Block").get(PositionOnScreen).y, 1080 - 150 - 35 - 40 / 3.0, 1e-6);
  for (std::size_t i = 1; i < 6; ++i) EXPECT_EQ(blocks()[i], std::pair(955.0, 10.0));

  reach(8);
  EXPECT_LT(blocks().size(), 6);
  reach(9.05);
  EXPECT_EQ(blocks(), Blocks());
  reach(10);
  EXPECT_EQ(blocks().size(), 1);
}

}  // namespace
