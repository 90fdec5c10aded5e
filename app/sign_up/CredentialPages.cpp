#include "app/frame/Pages.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_up/SignUpCharacter.h"
#include "app/sign_up/SignUpLayout.h"
#include "app/sign_up/TextInputValidationWidget.h"
#include "app/sign_up/slices.h"
#include "app/sign_up/thunks.h"
#include "common/account/EventStreamConstants.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

struct CredentialPageProps {  // from the store
  std::string username = {};
  Birthday birthday = {};
  BundleId bundleId = {};
  int refusals = 0;
  bool operator==(const CredentialPageProps&) const = default;
};

void mapPage(const kelta::State& store, CredentialPageProps& props) {
  props.username = store[slices::SignUpInfo].SignUpUsername;
  props.bundleId = store[slices::SignUpInfo].SignUpSelectedBundleId;
  props.birthday = store[slices::SignUpInfo].SignUpBirthday.value_or(Birthday());
  props.refusals = store[slices::SignUpTries].refusals;
}

// The third step of the sign-up.
class UsernameSelectionPage : public Component<CredentialPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { mapPage(store, props); }

 private:
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }
  void init() override { _username = props.username; }
  void didMount() override { events::screenLoaded(stream(), words::Context::UsernameScreen); }

  void proceed(const std::string& username) {
    dispatch(actions::SetSignUpUsername{username});
    events::buttonClick(stream(), words::Context::UsernameScreen, words::Button::Continue);
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PasswordSelectionPage});
  }

  Element render() override {
    const auto focused = [this] {
      events::formInteraction(stream(), words::Context::UsernameScreen, words::Field::Username,
                              words::ActionType::Focus);
    };
    const Element widget = make<TextInputValidationWidget>(
        {.field = {.initialText = _username,  // who comes here again has chosen one
                   .placeholderKey = "Authentication.Login.Label.Username",
                   .check = checkUsername,
                   .validate =
                       [this](const std::string& typed) {
                         return validateUsername(service<Networking>(), typed, props.birthday);
                       },
                   .context = std::to_string(props.refusals)},
         .onContinue = [this](const std::string& username) { proceed(username); },
         .onFirstFocus = focused});
    return make<SignUpLayout>({.titleTextKey = "Authentication.SignUp.Heading.UsernamePage",
                               .paragraphTextKeys = {"Authentication.SignUp.Description.UsernamePage"},
                               .showDisclaimerLinks = true,
                               .widget = widget,
                               .character = make<SignUpSelectedCharacterWithName>({})});
  }

  std::string _username;
};

struct PasswordSelectionPageState {
  bool isSignUpInProgress = false;
  bool operator==(const PasswordSelectionPageState&) const = default;
};

// The last one. The password stands in its field and goes with the request, and is kept nowhere.
class PasswordSelectionPage : public Component<CredentialPageProps, PasswordSelectionPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { mapPage(store, props); }

 private:
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }
  void didMount() override { events::screenLoaded(stream(), words::Context::PasswordScreen); }

  void proceed(const std::string& password) {
    if (std::exchange(_isBusy, true)) return;
    engine::current().input().release();  // a captcha may follow
    setState(&PasswordSelectionPageState::isSignUpInProgress, true);
    events::buttonClick(stream(), words::Context::PasswordScreen, words::Button::Continue);
    run(signUp(password, {}));
  }
  void unlock() {
    _isBusy = false;
    setState(&PasswordSelectionPageState::isSignUpInProgress, false);
  }
  Promise<Done> signUp(std::string password, std::optional<CaptchaData> captcha) {
    const auto onCaptcha = whileThere(*this, [=, this](bool success, const std::optional<CaptchaData>& solved) {
      success ? run(signUp(password, solved)) : unlock();
    });
    try {
      const BackNavigationLock locked(service<kelta::Store>());
      co_await dispatch(thunks::SignUp, service<Networking>(),
                        thunks::SignUpAttempt{.account = {.username = props.username,
                                                          .password = password,
                                                          .birthday = props.birthday,
                                                          .bundleId = props.bundleId},
                                              .captcha = std::move(captcha),
                                              .onCaptcha = onCaptcha});
    } catch (const Failure&) {
      unlock();
    }
    co_return Done{};
  }

  Element render() override {
    const auto focused = [this] {
      events::formInteraction(stream(), words::Context::PasswordScreen, words::Field::Password,
                              words::ActionType::Focus);
    };
    const Element widget = make<TextInputValidationWidget>(
        {.field = {.isPassword = true,
                   .placeholderKey = "Authentication.Login.Label.Password",
                   .check = [this](const std::string& typed) { return checkPassword(props.username, typed); },
                   .validate =
                       [this](const std::string& typed) {
                         return validatePassword(service<Networking>(), props.username, typed);
                       },
                   .context = std::to_string(props.refusals)},
         .continueButtonKey = "Authentication.SignUp.Label.SignUp",
         .onContinue = [this](const std::string& password) { proceed(password); },
         .onFirstFocus = focused,
         .isContinuing = state.isSignUpInProgress});
    return make<SignUpLayout>({.titleTextKey = "Authentication.SignUp.Heading.PasswordPage",
                               .paragraphTextKeys = {"Authentication.SignUp.Description.PasswordPage",
                                                     "Authentication.SignUp.Description.VerificationPage"},
                               .showDisclaimerLinks = true,
                               .widget = widget,
                               .character = make<SignUpSelectedCharacterWithName>({}),
                               .disablePageInteraction = state.isSignUpInProgress});
  }

  bool _isBusy = false;
};

const PageEntry ENTRIES[] = {
    {AppPage::UsernameSelectionPage, [](const PageInfo&) { return InTheme("dark", make<UsernameSelectionPage>({})); }},
    {AppPage::PasswordSelectionPage, [](const PageInfo&) { return InTheme("dark", make<PasswordSelectionPage>({})); }}};

}  // namespace

}  // namespace app
