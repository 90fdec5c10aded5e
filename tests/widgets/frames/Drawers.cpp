#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"
#include "widgets/frames/SwipeableDrawer.h"
#include "widgets/frames/TabStrip.h"
#include "widgets/frames/TabbedFrame.h"

namespace {

using namespace vuxel;

class Drawer : public testing::Test {
 protected:
  void show(double contentHeight, double containerHeight = 500) {
    stage.show([=] {
      const Element drawer =
          make<widgets::SwipeableDrawer>({.startPosition = 400,
                                          .containerHeight = containerHeight,
                                          .children = {{"Text", Frame({Size = {WHOLE, contentHeight}})}}});
      return Frame({Size = {300, containerHeight}}, {{"Drawer", drawer}});
    });
  }
  void scroll(double way) {       // up above 0
    constexpr double SLACK = 10;  // until the finger scrolls
    const double sign = way > 0 ? 1 : -1;
    const int finger = stage.rig.press({150, 450});
    for (const double distance : {SLACK, SLACK + sign * way}) {
      stage.rig.move(finger, {150, 450 - sign * distance});
      stage.rig.advance(0.3);
    }
    stage.rig.release(finger);
    stage.rig.advance(1);
  }
  std::pair<double, double> places() {  // of the drawer, and how far its content is scrolled
    return {stage.rig.find("Drawer").get(PositionOnScreen).y, stage.rig.find("Content").get(CanvasPosition).y};
  }
  Stage stage;
};

TEST_F(Drawer, RisesBeforeItsContentScrolls) {
  show(1000);
  EXPECT_EQ(places(), std::pair(400.0, 0.0));
  scroll(150);
  EXPECT_EQ(places(), std::pair(250.0, 0.0));
  scroll(300);
  EXPECT_EQ(places().first, 0);
  const double scrolled = places().second;
  scroll(100);
  EXPECT_EQ(places(), std::pair(0.0, scrolled + 100));
  scroll(-scrolled - 100);
  scroll(-900);
  EXPECT_EQ(places(), std::pair(400.0, 0.0));
}

TEST_F(Drawer, RisesNoHigherThanItsContentNeeds) {
  show(300);
  scroll(150);
  scroll(150);
  EXPECT_EQ(places().first, 200);
  show(300, 600);
  EXPECT_EQ(places().first, 300);
}

TEST(TabbedFrame, HoldsTheSelectedTabOnly) {
  Stage stage;
  std::string made;
  const auto tab = [&](const std::string& name) {
    return widgets::Tab{.label = name, .content = [&made, name] {
                          made += name;
                          return TextLabel({Text = "of " + name, Size = {WHOLE, 50}});
                        }};
  };
  stage.show([&] { return make<widgets::TabbedFrame>({.tabs = {tab("A"), tab("B")}}); });
  EXPECT_EQ(made, "A");
  stage.rig.tap(*stage.rig.findText("B"));
  stage.rig.step();
  EXPECT_EQ(made, "AB");
  EXPECT_FALSE(stage.rig.findText("of A"));
  EXPECT_EQ(stage.rig.find("Page").get(SizeOnScreen).y, 80);
}

TEST(TabStrip, BringsATabIntoViewThatIsPartlyHidden) {
  Stage stage;
  std::size_t selected = 0;
  const std::vector<std::string> labels = {"One", "Two", "Three", "The one with the long name"};
  stage.show([&] {
    const Element strip = make<widgets::TabStrip>(
        {.labels = labels, .selected = selected, .onSelected = [&](std::size_t index) { selected = index; }});
    return Frame({Position = {20, 0}, Size = {340, 100}}, {{"Strip", strip}});
  });
  const auto edges = [&](const char* tab) {
    const Object& box = stage.rig.find(tab);
    return std::pair(box.get(PositionOnScreen).x, box.get(PositionOnScreen).x + box.get(SizeOnScreen).x);
  };
  EXPECT_GT(edges("Strip/4").second, 360);
  stage.rig.tap({350, 15});
  stage.rig.advance(1);
  EXPECT_EQ(selected, 3u);
  EXPECT_DOUBLE_EQ(edges("Strip/4").second, 360);
  EXPECT_LT(edges("Strip/1").first, 20);
}

TEST(TabStrip, ShowsThatItGoesOn) {
  for (const double width : {280.0, 290.0, 300.0, 320.0, 350.0}) {
    Stage stage;
    stage.show([&] {
      const Element strip =
          make<widgets::TabStrip>({.labels = {"Hat", "Shirt", "Pants", "Face", "Neck", "Shoulder", "Front"}});
      return Frame({Size = {width, 100}}, {{"Strip", strip}});
    });
    const auto isCut = [&](int number) {
      const Object& tab = stage.rig.find("Strip/" + std::to_string(number));
      const double shown = width - tab.get(PositionOnScreen).x;
      return shown >= 36 && tab.get(SizeOnScreen).x - shown >= 36;
    };
    EXPECT_TRUE(isCut(2) || isCut(3) || isCut(4)) << width;
  }
}

}  // namespace
