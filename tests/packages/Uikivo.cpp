/*
 * Checks that style changes reach mounted text, that problems in a style are named, that grid
 * widths add up and that a toast comes and leaves on time. styleWith builds a small style, Stage
 * an engine with one screen layer, and ToastStage adds a mounted toast whose callbacks count. The
 * tests describe a new state with tree.update, step the engine and then read the objects.
 */
#include <gmock/gmock.h>

#include <limits>

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "packages/uikivo/GridMetrics.h"
#include "packages/uikivo/SlideFromTopToast.h"
#include "packages/uikivo/Style.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;
using testing::ElementsAre;
using uikivo::GridMetrics;
using uikivo::Style;

Style styleWith(Color text) {
  uikivo::ThemeTable theme;
  theme.TextEmphasis = {text, 0.25};
  theme.SystemPrimaryContent = {Color{1, 1, 1}, 0};
  uikivo::FontTable font;
  // With the title's 1.5 this gives the text size of 30 that the first test expects.
  font.BaseSize = 20;
  font.Title.RelativeSize = 1.5;
  return {share(font), share(theme)};
}

struct Stage {
  Engine engine;
  ObjectRef layer = create(ScreenLayer);
  Stage() { layer->setParent(&engine.root()); }
  void advance(double seconds) {
    // The 1e-6 absorbs rounding in the summed steps, which could otherwise end just short of the
    // target and cost one step more.
    for (double end = engine.now() + seconds - 1e-6; engine.now() < end;) engine.step(0.02);
  }
};

struct NoProps {
  bool operator==(const NoProps&) const = default;
};
struct Heading : Component<NoProps> {
  // Filled in by the latest render and owning nothing, so use it after a mount and while the
  // provider is still mounted.
  static inline const uikivo::StyleSource* source = nullptr;
  Element render() override {
    source = &context<uikivo::StyleSource>();
    return TextLabel({uikivo::textLook(uikivo::font().Title, uikivo::theme().TextEmphasis), Text = "Hi"});
  }
};

TEST(Uikivo, AnUpdatedStyleRendersItsReaders) {
  Stage stage;
  const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
  // Both descriptions hold this same element, so a new color can come only through the style that
  // the heading read.
  const Element heading = make<Heading>({});
  Tree tree(uikivo::StyleProvider(styleWith(red), {{"Heading", heading}}), stage.layer, "Root");
  const Object& label = *stage.layer->find("Heading");
  EXPECT_EQ(label.get(TextColor), Color(red, 0.25));
  EXPECT_EQ(label.get(TextSize), 30);
  Heading::source->update(styleWith(green));
  // A change made at the source waits for a step, while the tree.update below shows at once.
  stage.engine.step(0);
  EXPECT_EQ(label.get(TextColor), Color(green, 0.25));
  tree.update(uikivo::StyleProvider(styleWith(blue), {{"Heading", heading}}));
  EXPECT_EQ(label.get(TextColor), Color(blue, 0.25));
}

TEST(Uikivo, AStylesProblemsAreNamed) {
  const Style good = styleWith({});
  EXPECT_EQ(uikivo::problemOf(good), std::nullopt);
  EXPECT_EQ(uikivo::problemOf({nullptr, good.Theme}), "Font is absent");
  EXPECT_EQ(uikivo::problemOf({good.Font, nullptr}), "Theme is absent");
  EXPECT_EQ(uikivo::problemOf({share(uikivo::FontTable()), good.Theme}), "Font.BaseSize is not above 0");
  uikivo::FontTable font = *good.Font;
  // NaN fails every comparison, so a check written as "size <= 0" would let it through.
  font.Footer.RelativeSize = std::numeric_limits<double>::quiet_NaN();
  EXPECT_EQ(uikivo::problemOf({share(font), good.Theme}), "Font.Footer has a size that is not above 0");
  uikivo::ThemeTable theme;
  theme.BadgeContent.transparency = 1.5;
  EXPECT_EQ(uikivo::problemOf({good.Font, share(theme)}), "Theme.BadgeContent has a transparency outside 0 to 1");
}

TEST(Uikivo, GridsFillTheirWidth) {
  // Only the gaps between columns are taken off, and the rest is rounded down: (375 - 2 * 10) / 3
  // is 118.33, hence 118, and (430 - 3 * 10) / 4 is 100.
  EXPECT_EQ(uikivo::getSmallMetrics(375, 10), (GridMetrics{3, 118}));
  EXPECT_EQ(uikivo::getSmallMetrics(430, 10), (GridMetrics{4, 100}));
  EXPECT_EQ(uikivo::getSmallMetrics(100, 10), (GridMetrics{3, 26}));
  EXPECT_EQ(uikivo::getMediumMetrics(470, 10), (GridMetrics{3, 150}));
  // Here (0 - 10) / 2 would be negative, so the width stops at 0.
  EXPECT_EQ(uikivo::getMediumMetrics(0, 10), (GridMetrics{2, 0}));
  EXPECT_EQ(uikivo::makeCustomMetricsGetter(1, 0)(100, 0), (GridMetrics{1, 100}));
}

struct ToastStage : Stage {
  int taps = 0;
  int dismissals = 0;
  const Callback<void()> onActivated = [this] { ++taps; };
  const Callback<void()> onDismissed = [this] { ++dismissals; };
  Element toast(bool show, std::string title = "Saved") {
    return uikivo::StyleProvider(
        styleWith({}), {{"Toast", make<uikivo::SlideFromTopToast>({.duration = 3,
                                                                   .position = Length2(0.5, 0, 0, 50),
                                                                   .show = show,
                                                                   .toastContent = {.toastTitle = std::move(title),
                                                                                    .onActivated = onActivated,
                                                                                    .onDismissed = onDismissed}})}});
  }
  // Must stay below the counters and callbacks, because its initializer calls toast(), which
  // copies them. Being last, it also ends before the layer and the engine.
  Tree tree{toast(false), layer, "Root"};
  Object& box() { return *layer->find("Toast"); }
};

TEST(Uikivo, AToastLeavesByItself) {
  ToastStage stage;
  stage.advance(5);
  EXPECT_EQ(stage.dismissals, 0);
  EXPECT_FALSE(stage.box().get(Visible));
  stage.tree.update(stage.toast(true));
  stage.advance(1.5);
  EXPECT_EQ(stage.box().get(Position), Length2(0.5, 0, 0, 50));
  EXPECT_EQ(stage.box().get(AnchorPoint), (Vector2{0.5, 0}));
  stage.box().fire(Activated, Input());
  EXPECT_EQ(stage.taps, 1);
  // Now 2.5 seconds after it was shown, still within its duration of 3.
  stage.advance(1);
  EXPECT_TRUE(stage.box().get(Visible));
  stage.advance(5);
  EXPECT_FALSE(stage.box().get(Visible));
  EXPECT_EQ(stage.dismissals, 1);
  // The toast has already left by itself, so taking it away must not count as a second dismissal.
  stage.tree.update(stage.toast(false));
  stage.advance(5);
  EXPECT_EQ(stage.dismissals, 1);
}

TEST(Uikivo, AToastIsTakenAwayAndShownAgain) {
  ToastStage stage;
  stage.tree.update(stage.toast(true));
  stage.advance(3);
  // Its own time and this update come close together, and still make one dismissal.
  stage.tree.update(stage.toast(false));
  stage.advance(1.5);
  EXPECT_EQ(stage.dismissals, 1);
  stage.tree.update(stage.toast(true, "Next"));  // with its own full time
  stage.advance(3);
  EXPECT_EQ(stage.dismissals, 1);
  EXPECT_TRUE(stage.box().get(Visible));
  stage.advance(4);
  EXPECT_EQ(stage.dismissals, 2);
}

}  // namespace
