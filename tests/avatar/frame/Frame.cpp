#include <gtest/gtest.h>

#include "avatar/catalog/CatalogPage.h"
#include "avatar/editor/contentOf.h"
#include "avatar/frame/NavigationFrame.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

class AvatarFrameTest : public testing::Test {
 protected:
  explicit AvatarFrameTest(std::map<std::string, std::string> settings = {})
      : rig({.settings = std::move(settings), .site = site.responder()}) {
    around.session.begin(site.world.userId);
    around.store.dispatch(actions::SetLocalUserId{site.world.userId});
    turn({375, 667});
    around.show(vuxel::make<CatalogPage>({}));
    rig.advance(1);
  }
  void turn(Vector2 screen) {
    rig.host().screen.viewport.set(screen);
    around.store.dispatch(actions::SetScreenSize{screen});
    rig.step();
  }
  void tap(const char* path) {
    rig.tap(rig.find(path));
    rig.advance(2);
  }
  Vector2 sizeOf(const char* path) { return rig.find(path).get(SizeOnScreen); }
  Vector2 placeOf(const char* path) { return rig.find(path).get(PositionOnScreen); }

  site::Site site;
  Rig rig;
  Surroundings around;
};

struct AvatarFrameWithOneButton : AvatarFrameTest {
  AvatarFrameWithOneButton() : AvatarFrameTest({{"AvatarEditorTweenMinimizeButton", "true"}}) {}
};

TEST_F(AvatarFrameTest, TheListTakesTheFiguresRoomAndGivesItBack) {
  const double scene = 0.4 * (667 - 48);
  EXPECT_NEAR(placeOf("Panel").y, 44 + scene, 1);
  EXPECT_TRUE(rig.engine().root().findBelow("Balance"));
  rig.picture("avatar-frame.png");
  rig.tap(rig.find("Minimize"));
  rig.advance(0.1);
  EXPECT_GT(placeOf("Panel").y, 50);  // on its way
  rig.advance(2);
  EXPECT_NEAR(placeOf("Panel").y, 44, 1);
  EXPECT_FALSE(rig.find("Area").get(Visible));
  rig.picture("avatar-frame-list.png");
  tap("Place/Button");
  EXPECT_NEAR(placeOf("Panel").y, 44 + scene, 1);

  around.store.dispatch(actions::ToggleFullView{PageTable::Catalog});
  rig.advance(2);
  EXPECT_NEAR(placeOf("Panel").y, 667, 1);
  EXPECT_FALSE(rig.engine().root().findBelow("Balance"));
  tap("Minimize");
  EXPECT_NEAR(placeOf("Panel").y, 44 + scene, 1);
}

TEST_F(AvatarFrameTest, OnATurnedScreenTheyStandBesideEachOtherAtOnce) {
  tap("Minimize");
  turn({667, 375});
  EXPECT_NEAR(placeOf("Area").x, 0.6 * 667, 1);
  EXPECT_NEAR(sizeOf("Panel").x, 0.6 * 667, 1);
  EXPECT_TRUE(rig.find("Area").get(Visible));
  EXPECT_FALSE(rig.engine().root().findBelow("Minimize"));
  rig.advance(1);
  rig.picture("avatar-frame-turned.png");
  around.store.dispatch(actions::ToggleFullView{PageTable::Catalog});
  rig.advance(2);
  EXPECT_NEAR(placeOf("Panel").x, -0.6 * 667, 1);
  EXPECT_TRUE(rig.engine().root().findBelow("Minimize"));
}

TEST_F(AvatarFrameWithOneButton, ItLeadsThereAndBack) {
  const double before = placeOf("FullView/Place").y;
  tap("FullView/Place");
  EXPECT_NEAR(placeOf("Panel").y, 44, 1);
  EXPECT_LT(placeOf("FullView/Place").y, before);
  rig.picture("avatar-frame-one-button.png");
  tap("Place/Button");
  EXPECT_NEAR(placeOf("FullView/Place").y, before, 1);
}

TEST_F(AvatarFrameWithOneButton, OverASearchItStandsBelowOneBarWhateverLiesBelow) {
  const auto& categories = categoriesOf(PageTable::Catalog);
  const auto found = std::ranges::find_if(categories, [](const Category& one) { return !one.tabs.empty(); });
  const int withTabs = static_cast<int>(found - categories.begin()) + 1;
  around.store.dispatch(actions::OpenCategory{PageTable::Catalog, withTabs, 0});
  around.store.dispatch(actions::ToggleListOnly{PageTable::Catalog});
  rig.advance(3);
  const double overCatalog = placeOf("FullView/Place").y;
  around.show(vuxel::make<CatalogSearch>({.searchUuid = "1"}));
  rig.advance(3);
  EXPECT_NEAR(placeOf("FullView/Place").y, overCatalog - 40, 1);
}

TEST_F(AvatarFrameTest, TabsOpenBelowTheirCategoryAndTheMarkFollows) {
  const auto& categories = categoriesOf(PageTable::Catalog);
  int with = 1, without = 1;
  for (int i = 1; i <= static_cast<int>(categories.size()); ++i)
    (categories[static_cast<std::size_t>(i) - 1].tabs.empty() ? without : with) = i;
  const auto open = [&](int category, int tab) {
    around.store.dispatch(actions::OpenCategory{PageTable::Catalog, category, tab});
    rig.advance(2);
  };
  open(without, 0);
  const double low = sizeOf("Content").y;
  open(with, 0);
  EXPECT_NEAR(sizeOf("Content").y, low - 40, 1);
  EXPECT_FALSE(rig.find("Tabs").findBelow("Mark"));
  open(with, 2);
  const Object& tab = *rig.find("Tabs").findBelow("2");
  const Object& mark = *rig.find("Tabs").findBelow("Mark");
  EXPECT_NEAR(mark.get(PositionOnScreen).x, tab.get(PositionOnScreen).x + 7.5, 1);
  EXPECT_NEAR(mark.get(SizeOnScreen).x, tab.get(SizeOnScreen).x - 15, 1);
  rig.picture("avatar-bars.png");
  rig.host().native.theme.set("light");
  rig.advance(1);
  rig.picture("avatar-bars-light.png");
}

TEST_F(AvatarFrameTest, ASwipeLeadsToTheNextTabWhereThatIsWished) {
  struct Case {
    PagePlace from;
    Direction way;
    int fingers;
    PagePlace to;
  };
  const int last = static_cast<int>(categoriesOf(PageTable::Redesigned).size());
  const Case CASES[] = {
      {{2, 1}, Direction::Left, 1, {2, 2}},  {{2, 2}, Direction::Right, 1, {2, 1}},
      {{2, 1}, Direction::Right, 1, {1, 0}}, {{3, 11}, Direction::Left, 1, {4, 0}},
      {{2, 0}, Direction::Left, 1, {3, 0}},  {{last, 0}, Direction::Left, 1, {last, 0}},
      {{1, 0}, Direction::Right, 1, {1, 0}}, {{2, 1}, Direction::Up, 1, {2, 1}},
      {{2, 1}, Direction::Left, 2, {2, 1}},
  };
  for (const bool isOn : {true, false}) {
    for (const auto& [from, way, fingers, to] : CASES) {
      PagePlace place = from;
      around.show(vuxel::make<NavigationFrame>({.table = PageTable::Redesigned,
                                                .place = from,
                                                .swipeNavigationEnabled = isOn,
                                                .onSelected = [&](PagePlace chosen) { place = chosen; }}));
      rig.advance(1);
      rig.swipe({200, 400}, way, fingers);
      EXPECT_EQ(place, isOn ? to : from) << from.text();
    }
  }
}

TEST_F(AvatarFrameTest, WhoMovesAKnobOrTheEmotesPlacesStaysOnTheTab) {
  (void)thunks::GetAvatarData(around.session);
  for (const auto& [place, box] : {std::pair(PagePlace{2, 10}, "Knob"), {PagePlace{5, 1}, "Slots"}}) {
    int swipes = 0;
    around.show(vuxel::make<NavigationFrame>({.table = PageTable::Redesigned,
                                              .place = place,
                                              .swipeNavigationEnabled = true,
                                              .onSelected = [&](PagePlace) { ++swipes; },
                                              .content = contentOf(place, 375)}));
    rig.advance(1);
    const Object& held = rig.find(box);
    rig.swipe(held.get(PositionOnScreen) + held.get(SizeOnScreen) * 0.5, Direction::Right);
    EXPECT_EQ(swipes, 0) << box;
    rig.swipe({40, 640}, Direction::Right);
    EXPECT_EQ(swipes, 1) << box;
  }
}

TEST_F(AvatarFrameTest, AnEdgeFadesWhereTheRowGoesOn) {
  const Object& bar = rig.find("Categories");
  EXPECT_FALSE(bar.findBelow("Before"));
  ASSERT_TRUE(bar.findBelow("After"));
  Object& row = rig.find("Categories/Row");
  row.set(CanvasPosition = Vector2(1000, 0));
  rig.step();
  rig.step();
  EXPECT_TRUE(bar.findBelow("Before"));
  EXPECT_FALSE(bar.findBelow("After"));
}

}  // namespace
}  // namespace avatar
