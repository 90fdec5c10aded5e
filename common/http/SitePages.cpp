#include "common/http/SitePages.h"

#include "base/Json.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"

std::string GameUrlPatterns::info::creator(const std::string& creatorType, const std::string& creatorId) {
  if (creatorType == "Group") return group(creatorId);
  if (creatorType == "User") return user(creatorId);
  engine::current().warn("GameUrlPatterns - unknown creatorType of " + creatorType);
  return {};
}

std::string UserUrlPatterns::search(const std::string& keyword) {
  constexpr UrlPattern<std::string> SEARCH = "www:search/users?{keyword}";
  return flags::UniAppHttpsWebViews() ? SEARCH(keyword) : Url().BASE_URL + "search/users?keyword=" + encodeUri(keyword);
}

std::string UserUrlPatterns::report(const UserId& userId, const ConversationId& conversationId) {
  if (!flags::UniAppHttpsWebViews()) {  // the page reads the address that it returns to up to its end
    const std::string& site = Url().WWW_URL;
    return site + "abusereport/embedded/chat?id=" + encodeUri(userId) +
           "&actionName=chat&conversationId=" + encodeUri(conversationId) + "&redirecturl=" + site +
           "home&conversationid=" + encodeUri(conversationId) + "#!/";
  }
  constexpr UrlPattern<UserId, ConversationId, std::string> REPORT =
      "www:abusereport/embedded/chat?id={userId}&actionName=chat&{conversationId}&{redirecturl}";
  return REPORT(userId, conversationId, UrlBuilder::build("www:home"));
}

std::string StaticUrlPatterns::friends() {
  return flags::UniAppHttpsWebViews() ? UrlBuilder::build("www:users/friends") : Url().BASE_URL + "users/friends";
}

std::string StaticUrlPatterns::help() {
  return UrlBuilder::build(flags::ChinaLicensingApp() ? "corp:faq" : "www:help");
}

std::string StaticUrlPatterns::about::careers() {
  return UrlBuilder::build(flags::ChinaLicensingApp() ? "corp:careers.html" : "corp:careers");
}
