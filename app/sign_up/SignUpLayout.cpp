#include "app/sign_up/SignUpLayout.h"

#include <algorithm>

#include "app/sign_in/DisclaimerLinks.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double TEXT_SHARE = 0.525, MARGIN = 20;  // where the text ends, of the width, and what it keeps free
}  // namespace

void SignUpLayout::mapState(const kelta::State& store, Props& props) {
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  const Vector2 screen = store[slices::ScreenSize];
  props.formFactor = store[slices::FormFactor];
  props.bottomInset = inset.bottom;
  props.size = {std::max(screen.x - inset.left - inset.right, 0.0),
                std::max(screen.y - inset.top - inset.bottom - store[slices::TopBar].statusBarHeight, 0.0)};
}

void SignUpLayout::init() { widgets::followKeyboard(*this); }

// A turned phone: the words move over to the character.
bool SignUpLayout::isSideways() const { return props.formFactor == FormFactor::WIDE && props.size.y < 450; }

// What stands above the character, and below it on an upright phone.
double SignUpLayout::taken(const Heights& now) const { return now.words + (isSideways() ? 2 * MARGIN : now.widget); }

Attributes SignUpLayout::measure(double Heights::*height) const {
  return {changed(SizeOnScreen) = [this, height](Object& box) {
    Heights now = _heights.get();
    now.*height = box.get(SizeOnScreen).y;
    _heights.set(now);
  }};
}

// One tree for all shapes, so that a turned device keeps what was typed.
Element SignUpLayout::renderStep(double hidden) {
  constexpr double TEXT_WIDTH = 400, GAP = 12, EDGE = 10;
  const bool isWide = props.formFactor == FormFactor::WIDE, isSideways = this->isSideways();
  const double middle = TEXT_SHARE * props.size.x, textWidth = std::clamp(middle - MARGIN, 0.0, TEXT_WIDTH);

  const auto least = _heights.map([this, gaps = isWide && !isSideways ? GAP + EDGE : 0](const Heights& now) {
    return Vector2{0, std::max(taken(now), now.widget) + gaps};
  });
  const Attributes stepPlace = isWide && !isSideways
                                   ? Attributes{Size = {textWidth, WHOLE},
                                                AnchorPoint = {1, 0},
                                                Position = {middle, 0},
                                                Layout = Arrange::List,
                                                Gap = GAP,
                                                PaddingTop = hidden > 0 ? EDGE : 0,
                                                VerticalAlignment = hidden > 0 ? Align::Start : Align::Center}
                                   : Attributes{Size = WHOLE};
  const Attributes wordsPlace =
      isSideways ? Attributes{Size = {props.size.x - middle - 2 * MARGIN, 0}, Position = {middle + MARGIN, MARGIN}}
      : isWide   ? Attributes{Size = {WHOLE, 0}}
                 : Attributes{Size = {WHOLE, 0}, Padding = {20, 10}};
  const Attributes widgetPlace = isSideways ? Attributes{Size = {textWidth, 0}, AnchorPoint = {1, hidden > 0 ? 0 : 0.5},
                                                         Position = {middle, hidden > 0 ? 0 : HALF}}
                                            : Attributes{Size = {WHOLE, 0}, At = {0, WHOLE}};

  const double leastSize = isSideways || props.size.x < 360 ? 14 : READABLE;
  const Element words = Column(
      {Gap = 12},
      {{"Words", TitleAndParagraph(props.titleTextKey, props.paragraphTextKeys, !isWide || isSideways, {}, leastSize)},
       {"Links", props.showDisclaimerLinks ? DisclaimerLinks(Align::Start, isSideways) : nothing}});
  return Frame(
      {stepPlace, MinSize = least},
      {{"Words", Frame({measure(&Heights::words), FitContent = Axis::Y, wordsPlace}, {{"Words", words}})},
       {"Widget", Frame({measure(&Heights::widget), FitContent = Axis::Y, widgetPlace}, {{"Widget", props.widget}})}});
}

// On a tablet it has its own half; on a phone what the words and, upright, the widget leave free.
Element SignUpLayout::renderCharacter(double hidden) const {
  constexpr double SMALLEST = 140;
  const bool isSideways = this->isSideways();
  const double middle = TEXT_SHARE * props.size.x, free = props.size.y - hidden;
  const auto size = _heights.map(
      [=, this](const Heights& now) { return Length2(isSideways ? Length(HALF) : Length(WHOLE), WHOLE - taken(now)); });
  const auto position = _heights.map(
      [=](const Heights& now) { return isSideways ? Length2(middle, now.words + MARGIN) : Length2(0, now.words); });
  const auto isRoomy = _heights.map([=, this](const Heights& now) { return free - taken(now) > SMALLEST; });
  const Attributes place =
      props.formFactor == FormFactor::WIDE && !isSideways
          ? Attributes{Size = {HALF, 0.6 * WHOLE}, At = {TEXT_SHARE * WHOLE, HALF}, AnchorPoint = {0, 0.5}}
          : Attributes{Size = size, Position = position, Visible = isRoomy};
  return Frame(place, {{"Character", Frame({Size = WHOLE, AspectRatio = 1, At = HALF}, {{"Shown", props.character}})}});
}

Element SignUpLayout::render() {
  const double hidden = widgets::coveredByKeyboard(props.bottomInset);
  const auto room = _covered.to(hidden, widgets::keyboardSpring()).map([](double covered) {
    return Length2(WHOLE, WHOLE - covered);
  });
  // Where words and widget are higher than the room, the widget is seen first.
  const auto showWidget = [this](Object& canvas) {
    canvas.set({CanvasPosition = {0, isSideways() ? 0 : _heights.get().words}});
  };
  const Element contents =
      ScrollingFrame({changed(SizeOnScreen) = showWidget, changed(CanvasExtent) = showWidget, Size = room,
                      FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0},
                     {{"Step", renderStep(hidden)}});
  // Below a phone's panel, whose lower corners are round.
  const bool hasGround = props.formFactor != FormFactor::WIDE && props.bottomInset > 0;
  const Element ground = Frame({Position = {0, WHOLE - 20}, Size = {WHOLE, props.bottomInset + 20},
                                BackgroundColor = theme().BackgroundDefault});
  const Element sink = ImageButton({Size = WHOLE, PressTint = false});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault,
       .fullscreenBackground = BackgroundFill("kvrasset://textures/ui/UniApp/graphic/Auth/gradient_bg.jpg"),
       .includeStatusBar = true,
       .children = {
           {"Character", Frame({Size = room}, {{"Place", props.character ? renderCharacter(hidden) : nothing}})},
           {"Ground", hasGround ? ground : nothing},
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
                      TextXAlignment = attributes.get(TextXAlignment).value_or(Align::Start), Size = {WHOLE, 0},
                      FitContent = Axis::Y});
  };
  Children lines = {
      {"Title", titleTextKey.empty() ? nothing : line(font().Title, theme().SystemPrimaryDefault, titleTextKey)}};
  for (const std::string& key : paragraphTextKeys) lines.push_back({key, line(font().Body, theme().TextEmphasis, key)});
  return Column({Gap = isCompact ? 8 : 12, attributes}, std::move(lines));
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
