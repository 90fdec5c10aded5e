#include "app/sign_up/thunks.h"

#include "app/reports/counters.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_in/thunks.h"
#include "app/sign_up/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/thunks.h"
#include "common/toasts/thunks.h"
#include "packages/kelta/Store.h"

namespace app {

using thunks::SignUpAttempt, thunks::SignUpRoad;

namespace {

// The same for both versions of the service, which number some of their refusals differently.
struct Refusal {
  const char* textKey = nullptr;  // why; none: the status says it
  AppPage page = AppPage::None;   // the step that asked for it
  bool isCaptcha = false, isTaken = false;
};

template <class Codes>
Refusal refusalOf(Codes code) {
  switch (code) {
    case Codes::Captcha: return {.isCaptcha = true};
    case Codes::InvalidBirthdate: return {"Authentication.SignUp.Response.InvalidBirthday", AppPage::Birthday};
    case Codes::InvalidUsername:
      return {"Authentication.SignUp.Label.ErrorsWithUsername", AppPage::UsernameSelectionPage};
    case Codes::UsernameAlreadyTaken:
      return {"Authentication.SignUp.Response.UsernameTaken", AppPage::UsernameSelectionPage, false, true};
    case Codes::InvalidPassword:
      return {"Authentication.SignUp.Label.ErrorsWithPassword", AppPage::PasswordSelectionPage};
    case Codes::UsernameAndPasswordTheSame:
      return {"Authentication.SignUp.Response.PasswordMatchesUsername", AppPage::PasswordSelectionPage};
    case Codes::PasswordTooSimple:
      return {"Authentication.SignUp.Response.PasswordComplexity", AppPage::PasswordSelectionPage};
    default: return {};
  }
}

Refusal refusalOf(SignUpRoad road, int error) {
  const bool isInSteps = road == SignUpRoad::InSteps;
  if (isInSteps && error == static_cast<int>(SignUpErrorCodes::BundleIdNotValid))
    return {"Authentication.SignUp.Heading.SelectStartingAvatar", AppPage::CharacterSelectionPage};
  if (!isInSteps && error == static_cast<int>(SignUpV2ErrorCodes::TooManyAttempts))
    return {"Authentication.SignUp.Label.TooManyAttempts"};
  return isInSteps ? refusalOf(static_cast<SignUpErrorCodes>(error))
                   : refusalOf(static_cast<SignUpV2ErrorCodes>(error));
}

void countFailure(SignUpRoad road, int error, std::optional<int> status) {
  reportEphemeralCounter(AppSignupCounterNames::Failure);
  reportEphemeralCounter(road == SignUpRoad::InSteps
                             ? counterOfFailedSignUp(static_cast<SignUpErrorCodes>(error), status)
                             : counterOfFailedSignUp(static_cast<SignUpV2ErrorCodes>(error), status));
}

[[noreturn]] void refuse(kelta::Store& store, const Refusal& refusal) {
  thunks::ShowToast(store, {.toastType = ToastType::NetworkingError, .toastMessage = refusal.textKey});
  store.dispatch(actions::SignUpRefused{});
  thunks::NavigateBackTo(store, refusal.page);
  throw SignUpFailure(refusal.page);
}

// The account is there already: only the answer to the request that made it was lost.
Promise<bool> logInInstead(kelta::Store& store, const Networking& networking, SignUpAttempt attempt, Refusal taken) {
  try {
    const LoginResult login = co_await thunks::Login(store, networking,
                                                     {.cvalue = std::move(attempt.account.username),
                                                      .password = std::move(attempt.account.password),
                                                      .forceLoginByUsername = true,
                                                      .captcha = std::move(attempt.captcha),
                                                      .onCaptcha = std::move(attempt.onCaptcha)});
    if (login.hasTwoStepData()) refuse(store, taken);  // no new account asks for that
  } catch (const LoginFailure& failure) {
    if (failure.errorCode == LoginErrorCodes::Captcha) co_return false;
    if (failure.errorCode == LoginErrorCodes::IncorrectCValueOrPassword) refuse(store, taken);  // it is another's
    thunks::ShowToast(store, {.toastType = ToastType::NetworkingError, .toastMessage = failure.errorKey});
    throw SignUpFailure(AppPage::None);
  }
  co_return true;
}

}  // namespace

void thunks::SignUpRedirectToLandingPage(kelta::Store& store) {
  ResetNavigationHistory(store, {makeRoute({{.name = AppPage::Landing}})});
}

Promise<bool> thunks::SignUp(kelta::Store& store, const Networking& networking, SignUpAttempt attempt) {
  const auto request = attempt.road == SignUpRoad::InSteps ? requests::SignUp : requests::SignUpV2;
  const std::string name = attempt.account.username;
  UserId userId;
  Refusal refusal;
  try {
    userId = co_await request(networking, attempt.account, attempt.captcha);
  } catch (const Failure& failure) {
    const auto* const answer = dynamic_cast<const RequestFailure*>(&failure);
    const int error = answer ? answer->ServiceError().value_or(-1) : -1;
    countFailure(attempt.road, error, answer ? answer->StatusCode : std::nullopt);
    refusal = refusalOf(attempt.road, error);
    const bool isOwn = refusal.isTaken && !name.empty() && store.state()[slices::SignUpTries].unansweredName == name;
    if (refusal.textKey && !isOwn) refuse(store, refusal);
    if (!refusal.textKey && !refusal.isCaptcha) {
      if (!answer || answer->mayHaveBeenDone()) store.dispatch(actions::SignUpUnanswered{name});
      SetNetworkingErrorToast(store, failure);
      throw SignUpFailure(AppPage::None);
    }
  }
  if (refusal.isCaptcha) {
    CaptchaArguments arguments;
    arguments.captchaType = "signup";
    arguments.captchaCallback = std::move(attempt.onCaptcha);
    arguments.backNavigationDisabledWhileLoading = true;
    NavigateDown(store, {.name = AppPage::CaptchaNative, .extraProps = share(std::move(arguments))}, true);
    co_return false;
  }
  if (refusal.isTaken) {
    if (!co_await logInInstead(store, networking, std::move(attempt), refusal)) co_return false;
  } else {
    co_await Arrive(store, userId, name, NotificationType::DID_SIGN_UP);
  }
  reportEphemeralCounter(AppSignupCounterNames::Success);
  (void)LaunchAppParallel(store);
  co_return true;
}

}  // namespace app
