#include "shell/account/requests.h"

#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"

namespace shell {

namespace {

Promise<std::optional<double>> amountAt(const Networking& networking, std::string path, std::string name) {
  try {
    const HttpResponse response = co_await networking.request(Url().API_URL + path);
    co_return response.responseBody[name].number();
  } catch (const Failure&) {
    co_return std::nullopt;
  }
}

Verdict verdictIn(const HttpResponse& response, std::string_view isValid, std::string_view reason) {
  return {response.responseBody[isValid].boolean(), textIfAny(response.responseBody, reason)};
}

}  // namespace

Promise<Verdict> requests::CheckUsername(const Networking& networking, std::string username) {
  const std::string query = "is-username-valid?" + makeQueryString({{"username", username}});
  if (flags::XboxUseNewValidUsernameCheck2()) {
    const std::string address = Url().service("accountsettings") + "v1/xbox/" + query;
    co_return verdictIn(co_await networking.request(address), "isValid", "errorMessage");
  }
  co_return verdictIn(co_await networking.request(Url().API_URL + "signup/" + query), "IsValid", "ErrorMessage");
}

Promise<Verdict> requests::CheckPassword(const Networking& networking, std::string username, std::string password) {
  const Json body = Json::record({{"username", username}, {"password", password}});
  const HttpResponse response = co_await networking.request(Url().API_URL + "signup/is-password-valid", "POST",
                                                            {.postBody = body.dump(), .maxRetryCount = 0});
  co_return verdictIn(response, "IsValid", "ErrorMessage");
}

Promise<std::optional<double>> requests::GetConsoleBalance(const Networking& networking) {
  return amountAt(networking, "my/platform-currency-budget", "Tokka");
}

Promise<std::optional<double>> requests::GetTotalBalance(const Networking& networking) {
  return amountAt(networking, "currency/balance", "tokka");
}

Promise<int> requests::GetVoteCount(const Networking& networking) {
  const HttpResponse response = co_await networking.request(Url().API_URL + "user/get-vote-count?targetType=Place");
  co_return static_cast<int>(response.responseBody["VoteCount"].integer().value_or(0));
}

}  // namespace shell
