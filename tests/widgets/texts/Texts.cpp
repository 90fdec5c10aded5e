#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"
#include "widgets/texts/AdjacentTextAndLink.h"
#include "widgets/texts/IconText.h"
#include "widgets/texts/SectionHeader.h"

namespace {

using namespace vuxel;

TEST(FitImageTextButton, IsAsWideAsItsCaptionBetweenItsLimits) {
  struct Case {
    const char *text, *icon;
    double minWidth, maxWidth, width;  // 0: between the limits
  };
  for (const Case& c : {Case{"", "UniApp/icons/chat", 95, 250, 95}, Case{"Join the others", "", 10, 400, 0},
                        Case{"Join the others right now", "UniApp/icons/chat", 10, 100, 100}}) {
    Stage stage;
    stage.show([&c] {
      return widgets::FitImageTextButton(
          {.text = c.text, .leftIcon = c.icon, .minWidth = c.minWidth, .maxWidth = c.maxWidth});
    });
    const Object& button = stage.rig.find("Page");
    const Object& text = stage.rig.find("Text");
    const double width = button.get(SizeOnScreen).x;
    if (c.width > 0) {
      EXPECT_EQ(width, c.width) << c.text;
    } else {
      EXPECT_NEAR(width, text.get(TextExtent).x + 14, 0.01);
    }
    EXPECT_LE(text.get(PositionOnScreen).x + text.get(SizeOnScreen).x, width - 7 + 0.01) << c.text;
  }
}

TEST(SectionHeader, WrapsBesideItsButton) {
  Stage stage;
  int selections = 0;
  stage.show([&] {
    return widgets::SectionHeaderWithSeeAll("Games that your friends have played this week", [&] { ++selections; });
  });
  const Object& title = stage.rig.find("Title");
  const Object& button = stage.rig.find("SeeAll");
  EXPECT_GT(title.get(SizeOnScreen).y, 40);
  EXPECT_EQ(stage.rig.find("Page").get(SizeOnScreen).y, title.get(SizeOnScreen).y + 7);
  EXPECT_LT(title.get(PositionOnScreen).x + title.get(SizeOnScreen).x, button.get(PositionOnScreen).x);
  stage.rig.tap(button);
  stage.rig.step();
  EXPECT_EQ(selections, 1);
}

TEST(AdjacentTextAndLink, OnlyTheLinkAnswers) {
  Stage stage;
  int taps = 0;
  stage.show([&] {
    return widgets::AdjacentTextAndLink(
        {.textLabelText = "No code?", .textButtonText = "Resend it", .onActivated = [&] { ++taps; }});
  });
  for (const auto& [name, expected] : {std::pair("Text", 0), {"Link", 1}}) {
    stage.rig.tap(stage.rig.find(name));
    stage.rig.step();
    EXPECT_EQ(taps, expected);
  }
}

}  // namespace
