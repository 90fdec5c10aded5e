#include "common/account/requests.h"

#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"

namespace {

const HttpHeaders JSON_BODY = {{"Content-Type", "application/json"}};

}  // namespace

Promise<Done> requests::Logout(const Networking& networking) {
  co_await networking.request(Url().AUTH_URL + "v1/logout", "POST",
                              {.postBody = "", .headers = JSON_BODY, .maxRetryCount = 0});
  co_return Done{};
}

Promise<std::string> requests::FetchTheme(const Networking& networking, UserId userId) {
  const HttpResponse response =
      co_await networking.request(Url().ACCOUNT_SETTINGS_URL + "v1/themes/User/" + encodeUri(userId));
  const auto theme = response.responseBody["themeType"].text();
  if (!theme) throw JsonError("The reply names no theme");
  co_return *theme;
}

Promise<Done> requests::PostRegisterAppPresence(const Networking& networking, std::string_view location) {
  co_await networking.request(
      Url().PRESENCE_URL + "presence/register-app-presence", "POST",
      {.postBody = Json::record({{"location", location}}).dump(), .headers = JSON_BODY, .maxRetryCount = 0});
  co_return Done{};
}
