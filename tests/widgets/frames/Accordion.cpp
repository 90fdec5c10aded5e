#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"
#include "widgets/frames/AccordionViewAnimated.h"

namespace {

using namespace vuxel;

class Accordion : public testing::Test {
 protected:
  void show(std::size_t count) {
    stage.show([=, this] {
      return make<widgets::AccordionViewAnimated>({.count = count,
                                                   .renderItem =
                                                       [this](const widgets::AccordionItem& item) {
                                                         items[item.index] = {item.isShown, item.allowInput};
                                                         return Frame({BackgroundTransparency = item.transparency});
                                                       },
                                                   .itemWidth = 300,
                                                   .itemHeight = 100});
    });
  }
  double height() { return stage.rig.find("Page").get(SizeOnScreen).y; }
  Vector2 sizeOf(const char* item) { return stage.rig.find(item).get(SizeOnScreen); }

  Stage stage;
  std::map<std::size_t, std::pair<bool, bool>> items;  // whether each is shown, and takes taps
};

TEST_F(Accordion, SpreadsAndPilesUpItsItems) {
  show(5);
  EXPECT_EQ(height(), 120);
  EXPECT_EQ(sizeOf("3"), (Vector2{260, 10}));
  EXPECT_EQ(sizeOf("4").y, 0);
  EXPECT_EQ(items[0], std::pair(true, false));
  EXPECT_EQ(items[1], std::pair(false, false));

  const int finger = stage.rig.press({3, 50});  // from where the pile shrinks away
  stage.rig.advance(0.2);
  stage.rig.release(finger);
  stage.rig.step();
  EXPECT_EQ(items[1], std::pair(true, true));
  EXPECT_LT(height(), 300);
  stage.rig.advance(2);
  EXPECT_EQ(height(), 45 + 5 * (100 + 10));
  EXPECT_EQ(sizeOf("5"), (Vector2{300, 100}));

  stage.rig.tap(stage.rig.find("Collapse"));
  stage.rig.advance(2);
  EXPECT_EQ(height(), 120);
}

TEST_F(Accordion, OneItemStandsByItself) {
  show(1);
  EXPECT_EQ(height(), 100);
  EXPECT_EQ(items[0], std::pair(true, true));
}

}  // namespace
