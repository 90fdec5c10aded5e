#include <gtest/gtest.h>

#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/actions.h"
#include "tests/widgets/Stage.h"
#include "widgets/frames/NavigationBar.h"
#include "widgets/frames/PrimaryStatWidget.h"
#include "widgets/frames/TextTable.h"
#include "widgets/frames/Widget.h"

namespace {

using namespace vuxel;

TEST(NavigationBar, ItsButtonLeavesThePageAsThePlatformDoes) {
  for (const auto& [platform, page] :
       {std::pair(engine::Platform::Android, AppPage::Games), {engine::Platform::IOS, AppPage::Home}}) {
    Stage stage({.settings = {{"UniAppDefaultPageOverride", "Home"}}});
    stage.store.dispatch(actions::SetPlatform{platform});
    thunks::NavigateToRoute(stage.store, makeRoute({{.name = AppPage::Games}, {.name = AppPage::GamesList}}));
    thunks::SetNavigationLocked(stage.store, false);
    int presses = 0;
    const auto press = [&](const Callback<void()>& own) {
      stage.show([&] {
        return make<widgets::NavigationBar>({.onNavigationButtonActivated = own, .attributes = {Size = {WHOLE, 44}}});
      });
      stage.rig.tap(stage.rig.find("NavigationButton"));
      stage.rig.step();
    };
    press([&] { ++presses; });
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(getCurrentPage(stage.store.state()).name, AppPage::GamesList);
    press({});
    EXPECT_EQ(getCurrentPage(stage.store.state()).name, page);
  }
}

TEST(PrimaryStatWidget, AtItsMinimumWidthTheTextsHaveTheirFullSize) {
  for (const bool isOlder : {false, true}) {
    Stage stage;
    double missing = 0;
    const auto numberWidth = [&] {
      stage.show([&] {
        widgets::PrimaryStatWidgetProps props{.number = "12,345", .label = "VISITS"};
        if (isOlder) props.textStyle = appTheme().GameCard.Title;
        props.width = widgets::GetMinimumWidth(props) - missing;
        return widgets::PrimaryStatWidget(props);
      });
      return stage.rig.find("Number").get(TextExtent).x;
    };
    const double full = numberWidth();
    EXPECT_NEAR(full, stage.rig.find("Number").get(SizeOnScreen).x, 4);
    missing = 20;
    EXPECT_LE(numberWidth(), full - 20);
  }
}

TEST(PrimaryStatWidget, TwoBesideEachOtherShrinkAlike) {
  Stage stage;
  stage.show([] {
    widgets::PrimaryStatWidgetProps few{.number = "7", .label = "Käufe", .width = 130};
    widgets::PrimaryStatWidgetProps many{.number = "38,5 Tsd.", .label = "Favoriten von allen", .width = 130};
    few.neighbor = &many;
    many.neighbor = &few;
    return vuxel::Row({}, {{"Few", PrimaryStatWidget(few)}, {"Many", PrimaryStatWidget(many)}});
  });
  for (const std::string line : {"/Number", "/Label"})
    EXPECT_EQ(stage.rig.find("Few" + line).get(TextExtent).y, stage.rig.find("Many" + line).get(TextExtent).y) << line;
}

TEST(TextTable, ColumnsStandBelowEachOtherAndWinOverRows) {
  Stage stage;
  const Color red(1, 0, 0), blue(0, 0, 1);
  stage.show([&] {
    return widgets::TextTable({.table = {{"Name", "Wins"}, {"Ann", "3", "new"}},
                               .majorAxisProps = {{}, {TextColor = red, TextSize = 20}},
                               .minorAxisProps = {{}, {TextColor = blue}},
                               .attributes = {Size = {300, 100}}});
  });
  const Object& cell = stage.rig.find("2/2");
  EXPECT_EQ(cell.get(TextColor), blue);
  EXPECT_EQ(cell.get(TextSize), 20);
  EXPECT_EQ(stage.rig.find("2/3").get(TextColor), red);
  EXPECT_EQ(cell.get(PositionOnScreen).x, stage.rig.find("1/2").get(PositionOnScreen).x);
}

TEST(Widget, IsAsHighAsItsTitleAndContent) {
  Stage stage;
  const auto height = [&](Element content) {
    stage.show([&] {
      return widgets::Widget({.title = {.text = "Chat", .attributes = {Padding = {20, 11, 20, 20}}},
                              .content = content,
                              .contentAttributes = {Padding = {20, 0, 20, 30}}});
    });
    return stage.rig.find("Page").get(SizeOnScreen).y;
  };
  EXPECT_EQ(height(nothing), 59);
  EXPECT_EQ(height(Frame({Size = {10, 100}})), 189);
}

}  // namespace
