#include "chat/elements/TitledScreen.h"

#include <algorithm>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "common/configuration/Features.h"
#include "common/events/ConnectionState.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/text/Text.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double BAR = 44, BUTTON = 44, MARGIN = 5;

DialogType place() {  // while rendering
  const DialogType* const given = ComponentBase::rendering().findContext<DialogType>();
  return given ? *given : DialogType::Centered;
}

Element signButton(const std::string& sign, double size, Callback<void()> onActivated) {
  return ImageButton({Size = BUTTON, Activated = std::move(onActivated)},
                     {{"Icon", ImageLabel({Size = size, At = HALF, Image = sign,
                                           ImageColor = appTheme().SystemPrimaryButton.Color})}});
}

}  // namespace

void TitledScreen::mapState(const kelta::State& store, Props& props) {
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
  props.isConnected = store[slices::ConnectionState];
  props.isAndroid = store[slices::Platform] == engine::Platform::Android;
}

void TitledScreen::goBack() const {
  if (props.onBack) return props.onBack();
  dispatch(actions::PopRoute{});
}

Element TitledScreen::render() {
  constexpr double NOTICE = 32;
  const bool isWindow = place() == DialogType::Modal;
  const double bar = BAR + (isWindow ? 1 : props.statusBarHeight);
  const bool hasNotice = !props.isConnected && place() != DialogType::Right;
  const Color& ground = appTheme().ChatTopBar.Background;
  const Element notice = TextLabel({textLook(font().CaptionBody, theme().SystemPrimaryContent), At = {0, WHOLE},
                                    Text = text("Feature.Chat.Message.NoConnectionMsg"), Size = {WHOLE, NOTICE}});
  const Element line = Frame({Size = {WHOLE, 1}, At = {0, WHOLE}, BackgroundColor = theme().Divider});
  // A window's upper corners are round.
  const Element roundGround =
      ImageLabel({Size = {WHOLE, WHOLE + 10}, SliceCenter = Rect(5, 5, 6, 6), ImageColor = ground,
                  Image = "kvrasset://textures/ui/UniChat/9-slice/modal.png"});
  const Element header =
      Column({changed(SizeOnScreen) = [this](Object& column) { _headerHeight.set(column.get(SizeOnScreen).y); }},
             {{"Bar", Frame({Size = {WHOLE, bar}, Active = true, ClipsDescendants = true,
                             BackgroundColor = isWindow ? Color(ground, 1) : ground},
                            {{"Ground", isWindow ? roundGround : nothing},
                             {"Content", Frame({Size = {WHOLE, BAR}, At = {0, WHOLE - (isWindow ? 1 : 0)}},
                                               {{"Content", props.bar ? props.bar : renderBar(isWindow)}})},
                             {"Line", isWindow ? line : nothing}})},
              {"Disconnected",
               Frame({Size = _notice.to(hasNotice ? NOTICE : 0).map([](double open) { return Length2(WHOLE, open); }),
                      BackgroundColor = theme().SystemPrimaryDefault, ClipsDescendants = true},
                     {{"Notice", notice}})},
              {"Drawer", props.drawer}});
  const auto below = [](double height) { return Length2(0, height); };
  const auto rest = [](double height) { return Length2(WHOLE, WHOLE - height); };
  if (_headerHeight.get() == 0) _headerHeight.set(bar);
  return Frame({Size = WHOLE, BackgroundColor = props.background},
               {{"Content", Frame({Position = _headerHeight.map(below), Size = _headerHeight.map(rest)},
                                  {{"Content", props.content}})},
                {"Header", header}});
}

Element TitledScreen::renderBar(bool isWindow) {
  constexpr double ICON = 25, GAP = 5, CLEAR = 15, LEAST = 40;
  const Element back = HeaderButton(
      isWindow || place() == DialogType::Popup ? "UniApp/icons/navigation/close" : "UniApp/icons/navigation/pushBack",
      [this] { goBack(); });
  const Element leading = props.leading ? props.leading : props.hasBackButton ? back : nothing;

  // In the middle of the bar, or as near to that as the buttons let it.
  const Attributes look = textLook(font().Header1, appTheme().ChatTopBar.Title);
  const double sign = props.isGroup ? ICON + GAP : 0;
  const double wanted = TextUtility::GetTextWidth(props.title, *look.get(Font), *look.get(TextSize)) + 1 + sign;
  const bool isCentered = !props.isAndroid || flags::UniChatCenterAndroidHeader();
  const double left = leading ? (isCentered ? MARGIN + BUTTON : 72) : CLEAR;
  const auto widthIn = [=](Vector2 widths) {
    return std::clamp(widths.x - left - std::max(widths.y + MARGIN, CLEAR), 0.0, wanted);
  };
  const double least = std::min(wanted, LEAST);
  const auto positionIn = [=](Vector2 widths) {
    const double width = widthIn(widths), last = widths.x - std::max(widths.y + MARGIN, CLEAR) - width;
    return Length2(isCentered ? std::max(std::min((widths.x - width) / 2, last), left) : left, 0);
  };
  const Element group = ImageLabel({Size = ICON, At = {0, HALF}, ImageColor = appTheme().SystemPrimaryButton.Color,
                                    Image = "kvrasset://textures/ui/UniChat/icons/ic-group-16x16.png"});
  const Element words = TextLabel({fittingLook(font().Header1, appTheme().ChatTopBar.Title), Text = props.title,
                                   Position = {sign, 0}, Size = {WHOLE - sign, WHOLE}, TextXAlignment = Align::Start,
                                   MinTextSize = font().BaseSize * font().Body.RelativeMinSize});
  const auto measured = [this](double Vector2::*which) {
    return [this, which](Object& box) {
      Vector2 widths = _widths.get();
      widths.*which = box.get(SizeOnScreen).x;
      _widths.set(widths);
    };
  };
  return Frame({Size = WHOLE, changed(SizeOnScreen) = measured(&Vector2::x)},
               {{"Title", Frame({Position = _widths.map(positionIn),
                                 Visible = _widths.map([=](Vector2 widths) { return widthIn(widths) >= least; }),
                                 Size = _widths.map([=](Vector2 widths) { return Length2(widthIn(widths), WHOLE); })},
                                {{"Group", props.isGroup ? group : nothing}, {"Words", words}})},
                {"Leading", Frame({Size = {BUTTON, WHOLE}, Position = {MARGIN, 0}}, {{"Button", leading}})},
                {"Buttons", Row({Size = {0, WHOLE}, FitContent = Axis::X, At = {WHOLE - MARGIN, HALF},
                                 VerticalAlignment = Align::Center, changed(SizeOnScreen) = measured(&Vector2::y)},
                                props.buttons)}});
}

Element HeaderButton(const std::string& icon, Callback<void()> onActivated) {
  return signButton(icon, 36, std::move(onActivated));
}

Element InfoButton(Callback<void()> onActivated) {
  return signButton("kvrasset://textures/ui/UniChat/icons/ic-info.png", 24, std::move(onActivated));
}

Element HeaderTextButton(const std::string& text, bool isEnabled, Callback<void()> onActivated) {
  const auto activate = [isEnabled, onActivated = std::move(onActivated)] {
    if (isEnabled) onActivated();
  };
  const Color color(theme().SystemPrimaryDefault, isEnabled ? 0 : 0.7);
  return TextButton({textLook(font().Header2, color), Text = text, Size = {0, BUTTON}, FitContent = Axis::X,
                     Padding = {8, 0}, Activated = activate});
}

}  // namespace chat
