#include "widgets/alerts/AlertWindow.h"

#include <algorithm>

#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/slices.h"
#include "common/style/AppTheme.h"
#include "common/text/Text.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/frames/AboveKeyboard.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double TITLE_HEIGHT = 50, BUTTON_HEIGHT = 36, PADDING = 20;

// The whole box that somebody types into, when the keyboard has left less room.
void showFocused(const ObjectRef& frame) {
  const ObjectRef box = engine::current().input().focusedBox();
  if (!frame || !box || box->above(Kind::ScrollingFrame) != frame.get()) return;
  const auto endOf = [](const Object& object) { return object.get(PositionOnScreen).y + object.get(SizeOnScreen).y; };
  const double below = endOf(*box) - endOf(*frame);
  if (below > 0) frame->set(CanvasPosition = frame->get(CanvasPosition) + Vector2{0, below});
}

}  // namespace

void AlertWindow::mapState(const kelta::State& store, Props& props) { props.screen = store[slices::ScreenSize]; }

void AlertWindow::init() { followKeyboard(*this); }

double AlertWindow::maximumWidth() const { return std::min(props.containerWidth - 2 * PADDING, 400.0); }

Element AlertTitle(const std::string& words, double textSize) {
  constexpr double TITLE_PADDING = 11;
  const auto& looks = appTheme().AlertWindow;
  const bool isFitted = flags::UniAppPremiumUpdatePrompt3();
  const Element title =
      TextLabel({Text = words, Font = looks.Title.Font, TextColor = looks.Title.Color, TextSize = textSize,
                 Size = {WHOLE, isFitted ? 0 : TITLE_HEIGHT}, FitContent = isFitted ? Axis::Y : Axis::None,
                 TextWrap = isFitted, TextEllipsis = !isFitted, Padding = {0, TITLE_PADDING}});
  return Column({}, {{"Title", title}, {"Divider", Frame({Size = {WHOLE, 1}, BackgroundColor = looks.Divider})}});
}

Element AlertWindow::render() {
  constexpr double HIGHEST = 10000;
  constexpr double BAR = 12;  // beside what scrolls
  constexpr double ABOVE_MESSAGE = 40, BELOW_MESSAGE = 46;
  const auto& looks = appTheme().AlertWindow;
  const double room = props.screen.y - coveredByKeyboard(0) - (TITLE_HEIGHT + 1 + BUTTON_HEIGHT + PADDING);
  const double roomForMessage = room - ABOVE_MESSAGE - BELOW_MESSAGE - 2 * PADDING;
  const Element message = TextLabel(
      {Text = props.messageText, Font = looks.Message.Font, TextColor = looks.Message.Color, TextSize = 20,
       TextWrap = true, TextXAlignment = props.messageTextAlignment, Size = {WHOLE - BAR, 0}, FitContent = Axis::Y});
  const auto scrolling = [&](double most, Child content) {
    return ScrollingFrame(
        {changed(SizeOnScreen) = [this](Object& frame) { later([frame = frame.ref()] { showFocused(frame); }); },
         Size = {WHOLE + BAR, 0}, FitContent = Axis::Y, MaxSize = {HIGHEST, most}, FitCanvas = Axis::Y,
         ScrollAxis = Axis::Y, ScrollBarThickness = 4, ScrollBarColor = appTheme().ScrollBar},
        {std::move(content)});
  };
  const Element own = Column({Size = {WHOLE - BAR, 0}, FitContent = Axis::Y}, {{"Content", props.content}});
  return Column(
      {Size = {WHOLE - 2 * PADDING, 0}, FitContent = Axis::Y, MaxSize = {maximumWidth(), HIGHEST}, At = HALF,
       Padding = {PADDING, 0, PADDING, PADDING}, BackgroundColor = looks.Background, Active = true},
      {{"Head", AlertTitle(props.titleText, props.titleTextSize)},
       {"Message", props.content
                       ? scrolling(std::max(room, 60.0), {"Own", own})
                       : Column({Padding = {0, ABOVE_MESSAGE, 0, BELOW_MESSAGE}},
                                {{"Scrolling", scrolling(std::max(roomForMessage, 40.0), {"Text", message})}})},
       {"Buttons", renderButtons()}});
}

Element AlertWindow::renderButtons() {
  constexpr double GAP = 10, TEXT = 22, TEXT_PADDING = 8;
  const FontFace& face = appTheme().AlertWindow.ButtonFont;
  const std::string cancel =
      props.cancelButtonText.empty() ? text("Feature.GamePage.LabelCancelField") : props.cancelButtonText;
  const double half = (std::min(props.screen.x - 2 * PADDING, maximumWidth()) - 2 * PADDING - GAP) / 2;
  const double longest = std::max(TextUtility::GetTextWidth(cancel, face, TEXT),
                                  TextUtility::GetTextWidth(props.confirmButtonText, face, TEXT));
  const double share = props.hasCancelButton ? std::min((half - 2 * TEXT_PADDING) / longest, 1.0) : 1;
  const Attributes place = {Size = {props.hasCancelButton ? HALF - GAP / 2 : WHOLE, WHOLE}};
  const Attributes label = {Font = face, TextSize = share * TEXT};  // the same for both
  const auto confirm = [this] {
    if (props.canConfirm && !props.isConfirming) props.onConfirm();
  };
  const Element cancelButton = make<GenericTextButton>({.themeSettings = appTheme().SecondaryButton,
                                                        .text = cancel,
                                                        .onActivated = props.onCancel,
                                                        .textAttributes = label,
                                                        .attributes = place});
  const Element confirmButton = make<GenericTextButton>({.themeSettings = appTheme().SystemPrimaryButton,
                                                         .text = props.isConfirming ? "" : props.confirmButtonText,
                                                         .isDisabled = !props.canConfirm,
                                                         .isLoading = props.isConfirming,
                                                         .onActivated = confirm,
                                                         .textAttributes = label,
                                                         .attributes = place});
  return Row({Size = {WHOLE, BUTTON_HEIGHT}, Gap = GAP},
             {{"Cancel", props.hasCancelButton ? cancelButton : nothing}, {"Confirm", confirmButton}});
}

}  // namespace widgets
