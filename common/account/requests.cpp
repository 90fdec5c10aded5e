#include "common/account/requests.h"

#include "common/account/AvatarDescription.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "common/http/UrlBuilder.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

RequestOptions body(const Json& record) { return {.postBody = record.dump()}; }

RequestOptions once(Json::Record members) {  // never sent again: what it asks for must not happen twice
  std::erase_if(members, [](const Json::Member& member) { return member.second.isNull(); });
  RequestOptions options = body(Json::record(std::move(members)));
  options.maxRetryCount = 0;
  return options;
}

RequestOptions onceUnread(Json::Record members) {  // an answer without a word will do
  RequestOptions options = once(std::move(members));
  options.mayBeEmpty = true;
  return options;
}

std::string auth(const char* path) { return Url().AUTH_URL + path; }

Json::Record withCaptcha(Json::Record members, const std::optional<CaptchaData>& captcha) {
  if (!captcha || !flags::UsingNewCaptchaApi()) return members;
  if (!captcha->captchaToken.empty()) members.emplace_back("captchaToken", captcha->captchaToken);
  if (!captcha->captchaProvider.empty()) members.emplace_back("captchaProvider", captcha->captchaProvider);
  return members;
}

int countIn(const HttpResponse& response, std::string_view name) {
  return static_cast<int>(response.responseBody[name].integer().value_or(0));
}

std::vector<std::string> issuesIn(const HttpResponse& response) {
  return recordsIn(response.responseBody["issues"], [](const Json& issue) { return issue.text().value_or(""); });
}

// Whoever wants a badge repeats the request, as long as nobody has asked for a newer one.
Request askForBadge(const Networking& networking, std::string address) {
  return networking.request(std::move(address), "GET", {.maxRetryCount = 0});
}

}  // namespace

namespace requests {

Promise<LoginResult> Login(const Networking& networking, CredentialType ctype, std::string cvalue, std::string password,
                           std::optional<CaptchaData> captcha) {
  const char* const type = ctype == CredentialType::Username ? "Username"
                           : ctype == CredentialType::Email  ? "Email"
                                                             : "PhoneNumber";
  const HttpResponse response = co_await networking.request(
      auth("v1/login"), "POST",
      once(withCaptcha({{"ctype", type}, {"cvalue", cvalue}, {"password", password}}, captcha)));
  co_return LoginResult::fromJsonData(response.responseBody);
}

Promise<Done> ResendTwoStep(const Networking& networking, LoginResult login) {
  const std::string ticket = login.twoStepVerificationData.value_or(TwoStepVerificationData()).ticket;
  co_await networking.request(auth("v1/twostepverification/resend"), "POST",
                              onceUnread({{"username", login.userName}, {"ticket", ticket}, {"actionType", "Login"}}));
  co_return Done{};
}

Promise<Done> VerifyTwoStep(const Networking& networking, LoginResult login, std::string code, bool rememberDevice) {
  const std::string ticket = login.twoStepVerificationData.value_or(TwoStepVerificationData()).ticket;
  co_await networking.request(auth("v1/twostepverification/verify"), "POST",
                              onceUnread({{"username", login.userName},
                                          {"ticket", ticket},
                                          {"code", code},
                                          {"rememberDevice", rememberDevice},
                                          {"actionType", "Login"}}));
  co_return Done{};
}

Promise<Done> Logout(const Networking& networking) {
  RequestOptions options = once({});
  options.postBody = "";
  options.timeout = 4000;  // somebody waits for it, and is out then in any case
  co_await networking.request(auth("v1/logout"), "POST", std::move(options));
  co_return Done{};
}

Promise<UserId> SignUp(const Networking& networking, NewAccount account, std::optional<CaptchaData> captcha) {
  const HttpResponse response =
      co_await networking.request(auth("v3/signup"), "POST",
                                  once(withCaptcha({{"username", account.username},
                                                    {"password", account.password},
                                                    {"birthdate", account.birthday.FormatForEndpoint()},
                                                    {"bundleId", account.bundleId}},
                                                   captcha)));
  co_return idIn(response.responseBody, "userId");
}

Promise<UserId> SignUpV2(const Networking& networking, NewAccount account, std::optional<CaptchaData> captcha) {
  const HttpResponse response =
      co_await networking.request(auth("v2/signup"), "POST",
                                  once(withCaptcha({{"username", account.username},
                                                    {"password", account.password},
                                                    {"gender", toText(account.gender)},
                                                    {"birthday", account.birthday.FormatForEndpoint()},
                                                    {"isTosAgreementBoxChecked", true}},
                                                   captcha)));
  co_return idIn(response.responseBody, "userId");
}

Promise<std::vector<std::string>> GetUsernameValid(const Networking& networking, std::string username,
                                                   Birthday birthday, UsernameValidationContext context) {
  const std::string address =
      auth("v2/usernames/validate?") + makeQueryString({{"request.username", username},
                                                        {"request.birthday", birthday.FormatForEndpoint()},
                                                        {"request.context", std::string(toText(context))}});
  co_return issuesIn(co_await networking.request(address, "GET", {.maxRetryCount = 0}));
}

Promise<std::vector<std::string>> GetPasswordValid(const Networking& networking, std::string username,
                                                   std::string password) {
  co_return issuesIn(co_await networking.request(auth("v2/passwords/validate"), "POST",
                                                 once({{"username", username}, {"password", password}})));
}

Promise<std::vector<SignUpBundle>> GetSignUpBundles(const Networking& networking) {
  const HttpResponse response = co_await networking.request(auth("v3/signup/bundles"));
  co_return recordsIn(response.responseBody["data"], [](const Json& entry) {
    return SignUpBundle{idIn(entry, "bundleId"), idIn(entry, "userOutfitId")};
  });
}

Promise<AvatarDescription> GetOutfit(const Networking& networking, std::string outfitId) {
  const HttpResponse response =
      co_await networking.request(Url().AVATAR_URL + "v1/outfits/" + encodeUri(outfitId) + "/details");
  co_return fromOutfitDetailsWebApi(response.responseBody);
}

Promise<std::vector<CountryCode>> GetCountryCodes(const Networking& networking) {
  const HttpResponse response = co_await networking.request(Url().API_URL + "v1/countries/phone-prefix-list");
  co_return recordsIn(response.responseBody, [](const Json& entry) {
    return CountryCode{textIfAny(entry, "name"), textIfAny(entry, "code"), textIfAny(entry, "prefix"),
                       textIfAny(entry, "localizedName")};
  });
}

Promise<std::string> VerifiedSignUpChallenge(const Networking& networking, VerificationDeliveryType deliveryMethod,
                                             std::string deliveryTarget) {
  const HttpResponse response = co_await networking.request(
      auth("v2/verified-signup/challenge"), "POST",
      body(Json::record({{"deliveryMethod", toText(deliveryMethod)}, {"deliveryTarget", deliveryTarget}})));
  co_return textIn(response.responseBody, "challenge");
}

Promise<std::string> VerifiedSignUpVoucher(const Networking& networking, std::string challenge, std::string code) {
  const HttpResponse response = co_await networking.request(
      auth("v2/verified-signup/voucher"), "POST", body(Json::record({{"challenge", challenge}, {"code", code}})));
  co_return textIn(response.responseBody, "voucher");
}

Promise<AccountInfo> GetAccountInfo(const Networking& networking) {
  const Json reply =
      (co_await networking.request(Url().API_URL + "users/account-info", "GET", {.maxRetryCount = 0})).responseBody;
  co_return AccountInfo{.userId = idIn(reply, "userId"),
                        .username = textIfAny(reply, "username"),
                        .displayName = textIfAny(reply, "displayName")};
}

Promise<UserLocales> GetLocale(const Networking& networking) {
  const std::string& system = engine::current().host().locale.system;
  const HttpResponse response =
      co_await networking.request(Url().LOCALE + "v1/locales/user-localization-locus-supported-locales", "GET",
                                  {.headers = {{"Accept-Language", system}}});
  const auto locale = [&](std::string_view use) { return response.responseBody[use]["locale"].text().value_or(""); };
  co_return UserLocales{locale("signupAndLogin"), locale("generalExperience"), locale("ugc")};
}

Promise<bool> IsEmailVerified(const Networking& networking) {
  const HttpResponse response = co_await askForBadge(networking, Url().ACCOUNT_SETTINGS_URL + "v1/email");
  co_return response.responseBody["verified"].boolean().value_or(false);
}

Promise<bool> IsPasswordValid(const Networking& networking) {
  const HttpResponse response = co_await askForBadge(networking, auth("v2/passwords/current-status"));
  co_return response.responseBody["valid"].boolean().value_or(true);
}

Promise<std::string> FetchTheme(const Networking& networking, UserId userId) {
  const HttpResponse response =
      co_await networking.request(Url().ACCOUNT_SETTINGS_URL + "v1/themes/User/" + encodeUri(userId));
  co_return textIn(response.responseBody, "themeType");
}

Promise<double> EconomyGetCurrency(const Networking& networking, UserId userId) {
  const HttpResponse response =
      co_await networking.request(Url().ECONOMY_URL + "v1/users/" + encodeUri(userId) + "/currency");
  const auto balance = response.responseBody["tokka"].number();
  if (!balance) throw JsonError("The reply has no balance");
  co_return *balance;
}

Promise<int> GetFriendRequestsCount(const Networking& networking) {
  co_return countIn(co_await askForBadge(networking, Url().FRIEND_URL + "/user/friend-requests/count"), "count");
}

Promise<int> GetUnreadMessageCount(const Networking& networking) {
  co_return countIn(co_await askForBadge(networking, Url().API_URL + "incoming-items/counts"), "unreadMessageCount");
}

Promise<int> GetUnreadNotificationCount(const Networking& networking) {
  co_return countIn(co_await askForBadge(networking, Url().NOTIFICATION_URL + "v2/stream-notifications/unread-count"),
                    "unreadNotifications");
}

Promise<SiteAlert> AlertsGetAlertInfo(const Networking& networking) {
  const HttpResponse response = co_await networking.request(Url().API_URL + "alerts/alert-info");
  co_return SiteAlert{response.responseBody["Text"].text(),
                      response.responseBody["IsVisible"].boolean().value_or(false)};
}

Promise<Done> AntiAddictionPostMessageRead(const Networking& networking, std::string messageId) {
  co_await networking.request(
      Url().APIS_RCS_URL + "screen-time-api/v1/messages/mark-read?" + makeQueryString({{"messageId", messageId}}),
      "POST", {.postBody = ""});
  co_return Done{};
}

Promise<Done> PostRegisterAppPresence(const Networking& networking, std::string_view location) {
  RequestOptions options = once({{"location", location}});
  co_await networking.request(Url().PRESENCE_URL + "/presence/register-app-presence", "POST", std::move(options));
  co_return Done{};
}

Promise<::PurchaseProduct> PurchaseProduct(const Networking& networking, std::int64_t productId,
                                           PurchaseDetail detail) {
  constexpr int TOKKA = 1;
  const auto written = [&detail](std::int64_t number) {
    return detail.isOfCatalog ? Json(std::to_string(number)) : Json(number);
  };
  const HttpResponse response =
      co_await networking.request(Url().ECONOMY_URL + "v1/purchases/products/" + std::to_string(productId), "POST",
                                  once({{"expectedCurrency", TOKKA},
                                        {"expectedPrice", written(detail.expectedPrice)},
                                        {"expectedSellerId", written(detail.expectedSellerId)},
                                        {"userAssetId", detail.userAssetId.empty() ? Json() : detail.userAssetId}}));
  co_return ::PurchaseProduct::fromJsonData(response.responseBody);
}

Promise<DevSubsPage> GetDevSubs(const Networking& networking, UserId userId, DevSubStatus status, PageCursor at) {
  const std::string address =
      UrlBuilder::build("apis:developer-subscriptions/v1/subscriptions?{userId}&{status}&{includeLookupData}&{cursor|}",
                        {{"userId", userId},
                         {"status", std::string(toText(status))},
                         {"includeLookupData", "true"},
                         {"cursor", at.text()}});
  const HttpResponse response = co_await networking.request(address);
  co_return DevSubsPage{recordsIn(response.responseBody["data"], DevSub::fromJsonData),
                        textIfAny(response.responseBody, "nextPageCursor")};
}

Promise<Done> DevSubsPatchDevSub(const Networking& networking, std::string subscriptionId, bool isAutoRenewing) {
  RequestOptions options = body(Json::record({{"isAutoRenewing", isAutoRenewing}}));
  options.maxRetryCount = 1;  // the app shows the wish as fulfilled: that it isn't must be told soon
  co_await networking.request(Url().APIS_URL + "developer-subscriptions/v1/subscriptions/" + encodeUri(subscriptionId),
                              "PATCH", std::move(options));
  co_return Done{};
}

}  // namespace requests
