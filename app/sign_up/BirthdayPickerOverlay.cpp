#include "app/sign_up/BirthdayPickerOverlay.h"

#include "app/overlay/CentralOverlay.h"
#include "app/sign_up/BirthdayPicker.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "packages/vello/Animated.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/frames/Line.h"

namespace app {

using namespace vuxel;

namespace {

struct BirthdayPickerOverlayProps {
  Shared<BirthdayPickerArguments> arguments = {};
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const BirthdayPickerOverlayProps&) const = default;
};

struct BirthdayPickerOverlayState {
  Birthday birthday = firstBirthday();
  bool isOpen = false, isConfirmed = false;
  bool operator==(const BirthdayPickerOverlayState&) const = default;
};

// Rises from below the screen, and goes back there before it tells what was chosen.
class BirthdayPickerOverlay : public Component<BirthdayPickerOverlayProps, BirthdayPickerOverlayState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

 private:
  void init() override {
    setState(&BirthdayPickerOverlayState::birthday, props.arguments->initialBirthday.value_or(firstBirthday()));
  }
  void didMount() override { setState(&BirthdayPickerOverlayState::isOpen, true); }
  void close(bool isConfirmed) {
    if (!state.isOpen) return;
    setState([&](BirthdayPickerOverlayState& now) {
      now.isOpen = false;
      now.isConfirmed = isConfirmed;
    });
  }
  void rest() {
    if (state.isOpen) return;
    const auto chosen = state.isConfirmed ? std::optional(state.birthday) : std::nullopt;
    const Shared<BirthdayPickerArguments> arguments = props.arguments;
    dispatch(thunks::CloseCentralOverlay);
    arguments->onClose(chosen);
  }

  Element render() override {
    constexpr double HEADER = 48;
    const bool isWide = props.formFactor == FormFactor::WIDE;
    const double rested = isWide ? 0.5 : 1;
    const auto position = _way.to(state.isOpen ? 1 : 0).map([rested](double way) {
      return Length2(HALF, (way * rested + (1 - way) * 2) * WHOLE);
    });
    const Element closing =
        ImageButton({Size = 36, At = {12, HALF}, Activated = [this] { close(false); }},
                    {{"Icon", ImageLabel({Size = 27, At = HALF, Image = "UniApp/icons/navigation/close",
                                          ImageColor = theme().UIEmphasis})}});
    const Element title = TextLabel({textLook(font().Header1, theme().TextEmphasis),
                                     Text = text("Authentication.SignUp.Label.Birthday"), Size = WHOLE});
    const Element picker = make<BirthdayPicker>({.birthday = state.birthday, .onChanged = [this](const Birthday& date) {
                                                   setState(&BirthdayPickerOverlayState::birthday, date);
                                                 }});
    const Element confirm =
        make<widgets::GenericTextButton>({.themeSettings = widgets::SystemPrimaryButtonRetheme(),
                                          .text = text("Authentication.SignUp.Label.ConfirmBirthday"),
                                          .onActivated = [this] { close(true); },
                                          .attributes = {Size = {WHOLE, 36}}});
    return ImageLabel({buttonFill(theme().BackgroundUIDefault), Active = true, Size = {WHOLE, 0}, FitContent = Axis::Y,
                       MaxSize = {isWide ? 540.0 : 10000.0, 10000}, AnchorPoint = {0.5, rested}, Position = position,
                       Layout = Arrange::List},
                      {{"Header", Frame({Size = {WHOLE, HEADER}}, {{"Title", title}, {"Close", closing}})},
                       {"Line", widgets::Line()},
                       {"Content", Column({Padding = 20, Gap = 20}, {{"Picker", picker}, {"Confirm", confirm}})}});
  }

  vello::Animated _way{{.frequency = 3}, [this] { rest(); }};
};

const OverlayEntry SIGN_UP_BIRTHDAY_PICKER_OVERLAY(
    OverlayType::SignUpBirthdayPickerOverlay, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
      const auto given = as<BirthdayPickerArguments>(arguments);
      return given ? InTheme("dark", make<BirthdayPickerOverlay>({.arguments = given})) : nothing;
    });

}  // namespace

}  // namespace app
