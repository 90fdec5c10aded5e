#include "app/sign_up/SignUpLayout.h"

#include <algorithm>

#include "app/sign_in/DisclaimerLinks.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"

namespace app {

using namespace vuxel;

namespace {
engine::Keyboard& keyboard() { return engine::current().host().keyboard; }
}  // namespace

void SignUpLayout::mapState(const kelta::State& store, Props& props) {
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  const Vector2 screen = store[slices::ScreenSize];
  props.formFactor = store[slices::FormFactor];
  props.bottomInset = inset.bottom;
  props.size = {std::max(screen.x - inset.left - inset.right, 0.0),
                std::max(screen.y - inset.top - inset.bottom - store[slices::TopBar].statusBarHeight, 0.0)};
}

void SignUpLayout::init() {
  const auto follow = [this] { renderAgain(); };
  listen(keyboard().visible.changed, follow);
  listen(keyboard().height.changed, follow);
}

Element SignUpLayout::render() {
  constexpr double TEXT_SHARE = 0.525, TEXT_WIDTH = 400, MARGIN = 20, SMALLEST_CHARACTER = 140, GAP = 20, EDGE = 10;
  const bool isWide = props.formFactor == FormFactor::WIDE;
  const bool isSideways = isWide && props.size.y < 450;  // a turned phone: the words move over to the character
  const double hidden = widgets::coveredByKeyboard(props.bottomInset);
  const auto room = _covered.to(hidden).map([](double covered) { return Length2(WHOLE, WHOLE - covered); });

  const bool isSmall = isSideways || props.size.x < 360;
  const Element words =
      Column({Gap = 12}, {{"Words", TitleAndParagraph(props.titleTextKey, props.paragraphTextKeys,
                                                      !isWide || isSideways, {}, isSmall ? 14 : READABLE)},
                          {"Links", DisclaimerLinks(isSideways)}});
  const double textWidth = std::clamp(TEXT_SHARE * props.size.x - MARGIN, 0.0, TEXT_WIDTH);
  // One tree for both shapes, so that a turned device keeps what was typed.
  const Attributes stepPlace = isWide && !isSideways
                                   ? Attributes{Size = {textWidth, WHOLE},
                                                AnchorPoint = {1, 0},
                                                Position = {TEXT_SHARE * props.size.x, 0},
                                                Layout = Arrange::List,
                                                Gap = GAP,
                                                PaddingTop = hidden > 0 ? EDGE : 0,
                                                VerticalAlignment = hidden > 0 ? Align::Start : Align::Center}
                                   : Attributes{Size = WHOLE};
  // What stands above the character, and below it on an upright phone.
  const auto taken = [=](Vector2 heights) { return isSideways ? heights.x + 2 * MARGIN : heights.x + heights.y; };
  const auto least = _taken.map([=, gaps = isWide && !isSideways ? GAP + EDGE : 0](Vector2 heights) {
    return Vector2{0, std::max(taken(heights), heights.y) + gaps};
  });
  const double middle = TEXT_SHARE * props.size.x;
  const Attributes wordsPlace =
      isSideways ? Attributes{Size = {props.size.x - middle - 2 * MARGIN, 0}, Position = {middle + MARGIN, MARGIN}}
      : isWide   ? Attributes{Size = {WHOLE, 0}}
                 : Attributes{Size = {WHOLE, 0}, Padding = {20, 10}};
  const Attributes widgetPlace = isSideways ? Attributes{Size = {textWidth, 0}, AnchorPoint = {1, hidden > 0 ? 0 : 0.5},
                                                         Position = {middle, hidden > 0 ? 0 : HALF}}
                                            : Attributes{Size = {WHOLE, 0}, At = {0, WHOLE}};
  const Element step = Frame({stepPlace, MinSize = least},
                             {{"Words", Frame({changed(SizeOnScreen) =
                                                   [this](Object& box) {
                                                     _taken.set({box.get(SizeOnScreen).y, _taken.get().y});
                                                   },
                                               FitContent = Axis::Y, wordsPlace},
                                              {{"Words", words}})},
                              {"Widget", Frame({changed(SizeOnScreen) =
                                                    [this](Object& box) {
                                                      _taken.set({_taken.get().x, box.get(SizeOnScreen).y});
                                                    },
                                                FitContent = Axis::Y, widgetPlace},
                                               {{"Widget", props.widget}})}});

  const auto characterSize = _taken.map(
      [=](Vector2 heights) { return Length2(isSideways ? Length(HALF) : Length(WHOLE), WHOLE - taken(heights)); });
  const auto characterPosition = _taken.map(
      [=](Vector2 heights) { return isSideways ? Length2(middle, heights.x + MARGIN) : Length2(0, heights.x); });
  const auto isRoomy = _taken.map(
      [=, free = props.size.y - hidden](Vector2 heights) { return free - taken(heights) > SMALLEST_CHARACTER; });
  const Attributes characterPlace =
      isWide && !isSideways
          ? Attributes{Size = {HALF, 0.6 * WHOLE}, At = {TEXT_SHARE * WHOLE, HALF}, AnchorPoint = {0, 0.5}}
          : Attributes{Size = characterSize, Position = characterPosition, Visible = isRoomy};
  const Element character = Frame(
      characterPlace, {{"Character", Frame({Size = WHOLE, AspectRatio = 1, At = HALF}, {{"Shown", props.character}})}});
  // Where words and widget are higher than the room, the widget is seen first.
  const auto showWidget = [this, isSideways](Object& canvas) {
    canvas.set({CanvasPosition = {0, isSideways ? 0 : _taken.get().x}});
  };
  const Element contents =
      ScrollingFrame({changed(SizeOnScreen) = showWidget, changed(CanvasExtent) = showWidget, Size = room,
                      FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0},
                     {{"Step", step}});
  // Below a phone's panel, whose lower corners are round.
  const Element ground = Frame({Position = {0, WHOLE - 20}, Size = {WHOLE, props.bottomInset + 20},
                                BackgroundColor = theme().BackgroundDefault});
  const Element sink = ImageButton({Size = WHOLE, PressTint = false});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault,
       .fullscreenBackground = BackgroundFill("kvrasset://textures/ui/UniApp/graphic/Auth/gradient_bg.jpg"),
       .includeStatusBar = true,
       .children = {{"Character", Frame({Size = room}, {{"Place", props.character ? character : nothing}})},
                    {"Ground", isWide || props.bottomInset == 0 ? nothing : ground},
                    {"Contents", contents},
                    {"Sink", props.disablePageInteraction ? sink : nothing}}});
}

Element SignUpPanel(Children children) {
  return ImageLabel({buttonFill(theme().BackgroundDefault), Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = 20,
                     Layout = Arrange::List, Gap = 14, Active = true},
                    std::move(children));
}

Element TitleAndParagraph(const std::string& titleTextKey, const std::vector<std::string>& paragraphTextKeys,
                          bool isCompact, const Attributes& attributes, double leastSize) {
  const auto line = [=](const uikivo::TextLook& look, const Color& color, const std::string& key) {
    const double size = std::max(font().BaseSize * (isCompact ? look.RelativeMinSize : look.RelativeSize), leastSize);
    return TextLabel({textLook(look, color), TextSize = size, Text = text(key), TextWrap = true,
                      TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y});
  };
  Children lines = {
      {"Title", titleTextKey.empty() ? nothing : line(font().Title, theme().SystemPrimaryDefault, titleTextKey)}};
  for (const std::string& key : paragraphTextKeys) lines.push_back({key, line(font().Body, theme().TextEmphasis, key)});
  return Column({Gap = 8, attributes}, std::move(lines));
}

Element AuthBackAndNextButton::render() {
  constexpr double HEIGHT = 36, GAP = 12;
  const Attributes half = {Size = {HALF - GAP / 2, HEIGHT}};
  const auto back = [this] {
    if (!props.isBackDisabled) dispatch(thunks::NavigateBack);
  };
  return Row({Size = {WHOLE, HEIGHT}, Gap = GAP},
             {{"Back", make<widgets::GenericTextButton>({.themeSettings = widgets::SecondaryButtonRetheme(),
                                                         .text = text("CommonUI.Controls.Action.Back"),
                                                         .isDisabled = props.isBackDisabled,
                                                         .onActivated = back,
                                                         .attributes = half})},
              {"Next", make<widgets::GenericTextButton>({.themeSettings = widgets::SystemPrimaryButtonRetheme(),
                                                         .text = props.nextButtonText,
                                                         .isDisabled = props.isNextDisabled,
                                                         .isLoading = props.isNextLoading,
                                                         .onActivated = [this] { props.onNext(); },
                                                         .attributes = half})}});
}

}  // namespace app
