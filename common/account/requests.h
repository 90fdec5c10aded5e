#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/Ids.h"
#include "common/account/AuthenticationStates.h"
#include "common/account/DevSub.h"
#include "common/account/LoginResult.h"
#include "common/account/PurchaseProduct.h"
#include "common/account/SignUpInfo.h"
#include "common/http/PageCursor.h"

class Networking;

struct CaptchaData {  // of a solved captcha
  std::string captchaToken = {}, captchaProvider = {};
};

struct NewAccount {
  std::string username, password;
  Birthday birthday = {};
  UserGender gender = UserGender::Unknown;  // only the sign-up on one page asks
  BundleId bundleId = {};                   // only the sign-up in steps does
};

struct AccountInfo {
  UserId userId;
  std::string username, displayName;
};

struct UserLocales {  // "en_us"
  std::string signupAndLogin, generalExperience, ugc;
};

struct SiteAlert {
  std::optional<std::string> text;
  bool isVisible = false;
};

// What carries a secret is sent once, and neither its address nor its body is ever logged.
namespace requests {

// Signing in and out.
enum class CredentialType { Username, Email, PhoneNumber };
Promise<LoginResult> Login(const Networking& networking, CredentialType ctype, std::string cvalue, std::string password,
                           std::optional<CaptchaData> captcha);
Promise<Done> ResendTwoStep(const Networking& networking, LoginResult login);
Promise<Done> VerifyTwoStep(const Networking& networking, LoginResult login, std::string code, bool rememberDevice);
Promise<Done> Logout(const Networking& networking);

// Signing up. What is wrong with a name or a password comes as names of UsernameIssue and PasswordIssue.
Promise<UserId> SignUp(const Networking& networking, NewAccount account, std::optional<CaptchaData> captcha);
Promise<UserId> SignUpV2(const Networking& networking, NewAccount account, std::optional<CaptchaData> captcha);
Promise<std::vector<std::string>> GetUsernameValid(
    const Networking& networking, std::string username, Birthday birthday,
    UsernameValidationContext context = UsernameValidationContext::Unknown);
Promise<std::vector<std::string>> GetPasswordValid(const Networking& networking, std::string username,
                                                   std::string password);
Promise<std::vector<SignUpBundle>> GetSignUpBundles(const Networking& networking);
Promise<AvatarDescription> GetOutfit(const Networking& networking, std::string outfitId);
Promise<std::vector<CountryCode>> GetCountryCodes(const Networking& networking);
// Each gives what the next step needs: the challenge's id, then the voucher.
Promise<std::string> VerifiedSignUpChallenge(const Networking& networking, VerificationDeliveryType deliveryMethod,
                                             std::string deliveryTarget);
Promise<std::string> VerifiedSignUpVoucher(const Networking& networking, std::string challenge, std::string code);

// The account.
Promise<AccountInfo> GetAccountInfo(const Networking& networking);
Promise<UserLocales> GetLocale(const Networking& networking);  // for the device's language
Promise<bool> IsEmailVerified(const Networking& networking);
Promise<bool> IsPasswordValid(const Networking& networking);
Promise<std::string> FetchTheme(const Networking& networking, UserId userId);  // the name of the user's theme
Promise<double> EconomyGetCurrency(const Networking& networking, UserId userId);
Promise<int> GetFriendRequestsCount(const Networking& networking);
Promise<int> GetUnreadMessageCount(const Networking& networking);
Promise<int> GetUnreadNotificationCount(const Networking& networking);
Promise<SiteAlert> AlertsGetAlertInfo(const Networking& networking);
Promise<Done> AntiAddictionPostMessageRead(const Networking& networking, std::string messageId);
Promise<Done> PostRegisterAppPresence(const Networking& networking, std::string_view location);

// Purchases and subscriptions.
Promise<::PurchaseProduct> PurchaseProduct(const Networking& networking, std::int64_t productId, PurchaseDetail detail);
struct DevSubsPage {
  std::vector<DevSub> devSubs;
  std::string nextPageCursor;
};
Promise<DevSubsPage> GetDevSubs(const Networking& networking, UserId userId, DevSubStatus status, PageCursor at);
Promise<Done> DevSubsPatchDevSub(const Networking& networking, std::string subscriptionId, bool isAutoRenewing);

}  // namespace requests
