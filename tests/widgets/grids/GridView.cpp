#include "widgets/grids/GridView.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"
#include "widgets/grids/Carousel.h"
#include "widgets/grids/GetGridLayoutSettings.h"
#include "widgets/grids/WindowedRow.h"

namespace {

using namespace vuxel;

class GridViewTest : public testing::Test {
 protected:
  // Three cells a row; the page begins this far above the screen.
  void show(double hidden, std::size_t count = 19, std::optional<std::size_t> rows = {}, Vector2 itemSize = {30, 30}) {
    stage.show([=] {
      const Element grid =
          make<widgets::GridView>({.count = count,
                                   .renderItem =
                                       [](std::size_t index) {
                                         const std::string number = std::to_string(index + 1);
                                         return Child{number, TextLabel({Size = WHOLE, Text = number})};
                                       },
                                   .itemSize = itemSize,
                                   .gap = {3, 3},
                                   .numberOfRowsToShow = rows});
      return Frame({Position = {0, -hidden}, Size = {100, 1000}}, {{"Grid", grid}});
    });
  }
  std::string shown() {  // the first and the last of the cells that exist
    const auto& cells = stage.rig.find("Grid").children();
    const auto text = [](const Object* cell) { return cell->find("Item")->get(Text); };
    return cells.empty() ? "" : text(cells.front()) + "-" + text(cells.back());
  }
  double height() { return stage.rig.find("Grid").get(SizeOnScreen).y; }

  Stage stage{{.viewport = {100, 100}}};
};

TEST_F(GridViewTest, OnlyWhatIsOnTheScreenExists) {
  for (const auto& [hidden, cells] :
       {std::pair(-50.0, "1-15"), {0.0, "1-15"}, {32.0, "1-15"}, {33.0, "4-18"}, {250.0, ""}}) {
    show(hidden);
    EXPECT_EQ(shown(), cells) << hidden;
    EXPECT_EQ(height(), 228);
  }
  show(33);
  EXPECT_EQ(stage.rig.findText("4")->get(PositionOnScreen).y, 0);
  stage.rig.set("screen.viewport", Json::List{100, 30});
  stage.rig.step();
  EXPECT_EQ(shown(), "4-9");
}

TEST_F(GridViewTest, KeepsToItsRowsAndToSaneCells) {
  show(0, 19, 2);
  EXPECT_EQ(shown(), "1-6");
  EXPECT_EQ(height(), 63);
  show(0, 2, 2);
  EXPECT_EQ(shown(), "1-2");
  EXPECT_EQ(height(), 30);
  for (const Vector2 size : {Vector2{200, 30}, {-20, 30}, {30, -3}}) {
    show(0, 19, {}, size);
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(height(), 0);
  }
}

TEST(GridView, APressActsOnNothingElseThatComesUnderTheFinger) {
  Stage stage{{.viewport = {90, 100}}};
  std::string activated;
  const auto show = [&](const std::vector<std::string>& things) {
    const auto button = [&activated, things](std::size_t index) {
      const std::string& thing = things[index];
      return Child{thing,
                   TextButton({Size = WHOLE, Text = thing, Activated = [&activated, thing] { activated += thing; }})};
    };
    stage.show([=] {
      return make<widgets::GridView>({.count = things.size(), .renderItem = button, .itemSize = {30, 30}});
    });
  };
  show({"A", "B", "C"});
  const int finger = stage.rig.press({45, 15});
  stage.rig.step();
  show({"C", "A", "B"});
  stage.rig.release(finger);
  stage.rig.step();
  EXPECT_EQ(activated, "");

  show({"A", "B", "A", "", "", ""});  // some lists tell a thing twice, and have placeholders
  for (const double x : {15, 45, 75}) {
    stage.rig.tap({x, 15});
    stage.rig.step();
  }
  EXPECT_EQ(activated, "ABA");
  EXPECT_EQ(stage.rig.find("5/Item").get(PositionOnScreen), Vector2(60, 30));
}

TEST(Carousel, IsAsHighAsItsItemsAndScrollsAcross) {
  Stage stage{{.viewport = {100, 100}}};
  stage.show([] {
    Children items;
    for (const double height : {20, 40, 30})
      items.push_back({std::to_string(items.size()), Frame({Size = {60, height}, BackgroundColor = rgb(0, 0, 0)})});
    return widgets::Carousel(5, std::move(items));
  });
  Object& row = stage.rig.find("Page");
  EXPECT_EQ(row.get(SizeOnScreen), Vector2(100, 40));
  stage.rig.drag({80, 20}, {-60, 0}, 0.5);
  EXPECT_GT(row.get(CanvasPosition).x, 40);
  row.set(CanvasPosition = {1000, 0});
  EXPECT_EQ(row.get(CanvasPosition).x, 3 * 60 + 2 * 5 - 100);
}

TEST(WindowedRow, WhoeverHasScrolledKeepsWhatIsInSight) {
  Stage stage{{.viewport = {100, 100}}};
  const auto show = [&stage](const std::string& keys) {
    stage.show([keys] {
      return make<widgets::WindowedRow>(
          {.count = keys.size(), .itemSize = {30, 30}, .gap = 10, .renderItem = [keys](std::size_t i) {
             return Child{std::string(1, keys[i]), Frame({})};
           }});
    });
  };
  show("ABCDEFGHIJ");
  Object& row = stage.rig.find("Page");
  const auto left = [&] { return row.get(CanvasPosition).x; };
  show("YABCDEFGHIJ");
  EXPECT_EQ(left(), 0);  // where one sees what is new

  const int finger = stage.rig.press({90, 15});
  stage.rig.step();
  for (const double x : {50, -10, -60}) {
    stage.rig.move(finger, {x, 15});
    stage.rig.step();
  }
  const double dragged = left();
  EXPECT_GT(dragged, 40);
  show("ZYABCDEFGHIJ");
  EXPECT_EQ(left(), dragged + 40);
  stage.rig.release(finger);
  stage.rig.step();
  const double rolling = left();
  EXPECT_GT(rolling, dragged + 40);
  show("YABCDEFGHIJ");
  EXPECT_DOUBLE_EQ(left(), rolling - 40);
  stage.rig.step();
  EXPECT_GT(left(), rolling - 40);
  stage.rig.advance(3);

  row.set(CanvasPosition = {120, 0});
  stage.rig.step();
  show("CYABDEFGHIJ");  // the first in sight goes elsewhere alone
  EXPECT_EQ(left(), 120);
  row.set(CanvasPosition = {130, 0});
  stage.rig.step();
  show("CYABZDEFGHIJ");  // one comes where little is to be seen of those before it
  EXPECT_EQ(left(), 170);
  show("XCYABZDFGHIJ");  // those beyond the edge, which stay where they were, aren't seen
  EXPECT_EQ(left(), 210);
  show("KLMNOPQRSTUV");
  EXPECT_EQ(left(), 210);
}

TEST(GetGridLayoutSettings, FillsEveryWidth) {
  using uikivo::GridMetrics;
  for (const auto& [width, small, medium, large] :
       {std::tuple(280.0, GridMetrics{3, 86}, GridMetrics{2, 135}, GridMetrics{1, 280}),
        {688.0, {5, 129}, {4, 164}, {2, 339}},
        {1286.0, {8, 152}, {7, 175}, {3, 422}},
        {0.0, {3, 0}, {2, 0}, {1, 0}}}) {
    EXPECT_EQ(GetGridLayoutSettings::Small(width, 10), small);
    EXPECT_EQ(GetGridLayoutSettings::Medium(width, 10), medium);
    EXPECT_EQ(GetGridLayoutSettings::Large(width, 10), large);
  }
}

}  // namespace
