#include "app/sign_in/thunks.h"

#include <algorithm>

#include "app/sign_in/CaptchaPage.h"
#include "base/Text.h"
#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/events/StorageKeys.h"
#include "common/http/Networking.h"
#include "common/http/PerformFetch.h"
#include "common/http/StatusCodes.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/session/Session.h"
#include "common/session/lastSaves.h"
#include "common/toasts/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {

using requests::CredentialType;

constexpr const char *SOMETHING_WENT_WRONG = "Authentication.Login.Response.SomethingWentWrong",
                     *SERVICE_UNAVAILABLE = "Authentication.Login.Response.ServiceUnavailable",
                     *TOO_MANY_ATTEMPTS = "Authentication.SignUp.Label.TooManyAttempts";

engine::Players& players() { return engine::current().host().players; }

CredentialType typeOf(const std::string& cvalue) {
  constexpr int SHORTEST_NUMBER = 7;
  if (cvalue.find('@') != std::string::npos) return CredentialType::Email;
  const bool isNumber = std::ranges::all_of(
      cvalue, [](char c) { return isDigit(c) || std::string_view("+-() ").find(c) != std::string_view::npos; });
  return isNumber && std::ranges::count_if(cvalue, isDigit) >= SHORTEST_NUMBER ? CredentialType::PhoneNumber
                                                                               : CredentialType::Username;
}

// Why the site has not let anybody in.
const char* reasonOf(LoginErrorCodes code, CredentialType type, const RequestFailure& failure) {
  using enum LoginErrorCodes;
  if (code == IncorrectCValueOrPassword || code == CValueAndPasswordRequired) {
    return type == CredentialType::Email         ? "Authentication.Login.Response.IncorrectEmailOrPassword"
           : type == CredentialType::PhoneNumber ? "Authentication.Login.Response.IncorrectPhoneOrPassword"
                                                 : "Authentication.Login.Response.IncorrectUsernamePassword";
  }
  if (code == Captcha) return "";
  if (code == MoreThanOneUsername) return "Authentication.Login.Response.MoreThanOneUsername";
  if (code == AccountNotVerified) return "Authentication.Login.Response.UnverifiedEmailLoginWithUsername";
  if (code == AccountLocked) return "Authentication.Login.Response.AccountLocked";
  if (code == TooManyAttempts) return TOO_MANY_ATTEMPTS;
  if (code == ServiceUnavailable) return SERVICE_UNAVAILABLE;
  return app::reasonOf(failure);
}

// What the first step has given lets nobody in any more, whatever the code: it has been used, or is too old.
bool hasExpired(const RequestFailure& failure) {
  const auto number = failure.ServiceError();
  return number == static_cast<int>(TwoStepErrorCodes::InvalidTicket) ||
         number == static_cast<int>(TwoStepErrorCodes::FeatureNotEnabled);
}

void beginAnew(kelta::Store& store) {
  thunks::ShowToast(
      store, {.toastType = ToastType::NetworkingError, .toastMessage = "Feature.Toast.NetworkingError.Unauthorized"});
  thunks::NavigateBackTo(store, AppPage::Login);
}

}  // namespace

const char* reasonOf(const Failure& failure) {
  const auto* const refusal = dynamic_cast<const RequestFailure*>(&failure);
  if (!refusal) return SOMETHING_WENT_WRONG;  // an answer that says nothing
  if (refusal->HttpError != HttpProblem::OK) return "Feature.Avatar.Message.NoNetworkConnection";
  return refusal->StatusCode == StatusCodes::TOO_MANY_REQUESTS     ? TOO_MANY_ATTEMPTS
         : refusal->StatusCode == StatusCodes::SERVICE_UNAVAILABLE ? SERVICE_UNAVAILABLE
                                                                   : SOMETHING_WENT_WRONG;
}

Promise<Done> thunks::LaunchAppParallel(kelta::Store& store) {
  auto& local = players().local;
  while (!local.get()) co_await local.changed;
  const engine::LocalPlayer player = *local.get();
  const bool isSignedIn = player.id != "0";
  store.dispatch(actions::SetAuthenticationStatus{isSignedIn ? LoginStatus::LOGGED_IN : LoginStatus::LOGGED_OUT});
  if (isSignedIn) {
    store.dispatch(actions::SetLocalUserId{player.id});
    ResetNavigationHistory(store, {makeRoute({{.name = firstPage()}})});
  } else if (flags::UniAppLoginUIEnabled() || flags::TelviLoginEnabled()) {
    // Alone in its route: the start-up page, if one could go back to it, would start nothing.
    const AppPage page = flags::UniAppLoginUIEnabled() ? AppPage::Landing : AppPage::TelviLoginWrapper;
    ResetNavigationHistory(store, {makeRoute({{.name = page}})});
  } else {
    NavigateDown(store, {.name = AppPage::LoginNative}, true);
  }
  co_return Done{};
}

Promise<Done> thunks::Welcome(Session& session) {
  while (session.state()[slices::Navigation].backNavigationDisableCounter > 0) co_await session.store.changed;
  if (session.state()[slices::AuthenticationStatus] == LoginStatus::LOGGED_OUT) (void)LaunchAppParallel(session.store);
  co_return Done{};
}

Promise<Done> thunks::Arrive(kelta::Store& store, UserId userId, std::string name, NotificationType news) {
  players().arrive({.id = userId, .name = std::move(name)});
  while (!players().local.get() || players().local.get()->id != userId) co_await players().local.changed;
  store.dispatch(actions::SetLoginResult{});  // with it goes the ticket of the second step
  broadcast(news);
  co_return Done{};
}

Promise<Done> thunks::ArriveByCookie(kelta::Store& store, const Networking& networking) {
  const AccountInfo account = co_await requests::GetAccountInfo(networking);
  co_return co_await Arrive(store, account.userId, account.username, NotificationType::DID_LOG_IN);
}

Promise<LoginResult> thunks::Login(kelta::Store& store, const Networking& networking, LoginAttempt attempt) {
  const CredentialType type = attempt.forceLoginByUsername ? CredentialType::Username : typeOf(attempt.cvalue);
  try {
    const LoginResult result =
        co_await requests::Login(networking, type, attempt.cvalue, attempt.password, attempt.captcha);
    if (!result.hasTwoStepData()) co_await Arrive(store, result.userId, result.userName, NotificationType::DID_LOG_IN);
    co_return result;
  } catch (const RequestFailure& failure) {
    const auto code = static_cast<LoginErrorCodes>(failure.ServiceError().value_or(-1));
    if (code == LoginErrorCodes::Captcha) {
      constexpr const char* NAMES[] = {"Username", "Email", "PhoneNumber"};
      CaptchaArguments arguments;
      arguments.captchaType = "login";
      arguments.cvalueType = NAMES[static_cast<int>(type)];
      arguments.cvalue = attempt.cvalue;
      arguments.captchaCallback = attempt.onCaptcha;
      arguments.backNavigationDisabledWhileLoading = true;
      NavigateDown(store, {.name = AppPage::CaptchaNative, .extraProps = share(std::move(arguments))}, true);
    }
    throw LoginFailure(code, reasonOf(code, type, failure), failure.StatusCode);
  } catch (const JsonError& failure) {  // an answer without a user
    throw LoginFailure({}, reasonOf(failure), {});
  }
}

Promise<Done> thunks::VerifyTwoStep(kelta::Store& store, const Networking& networking, std::string code,
                                    bool rememberDevice) {
  const LoginResult login = store.state()[slices::LoginResult];
  try {
    co_await requests::VerifyTwoStep(networking, login, std::move(code), rememberDevice);
  } catch (const RequestFailure& failure) {
    if (hasExpired(failure)) beginAnew(store);
    const auto number = failure.ServiceError();
    const auto is = [&](TwoStepErrorCodes reason) { return number == static_cast<int>(reason); };
    throw Failure(is(TwoStepErrorCodes::InvalidCode)       ? "Authentication.SignUp.Response.InvalidCode"
                  : is(TwoStepErrorCodes::TooManyAttempts) ? TOO_MANY_ATTEMPTS
                                                           : reasonOf(failure));
  }
  co_await Arrive(store, login.userId, login.userName, NotificationType::DID_LOG_IN);
  co_return Done{};
}

Promise<Done> thunks::ResendTwoStep(kelta::Store& store, const Networking& networking) {
  try {
    co_await requests::ResendTwoStep(networking, store.state()[slices::LoginResult]);
  } catch (const RequestFailure& failure) {
    hasExpired(failure) ? beginAnew(store)
                        : SetNetworkingErrorToast(store, failure);  // nobody waits for a code in vain
  }
  co_return Done{};
}

void thunks::EndSession(Session& session) {
  if (session.userId().empty()) return;
  endRequestSession(session);  // together with what it has stored: a page on the screen would fetch it anew
  ClearUserSpecificData(session.store);
  (void)LaunchAppParallel(session.store);
}

Promise<Done> thunks::Logout(kelta::Store&, Session& session) {
  if (session.userId().empty()) co_return Done{};  // word of who has left may come late
  co_await lastSaves(session);
  try {
    co_await requests::Logout(session.networking);
  } catch (const Failure&) {  // the session ends here all the same
  }
  for (const MemStorageKeys key : {MemStorageKeys::AuthenticatedCredentials, MemStorageKeys::AutoFillCredentials})
    engine::current().host().memory.remove(std::string(toText(key)));
  players().leave();
  while (players().local.get() && players().local.get()->id != "0") co_await players().local.changed;
  EndSession(session);
  broadcast(NotificationType::DID_LOG_OUT);
  co_return Done{};
}

Promise<Done> thunks::Leave(kelta::Store& store, Session& session) {
  session.wantToLeave();
  return Logout(store, session);
}

}  // namespace app
