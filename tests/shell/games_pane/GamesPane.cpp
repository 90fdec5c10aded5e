#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/awards/actions.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"
#include "site/Site.h"

namespace shell {

namespace {

class GamesPaneTest : public testing::Test {
 protected:
  void open(bool isUnlocked = true) {
    around.session.begin("1001");
    if (isUnlocked) around.store.dispatch(actions::HoldAward{"AwardSampler"});
    (void)thunks::FetchSorts(around.session);
    around.store.dispatch(actions::OpenScreen{{.screen = Screen::Hub}});
    around.store.dispatch(actions::SelectTab{HubTab::Games});
    rig.advance(1);
    around.store.dispatch(actions::SelectTab{HubTab::Games});
    rig.advance(0.5);
  }
  void press(std::initializer_list<KeyCode> keys) {
    for (const KeyCode key : keys) {
      rig.pad(key);
      rig.advance(0.1);  // sooner than the rows have come to rest
    }
    rig.advance(0.5);
  }
  // The row and the place of what is selected: "Popular 2003".
  std::string selected() {
    std::string row, place;
    const ObjectRef box = rig.engine().selection().get();
    for (const Object* at = box.get(); at; at = at->parent()) {
      const std::string name = at->get(Name);
      if (place.empty() && isPublished(name)) place = " " + name;
      if (fromText<SortKind>(name)) row = name;
    }
    return row + place;
  }
  std::string game(SortKind kind, std::size_t index) {
    const Shared<PlaceSort> sort = around.store.state()[slices::Sorts].shownOf(kind);
    return std::string(toText(kind)) + " " + sort->entries.at(index).placeId;
  }
  const Route& screen() { return *around.store.state()[slices::Screens].front().route; }

  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  Surroundings around{vuxel::make<ScreenStack>({})};
};

using enum KeyCode;

TEST_F(GamesPaneTest, SaysThatTheSiteCannotBeReached) {
  rig.answer("GET", "*games/list*", 500, "");
  open();
  EXPECT_TRUE(rig.findText("We could not connect to Kivora. Please check your connection and try again."));
}

TEST_F(GamesPaneTest, EachRowKeepsItsPlace) {
  open();
  EXPECT_EQ(selected(), game(SortKind::MyRecent, 0));
  press({DPadRight, DPadRight, DPadRight, DPadDown});
  EXPECT_EQ(selected(), game(SortKind::MyFavorite, 0));
  press({DPadRight, DPadUp});
  EXPECT_EQ(selected(), game(SortKind::MyRecent, 3));
  press({DPadDown});
  EXPECT_EQ(selected(), game(SortKind::MyFavorite, 1));
}

TEST_F(GamesPaneTest, AGameIsLeftForTheSamePlace) {
  open();
  press({DPadDown, DPadDown, DPadRight});
  const std::string before = selected();
  EXPECT_EQ(before, game(SortKind::Popular, 1));
  press({ButtonA});
  EXPECT_EQ(screen().screen, Screen::GameDetail);
  EXPECT_EQ("Popular " + screen().placeId, before);
  around.store.dispatch(actions::CloseScreensAbove{Screen::Hub});
  rig.advance(0.6);
  EXPECT_EQ(selected(), before);
  press({ButtonB});
  EXPECT_EQ(selected(), "");  // on the tabs
  press({DPadDown});
  EXPECT_EQ(selected(), game(SortKind::MyRecent, 0));
}

TEST_F(GamesPaneTest, WhoHasPlayedLittleFindsMostRowsLocked) {
  open(false);
  press({DPadRight, ButtonA});
  EXPECT_EQ(selected(), "MyRecent");
  EXPECT_TRUE(rig.findText("Play 5 games to unlock more games."));
  EXPECT_EQ(screen().screen, Screen::Hub);
  press({DPadDown, DPadRight, DPadRight});  // nothing lies there
  EXPECT_EQ(selected(), "MyFavorite");
  press({DPadUp});
  around.store.dispatch(actions::HoldAward{"AwardSampler"});
  rig.advance(0.5);
  EXPECT_EQ(selected(), game(SortKind::MyRecent, 0));
}

TEST_F(GamesPaneTest, ARowWithoutGamesMakesRoomForTheNext) {
  open();
  press({DPadDown});
  const auto sort = around.store.state()[slices::Sorts].shownOf(SortKind::MyFavorite);
  for (const GameSortEntry& entry : sort->entries) {
    around.store.dispatch(actions::SetPlaceFavorite{entry.placeId, false});
    rig.advance(0.05);
    EXPECT_NE(selected(), "");
  }
  EXPECT_EQ(selected(), game(SortKind::Popular, 0));
  around.store.dispatch(actions::SetPlaceFavorite{"2001", true});
  rig.advance(0.5);
  EXPECT_EQ(selected(), game(SortKind::Popular, 0));
  press({DPadUp});
  EXPECT_EQ(selected(), "MyFavorite 2001");
}

TEST_F(GamesPaneTest, WalkingPastGamesAsksForNothing) {
  open();
  const auto asked = [&] {
    return std::ranges::count_if(
        rig.requests(), [](const auto& request) { return request.url.find("api-get-details") != std::string::npos; });
  };
  EXPECT_EQ(asked(), 1);
  press({DPadRight, DPadRight, DPadRight, DPadRight, DPadRight});
  EXPECT_EQ(asked(), 2);
}

TEST_F(GamesPaneTest, WhoHasPlayedAGameComesBackToIt) {
  open();
  press({DPadRight, DPadRight, DPadRight, DPadRight, DPadRight, DPadRight, DPadRight, DPadRight, DPadRight});
  const std::string played = selected();
  ASSERT_EQ(played, game(SortKind::MyRecent, 9));
  press({ButtonA});
  around.store.dispatch(actions::PlayedPlace{screen().placeId});
  rig.advance(1);
  press({ButtonB});
  EXPECT_EQ(selected(), played);
  EXPECT_EQ(selected(), game(SortKind::MyRecent, 0));
  press({ButtonA});
  EXPECT_EQ("MyRecent " + screen().placeId, played);
}

TEST_F(GamesPaneTest, WhatWasPlayedElsewhereComesFirst) {
  open();
  press({ButtonB});
  around.store.dispatch(actions::PlayedPlace{"2087"});
  press({DPadDown});
  EXPECT_EQ(selected(), "MyRecent 2087");
}

TEST_F(GamesPaneTest, ASearchGoesOnByScreenfuls) {
  open();
  around.store.dispatch(actions::OpenScreen{{.screen = Screen::GameSearch, .words = "the"}});
  rig.advance(1);
  const SortList searches = around.store.state()[slices::Sorts].searches;
  ASSERT_EQ(searches.size(), 1);
  const auto found = [&](std::size_t index) { return " " + searches.front()->entries.at(index).placeId; };
  EXPECT_EQ(selected(), found(0));
  press({ButtonR1});
  EXPECT_EQ(selected(), found(5));
  press({DPadLeft, DPadDown});
  EXPECT_EQ(selected(), "");  // on a button
  press({ButtonR1, DPadUp});
  EXPECT_EQ(selected(), found(4));
  press({ButtonL1});
  EXPECT_EQ(selected(), found(0));
  press({ButtonB});
  EXPECT_EQ(screen().screen, Screen::Hub);
  EXPECT_TRUE(around.store.state()[slices::Sorts].searches.empty());
}

}  // namespace

}  // namespace shell
