#include <gtest/gtest.h>

#include <algorithm>

#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/screen/actions.h"
#include "tests/widgets/Stage.h"
#include "widgets/menus/ContextualListMenu.h"
#include "widgets/menus/DropDownList.h"
#include "widgets/menus/FormBasedContextualMenu.h"
#include "widgets/menus/FramePopOut.h"
#include "widgets/menus/ListCellMenu.h"

namespace {

using namespace vuxel;

Rect placeOf(const Object& box) {
  const Vector2 corner = box.get(PositionOnScreen);
  return {corner, corner + box.get(SizeOnScreen)};
}

TEST(FramePopOut, StandsWhereThereIsRoomAndPointsAtWhatWasTapped) {
  struct Case {
    Vector2 screen;
    Rect anchor;
    double height;
    Vector2 box;
    Rect tip;
  };
  for (const Case& c : {Case{{600, 600}, {10, 10, 110, 30}, 50, {10, 36}, {53, 29, 67, 37}},            // below
                        Case{{800, 600}, {300, 500, 360, 540}, 200, {170, 294}, {323, 493, 337, 501}},  // above
                        Case{{600, 700}, {50, 300, 90, 340}, 600, {96, 20}, {89, 313, 97, 327}},        // at the right
                        Case{{600, 600}, {590, 280, 600, 320}, 400, {264, 100}, {583, 293, 591, 307}}}) {
    for (const bool isAnimated : {false, true}) {
      Stage stage({.viewport = c.screen});
      stage.show([&] {
        return make<widgets::FramePopOut>(
            {.content = Frame({Size = {WHOLE, c.height}}), .anchor = c.anchor, .isAnimated = isAnimated});
      });
      stage.rig.advance(1);
      EXPECT_EQ(placeOf(stage.rig.find("Box")), Rect(c.box, c.box + Vector2{320, c.height}));
      EXPECT_EQ(placeOf(stage.rig.find("Tip")), c.tip);
    }
  }
}

class MenuTest : public testing::Test {
 protected:
  void shapeScreen(Vector2 size) {
    stage.rig.host().screen.viewport.set(size);
    stage.store.dispatch(actions::SetScreenSize{size});
    stage.store.dispatch(actions::SetFormFactor{size.x > 600 ? FormFactor::WIDE : FormFactor::COMPACT});
  }
  std::vector<widgets::PickerItem> rows(int count) {
    std::vector<widgets::PickerItem> items;
    for (int i = 1; i <= count; ++i)
      items.push_back({.text = "Row " + std::to_string(i), .onSelect = [this, i] { selected = i; }});
    return items;
  }
  bool isSeen(const char* text) { return static_cast<bool>(stage.rig.findText(text)); }
  void tap(const char* text) {
    stage.rig.tap(*stage.rig.findText(text));
    stage.rig.advance(1);
  }

  Stage stage;
  int selected = 0, cancels = 0;
};

TEST_F(MenuTest, ASheetStaysForItsRowsAndGoesForATapBesideIt) {
  shapeScreen({375, 667});
  stage.show(
      [this] { return make<widgets::ContextualListMenu>({.items = rows(2), .onCancel = [this] { ++cancels; }}); });
  stage.rig.advance(1);
  EXPECT_EQ(placeOf(stage.rig.find("Sheet")).max.y, 667);
  tap("Row 2");
  EXPECT_EQ(selected, 2);
  EXPECT_EQ(cancels, 0);
  stage.rig.tap({100, 100});
  stage.rig.step();
  stage.rig.tap({100, 100});  // once more, on its way down
  stage.rig.advance(1);
  EXPECT_EQ(cancels, 1);
  EXPECT_GE(placeOf(stage.rig.find("Sheet")).min.y, 667);
}

TEST_F(MenuTest, ASheetTakesTapsOnceItLooksReadyAndNoneOnceItIsOutOfSight) {
  shapeScreen({375, 667});
  stage.show(
      [this] { return make<widgets::ContextualListMenu>({.items = rows(2), .onCancel = [this] { ++cancels; }}); });
  stage.rig.advance(0.25);
  stage.rig.tap(*stage.rig.findText("Row 2"));
  stage.rig.step();
  EXPECT_EQ(selected, 2);
  stage.rig.tap({100, 100});
  for (int frame = 0; frame < 20 && cancels == 0; ++frame) stage.rig.step();
  EXPECT_EQ(cancels, 1);
  EXPECT_GE(placeOf(stage.rig.find("Sheet")).min.y, 667);
}

TEST_F(MenuTest, GoesWhenTheDeviceIsTurnedOrALinkLeadsAway) {
  shapeScreen({375, 667});
  stage.show(
      [this] { return make<widgets::ContextualListMenu>({.items = rows(2), .onCancel = [this] { ++cancels; }}); });
  stage.rig.advance(1);
  shapeScreen({667, 375});
  stage.rig.advance(1);
  EXPECT_EQ(cancels, 1);
  thunks::NavigateToRoute(stage.store, makeRoute({{.name = AppPage::Chat}}), true);
  stage.rig.advance(1);
  EXPECT_EQ(cancels, 2);
}

TEST_F(MenuTest, APressActsOnNoOtherRowThatComesUnderTheFinger) {
  std::vector<widgets::PickerItem> items = rows(3);
  const auto show = [&] {
    stage.show([&] { return make<widgets::ContextualListMenu>({.items = items}); });
    stage.rig.advance(1);
  };
  shapeScreen({375, 667});
  show();
  const int finger = stage.rig.press(stage.rig.findText("Row 2")->get(PositionOnScreen) + Vector2(5, 5));
  stage.rig.step();
  std::rotate(items.begin(), items.begin() + 2, items.end());
  show();
  stage.rig.release(finger);
  stage.rig.step();
  EXPECT_EQ(selected, 0);
}

TEST_F(MenuTest, ADoubleTapOnlyOpensIt) {
  for (const Vector2 screen : {Vector2{375, 667}, {800, 600}}) {
    shapeScreen(screen);
    cancels = 0;
    stage.show([this] {
      return make<widgets::ContextualListMenu>(
          {.items = rows(2), .anchor = {9, 9, 50, 50}, .onCancel = [this] { ++cancels; }});
    });
    for (const char* path : {"Rows/0", "Shade"}) {
      stage.rig.advance(0.05);
      stage.rig.tap(stage.rig.find(path));
    }
    stage.rig.advance(1);
    EXPECT_EQ(std::pair(selected, cancels), std::pair(0, 0));
    stage.rig.tap({360, 30});
    stage.rig.advance(1);
    EXPECT_EQ(cancels, 1);
    stage.show([] { return nothing; });
  }
}

TEST_F(MenuTest, TheWholeCancelRowCloses) {
  shapeScreen({375, 667});
  stage.show(
      [this] { return make<widgets::ContextualListMenu>({.items = rows(1), .onCancel = [this] { ++cancels; }}); });
  stage.rig.advance(1);
  stage.rig.tap(stage.rig.find("Cancel/Icon"));
  stage.rig.advance(1);
  EXPECT_EQ(cancels, 1);
}

TEST_F(MenuTest, AListAsHighAsItsRowsScrollsWhereThatIsTooMuch) {
  const auto heightOf = [this](std::size_t count, double maxHeight) {
    stage.show([&] { return widgets::ListPicker(rows(static_cast<int>(count)), maxHeight); });
    return stage.rig.find("Page").get(SizeOnScreen).y;
  };
  shapeScreen({375, 667});
  const double row = heightOf(1, 10000);
  EXPECT_EQ(heightOf(0, 10000), 0);
  EXPECT_NEAR(heightOf(2, 162), 2 * row, 1);
  EXPECT_EQ(heightOf(4, 162), 162);
  EXPECT_NEAR(heightOf(20, 10000), 301.32, 0.01);
  shapeScreen({800, 500});
  EXPECT_EQ(heightOf(20, 10000), 250);
}

TEST_F(MenuTest, TheOverlayClosesWhenTheDeviceIsTurned) {
  const auto isOpen = [this] { return stage.store.state()[slices::CentralOverlay].type.has_value(); };
  shapeScreen({800, 600});
  stage.store.dispatch(actions::SetCentralOverlay{OverlayType::PeopleList, nullptr});
  stage.show([this] {
    return make<widgets::FormBasedContextualMenu>({.content = widgets::ListPicker(rows(1)), .anchor = {9, 9, 50, 50}});
  });
  stage.rig.advance(1);
  tap("Row 1");
  EXPECT_TRUE(isOpen());
  shapeScreen({600, 800});
  stage.rig.step();
  EXPECT_FALSE(isOpen());
}

TEST_F(MenuTest, CellsShowTheirStateAndCallInEach) {
  for (const char* theme : {"light", "dark"}) {
    stage.rig.host().native.theme.set(theme);
    shapeScreen({320, 240});
    stage.show([this] {
      const auto icon = [](const char* name) { return std::string("UniApp/icons/GameDetails/") + name; };
      return widgets::ListCellMenu(
          {{.text = "Favorited", .displayIcon = icon("favoriteOn"), .checked = true},
           {.text = "Follow", .displayIcon = icon("favoriteOff")},
           {.text = "Share", .displayIcon = icon("share"), .disabled = true, .onActivated = [this] { selected = 3; }}});
    });
    const int finger = stage.rig.press({200, 100});
    stage.rig.step();
    stage.rig.picture(std::string("cells-") + theme + ".png");
    stage.rig.release(finger);
    tap("Share");
    EXPECT_EQ(std::exchange(selected, 0), 3);
  }
}

TEST_F(MenuTest, ADropDownListClosesWithItsChoice) {
  for (const Vector2 screen : {Vector2{375, 667}, {1024, 768}}) {
    shapeScreen(screen);
    stage.show([this] { return make<widgets::DropDownList>({.items = rows(3), .itemSelected = "Popular"}); });
    tap("Popular");
    tap("Row 2");
    EXPECT_EQ(std::exchange(selected, 0), 2);
    EXPECT_FALSE(isSeen("Row 2"));
    tap("Popular");
    stage.rig.tap({20, 300});
    stage.rig.advance(1);
    EXPECT_FALSE(isSeen("Row 2"));
    EXPECT_EQ(selected, 0);
    tap("Popular");
    stage.rig.back();  // closes it, and nothing else
    EXPECT_EQ(stage.store.state()[slices::Navigation].backNavigationDisableCounter, 1);
    stage.rig.advance(1);
    EXPECT_FALSE(isSeen("Row 2"));
    EXPECT_EQ(stage.store.state()[slices::Navigation].backNavigationDisableCounter, 0);
  }
}

}  // namespace
