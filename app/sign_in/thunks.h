#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "base/Promise.h"
#include "common/SharedNames.h"
#include "common/account/AuthenticationStates.h"
#include "common/account/requests.h"
#include "common/events/NotificationType.h"

SHARED_NAMES(app)

class Session;
namespace kelta {
class Store;
}

namespace app {

struct LoginFailure : Failure {
  LoginFailure(std::optional<LoginErrorCodes> code, std::string key, std::optional<int> httpStatus)
      : Failure("The log-in failed"), errorCode(code), errorKey(std::move(key)), status(httpStatus) {}
  std::optional<LoginErrorCodes> errorCode;  // `Captcha`: its page has opened, and calls back when it goes
  std::string errorKey;                      // of the text that says why; "" for none
  std::optional<int> status;                 // none: no server answered
};

struct LoginAttempt {
  std::string cvalue, password;  // a user's name, e-mail address or phone number
  bool forceLoginByUsername = false;
  std::optional<CaptchaData> captcha = {};
  Callback<void(bool success, const std::optional<CaptchaData>&)> onCaptcha = {};
};

// The key of the text that says why a request has come to nothing, when it is not one of its own reasons.
const char* reasonOf(const Failure& failure);

namespace thunks {

// Takes whoever is signed in from the present page into the app, and everybody else to the page where one signs in.
Promise<Done> LaunchAppParallel(kelta::Store& store);
// Leads in whom the host has named, once no page of the app is signing somebody in.
Promise<Done> Welcome(Session& session);

// Signs a user in, unless the result asks for a second step. Fails with a LoginFailure.
Promise<LoginResult> Login(kelta::Store& store, const Networking& networking, LoginAttempt attempt);

// The second step. Fails with a Failure whose message is the key of the text that says why. When only a new log-in
// helps, they lead back to it.
Promise<Done> VerifyTwoStep(kelta::Store& store, const Networking& networking, std::string code, bool rememberDevice);
Promise<Done> ResendTwoStep(kelta::Store& store, const Networking& networking);

// Whoever the site has signed in or up is here, too, from now on, and the host hears which it was.
Promise<Done> Arrive(kelta::Store& store, UserId userId, std::string name, NotificationType news);
// Where that has happened outside of the app, the site knows whose cookie it is.
Promise<Done> ArriveByCookie(kelta::Store& store, const Networking& networking);

// Signs the user out, here and on the site, once what they have changed is saved.
Promise<Done> Logout(kelta::Store& store, Session& session);
// The same by their own wish: they are not told, too, that their session has ended.
Promise<Done> Leave(kelta::Store& store, Session& session);

// The user has gone, by a log-out or because the host says so: nothing of them is left, and whoever is here now comes
// into the app or to where one signs in.
void EndSession(Session& session);

}  // namespace thunks

}  // namespace app
