#include <algorithm>

#include "app/frame/Pages.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_in/DisclaimerLinks.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "app/sign_up/BirthdayPickerOverlay.h"
#include "app/sign_up/DateHelper.h"
#include "app/sign_up/SignUpLayout.h"
#include "app/sign_up/ValidatedTextField.h"
#include "app/sign_up/slices.h"
#include "app/sign_up/thunks.h"
#include "common/account/EventStreamConstants.h"
#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Editing.h"
#include "engine/input/Input.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"
#include "widgets/frames/Line.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

constexpr std::string_view CONTEXT = words::Context::SinglePageSignUpScreen;
constexpr double TITLE = 32;  // above a field

struct SinglePageSignUpProps {  // from the store
  FormFactor formFactor = FormFactor::UNKNOWN;
  double bottomInset = 0;
  int refusals = 0;
  bool isAskingForBirthday = false;
  bool operator==(const SinglePageSignUpProps&) const = default;
};

struct SinglePageSignUpState {
  std::optional<Birthday> birthday = {};
  InputValidation username = {}, password = {};
  UserGender gender = UserGender::Unknown;
  bool isSignUpInProgress = false;
  bool operator==(const SinglePageSignUpState&) const = default;
};

// The whole sign-up at once.
class SinglePageSignUp : public Component<SinglePageSignUpProps, SinglePageSignUpState> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.formFactor = store[slices::FormFactor];
    props.bottomInset = store[slices::GlobalGuiInset].bottom;
    props.refusals = store[slices::SignUpTries].refusals;
    props.isAskingForBirthday = store[slices::CentralOverlay].type == OverlayType::SignUpBirthdayPickerOverlay;
  }

 private:
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }
  void report(std::string_view button) const { events::buttonClick(stream(), CONTEXT, button); }
  void didMount() override { events::screenLoaded(stream(), CONTEXT); }

  bool canSignUp() const {  // the site has the last word on what was typed
    const bool needsGender = engine::current().host().device.kind == engine::Platform::Android;
    return state.birthday && !state.username.input.empty() && !state.password.input.empty() &&
           (!needsGender || state.gender != UserGender::Unknown);
  }
  void askForBirthday() {
    events::formInteraction(stream(), CONTEXT, words::Field::Birthday, words::ActionType::Focus);
    BirthdayPickerArguments arguments;
    arguments.initialBirthday = state.birthday;
    arguments.onClose = [this](const std::optional<Birthday>& chosen) {
      if (!chosen) return;
      report(words::Button::ConfirmBirthday);
      setState(&SinglePageSignUpState::birthday, chosen);
    };
    dispatch(actions::SetCentralOverlay{OverlayType::SignUpBirthdayPickerOverlay, share(std::move(arguments))});
  }
  void choose(UserGender gender) {
    report(gender == UserGender::Male ? words::Button::GenderMale : words::Button::GenderFemale);
    setState(&SinglePageSignUpState::gender, gender == state.gender ? UserGender::Unknown : gender);
  }

  // Which names are free to take depends on the age.
  Promise<InputValidation> validate(std::string typed) const {
    if (state.birthday) co_return co_await validateUsername(service<Networking>(), typed, *state.birthday);
    co_return checkUsername(typed);
  }

  static engine::InputService& input() { return engine::current().input(); }
  void next(const ObjectRef& box, std::string_view button) const {
    box ? input().focus(*box) : input().release();
    report(button);
  }

  void proceed() {
    if (!canSignUp() || std::exchange(_isBusy, true)) return;
    report(words::Button::SignUp);
    setState(&SinglePageSignUpState::isSignUpInProgress, true);
    run(signUp({}));
  }
  void unlock() {
    _isBusy = false;
    setState(&SinglePageSignUpState::isSignUpInProgress, false);
  }
  Promise<Done> signUp(std::optional<CaptchaData> captcha) {
    const auto onCaptcha = whileThere(*this, [this](bool success, const std::optional<CaptchaData>& solved) {
      success ? run(signUp(solved)) : unlock();
    });
    try {
      const BackNavigationLock locked(service<kelta::Store>());
      co_await dispatch(thunks::SignUp, service<Networking>(),
                        thunks::SignUpAttempt{.account = {.username = state.username.input,
                                                          .password = state.password.input,
                                                          .birthday = *state.birthday,
                                                          .gender = state.gender},
                                              .road = thunks::SignUpRoad::OnOnePage,
                                              .captcha = std::move(captcha),
                                              .onCaptcha = onCaptcha});
    } catch (const SignUpFailure& failure) {
      unlock();
      const ObjectRef box = failure.page == AppPage::UsernameSelectionPage   ? _username
                            : failure.page == AppPage::PasswordSelectionPage ? _password
                                                                             : ObjectRef();
      if (box) input().focus(*box);
    }
    co_return Done{};
  }

  static Element titled(const char* key, Element control) {
    const Element title = TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), Text = text(key),
                                     Size = {WHOLE, 18}, TextXAlignment = Align::Start});
    return Column({Gap = 5}, {{"Title", title}, {"Control", std::move(control)}});
  }

  Element renderBirthday() {
    std::string shown = text("CommonUI.Controls.Birthdaypicker.Label.Date");
    if (state.birthday) {
      const std::string parts[] = {
          text(DateHelper::monthKey(state.birthday->Month)),
          std::to_string(state.birthday->Day) + text("CommonUI.Controls.Birthdaypicker.Label.DayAffix"),
          std::to_string(state.birthday->Year) + text("CommonUI.Controls.Birthdaypicker.Label.YearAffix")};
      shown.clear();
      for (const TimeUnit unit : DateHelper::order(localization().GetLocale())) {
        const std::string& part = parts[unit == TimeUnit::Months ? 0 : unit == TimeUnit::Days ? 1 : 2];
        shown += (shown.empty() ? "" : " ") + part;
      }
    }
    const Color color = state.birthday ? theme().TextDefault : theme().UIDefault;
    const Element words = TextLabel({textLook(font().Body, color), Text = shown, TextXAlignment = Align::Start,
                                     Position = {12, 0}, Size = {WHOLE - 48, WHOLE}});
    const bool isOpen = props.isAskingForBirthday;
    const Element icon = ImageLabel({Size = 16, At = {WHOLE - 12, HALF}, Image = "UniApp/icons/more_events",
                                     ImageColor = isOpen ? theme().TextDefault : theme().UIDefault});
    const Element border = AuthStatefulRoundCornerBorder(isOpen ? BorderState::Focused : BorderState::Default);
    return titled("Authentication.SignUp.Label.Birthday",
                  ImageButton({buttonFill(theme().BackgroundUIContrast), Size = {WHOLE, 36}, PressTint = false,
                               Activated = [this] { askForBirthday(); }},
                              {{"Text", words}, {"Icon", icon}, {"Border", border}}));
  }

  Element renderGender() {
    const auto half = [this](UserGender gender, const char* icon, const char* chosenIcon, const char* image,
                             const Length& width) {
      const bool isChosen = state.gender == gender;
      const Element sign = ImageLabel(
          {Size = 0.64 * WHOLE, At = HALF, ScaleType = PictureFit::Fit, Image = isChosen ? chosenIcon : icon});
      return ImageButton({Image = image, SliceCenter = {9, 9, 10, 10},
                          ImageColor = isChosen ? theme().UIEmphasis : theme().BackgroundContrast,
                          Size = {width, WHOLE}, PressTint = false, Activated = [=, this] { choose(gender); }},
                         {{"Icon", sign}});
    };
    const Element halves =
        Row({Size = WHOLE, Gap = 1},
            {{"Female", half(UserGender::Female, "UniApp/icons/gender_female", "UniApp/icons/gender_female_selected",
                             "UniApp/buttons/buttonLeftFill", HALF)},
             {"Male", half(UserGender::Male, "UniApp/icons/gender_male", "UniApp/icons/gender_male_selected",
                           "UniApp/buttons/buttonRightFill", HALF - 1)}});
    return titled("Authentication.SignUp.Label.Gender",
                  ImageLabel({buttonFill(theme().SecondaryDefault), Size = {WHOLE, 48}},
                             {{"Halves", halves},
                              {"Border", ImageLabel({buttonStroke(theme().SecondaryDefault), Size = WHOLE})}}));
  }

  Element renderRows() {
    const std::string birthday = state.birthday ? state.birthday->FormatForEndpoint() : "";
    const std::string refusals = " " + std::to_string(props.refusals);
    // Once a tap has ended where it began, and all rows stand where they shall.
    const auto show = [this] { later([] { showFocused(TITLE); }); };
    const auto focused = [=, this](std::string_view field) {
      show();
      events::formInteraction(stream(), CONTEXT, field, words::ActionType::Focus);
    };
    const Element username = make<ValidatedTextField>(
        {.placeholderKey = "Authentication.Login.Label.Username",
         .summaryKey = state.birthday ? "Authentication.SignUp.Label.ErrorsWithUsername"
                                      : "Authentication.SignUp.Response.BirthdayMustBeSetFirst",
         .isWaiting = !state.birthday,
         .check = checkUsername,
         .validate = [this](const std::string& typed) { return validate(typed); },
         .context = birthday + refusals,
         .onChanged = [this](const InputValidation& now) { setState(&SinglePageSignUpState::username, now); },
         .onFocus = [=] { focused(words::Field::Username); },
         .onReturn = [this] { next(_password, words::Button::UsernameNext); },
         .input = _username});
    const Element password = make<ValidatedTextField>(
        {.isPassword = true,
         .placeholderKey = "Authentication.Login.Label.Password",
         .summaryKey = "Authentication.SignUp.Label.ErrorsWithPassword",
         .check = [this](const std::string& typed) { return checkPassword(state.username.input, typed); },
         .validate =
             [this](const std::string& typed) {
               return validatePassword(service<Networking>(), state.username.input, typed);
             },
         .context = state.username.input + refusals,
         .onChanged = [this](const InputValidation& now) { setState(&SinglePageSignUpState::password, now); },
         .onFocus = [=] { focused(words::Field::Password); },
         .onReturn = [this] { next({}, words::Button::PasswordNext); },
         .input = _password});
    const Element button = make<widgets::GenericTextButton>({.themeSettings = appTheme().ContextPrimaryButton,
                                                             .text = text("Authentication.SignUp.Label.SignUp"),
                                                             .isDisabled = !canSignUp(),
                                                             .isLoading = state.isSignUpInProgress,
                                                             .onActivated = [this] { proceed(); },
                                                             .attributes = {Size = {WHOLE, 44}}});
    return ScrollingFrame(
        {changed(SizeOnScreen) = show, changed(CanvasExtent) = show, Position = {0, 49}, Size = {WHOLE, WHOLE - 49},
         FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Layout = Arrange::List, Gap = 16,
         Padding = 24, HorizontalAlignment = Align::Center},
        {{"Birthday", renderBirthday()},
         {"Username", titled("Authentication.Login.Label.Username", username)},
         {"Password", titled("CommonUI.Messages.Label.Password", password)},
         {"Gender", renderGender()},
         {"SignUp", button},
         {"Note", TitleAndParagraph("", {"Authentication.SignUp.Description.VerificationPage"}, true,
                                    {TextXAlignment = Align::Center})},
         {"Links", DisclaimerLinks()}});
  }

  Element render() override {
    const bool isWide = props.formFactor == FormFactor::WIDE;
    const double hidden = widgets::coveredByKeyboard(props.bottomInset);
    const double above = isWide && hidden == 0 ? 24 : 0, below = isWide ? (hidden > 0 ? hidden + 10 : 24) : hidden;
    const Element title = TextLabel({textLook(font().Header1, theme().TextEmphasis),
                                     Text = text("Authentication.SignUp.Label.SignUp"), Size = WHOLE});
    const Element close =
        ImageButton({Size = 36, At = {12, HALF}, Activated = [this] { dispatch(thunks::NavigateBack); }},
                    {{"Icon", ImageLabel({Size = 27, At = HALF, Image = "UniApp/icons/navigation/close",
                                          ImageColor = theme().UIEmphasis})}});
    const Element card = ImageLabel(
        {buttonFill(theme().BackgroundDefault), Active = true, ClipsDescendants = true, AnchorPoint = {0.5, 0},
         Position = {HALF, above}, Size = {WHOLE, WHOLE - above - below}, MaxSize = {540, 1080}},
        {{"Header", Frame({Size = {WHOLE, 48}}, {{"Title", title}, {"Close", close}})},
         {"Line", widgets::Line({Position = {0, 48}})},
         {"Rows", renderRows()}});
    const Element grid = Frame(
        {Size = WHOLE}, {{"Grid", BackgroundFill("kvrasset://textures/ui/UniApp/graphic/Auth/GridBackground.jpg")},
                         {"Mask", Frame({Size = WHOLE, BackgroundColor = Color(Color(), 0.5)})}});
    const Element sink = ImageButton({Size = WHOLE, PressTint = false});
    return make<widgets::FullscreenPageWithSafeArea>(
        {.background = theme().BackgroundDefault,
         .fullscreenBackground = isWide ? grid : nothing,
         .includeStatusBar = true,
         .children = {{"Card", card}, {"Sink", state.isSignUpInProgress ? sink : nothing}}});
  }
  void init() override {
    listen(input().began, [this](const Input& pressed, bool) {
      if (pressed.kind != InputKind::Key || pressed.key != KeyCode::Tab || !_username || !_password) return;
      const ObjectRef focused = input().focusedBox();
      if (focused == _username || focused == _password)
        input().editing().beginSelected(focused == _username ? *_password : *_username);
    });
    widgets::followKeyboard(*this);
  }

  const ObjectRef _username = ObjectRef::slot(), _password = ObjectRef::slot();
  bool _isBusy = false;
};

const PageEntry SINGLE_PAGE_SIGN_UP(AppPage::SinglePageSignUp,
                                    [](const PageInfo&) { return InTheme("dark", make<SinglePageSignUp>({})); });

}  // namespace

}  // namespace app
