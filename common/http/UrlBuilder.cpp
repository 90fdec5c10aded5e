#include "common/http/UrlBuilder.h"

#include "base/Json.h"
#include "common/text/Text.h"
#include "engine/Engine.h"
#include "engine/web/Web.h"

namespace {

using TextUtility::Trim;

// The site's domain as patterns see it: only a first label "www" does not belong to it.
std::string siteDomain() {
  const std::string& address = engine::current().web().siteAddress();
  std::string_view host = std::string_view(address).substr(address.find("://") + 3);
  if (host.starts_with("www.")) host.remove_prefix(4);
  return std::string(host.substr(0, host.find('/')));
}

std::string baseOf(std::string_view name) {
  struct Service {
    std::string_view label, version = "";
  };
  static const std::map<std::string_view, Service> SERVICES = {{"accountsettings", {"accountsettings"}},
                                                               {"api", {"api"}},
                                                               {"apis", {"apis"}},
                                                               {"asd", {"ads", "/v1"}},
                                                               {"assetgame", {"assetgame"}},
                                                               {"auth", {"auth"}},
                                                               {"avatar", {"avatar", "/v1"}},
                                                               {"badges", {"badges", "/v1"}},
                                                               {"catalog", {"catalog", "/v1"}},
                                                               {"chat", {"chat"}},
                                                               {"followings", {"followings", "/v1"}},
                                                               {"friends", {"friends", "/v1"}},
                                                               {"games", {"games", "/v1"}},
                                                               {"inventory", {"inventory", "/v1"}},
                                                               {"notification", {"notification", "/v2"}},
                                                               {"premium", {"premiumfeatures", "/v1"}},
                                                               {"presence", {"presence", "/v1"}},
                                                               {"realtime", {"realtime"}},
                                                               {"web", {"web"}},
                                                               {"www", {"www"}}};
  if (name == "blog") return Url().BLOG_URL;
  if (name == "corp") return Url().CORP_URL;
  const auto service = SERVICES.find(name);
  if (service == SERVICES.end()) throw Error("UrlBuilder: there is no service \"" + std::string(name) + "\"");
  const std::string& site = engine::current().web().siteAddress();
  return fill("%s://%s.%s%s", {site.substr(0, site.find("://")), std::string(service->second.label), siteDomain(),
                               std::string(service->second.version)});
}

// What stands before and after the first such mark; without one there is nothing after it.
std::pair<std::string_view, std::string_view> halves(std::string_view text, char mark) {
  const std::size_t at = std::min(text.find(mark), text.size());
  return {text.substr(0, at), text.substr(std::min(at + 1, text.size()))};
}

std::string_view insideOf(std::string_view braces) {
  if (!braces.ends_with('}')) throw Error("invalid pattern: placeholder items should end with `}`");
  return braces.substr(1, braces.size() - 2);
}

// What stands for one piece of a path or a query, encoded.
std::vector<std::string> textsOf(std::string_view piece, const UrlBuilder::Input& input) {
  std::vector<std::string> texts = {std::string(piece)};
  if (piece.starts_with('{')) {
    const auto [name, otherwise] = halves(insideOf(piece), '|');
    const auto given = input.find(std::string(Trim(name)));
    if (given != input.end() && given->second.isGiven()) {
      texts = given->second.texts();
    } else if (piece.find('|') != std::string_view::npos) {
      texts = {std::string(otherwise)};
    } else {
      throw Error("UrlBuilder: missing parameter: `" + std::string(piece) + "`");
    }
  }
  std::erase(texts, "");
  for (std::string& text : texts) text = encodeUri(text);
  return texts;
}

std::string pathOf(std::string_view pattern, const UrlBuilder::Input& input) {
  std::string path;
  for (const std::string_view piece : split(pattern, "/")) {
    for (const std::string& text : textsOf(Trim(piece), input)) path += "/" + text;
  }
  return path;
}

std::string queryOf(std::string_view pattern, const UrlBuilder::Input& input) {
  std::vector<std::string> pairs;
  for (std::string_view piece : split(pattern, "&")) {
    piece = Trim(piece);
    if (piece.empty()) continue;
    const bool isAlone = piece.starts_with('{');
    if (!isAlone && piece.find('=') == std::string_view::npos) {
      throw Error("invalid pattern: element value should be a string or number");
    }
    const auto [name, value] = isAlone ? std::pair(halves(insideOf(piece), '|').first, piece) : halves(piece, '=');
    if (Trim(name).empty()) throw Error("invalid pattern: element name should not be empty");
    for (const std::string& text : textsOf(value, input)) pairs.push_back(encodeUri(Trim(name)) + "=" + text);
  }
  return joined(pairs, "&");
}

}  // namespace

std::string UrlBuilder::build(std::string_view pattern, const Input& input) {
  const std::size_t colon = pattern.find(':');
  const std::string_view base = Trim(pattern.substr(0, colon));
  if (colon == std::string_view::npos || base.empty()) throw Error("invalid pattern: base should not be empty");
  const auto [rest, hash] = halves(pattern.substr(colon + 1), '#');
  auto [path, query] = halves(rest, '?');

  std::string url;
  if (path.starts_with("//")) {
    const std::size_t end = std::min(path.find('/', 2), path.size());
    url.append(base).append(":").append(path.substr(0, end));
    path.remove_prefix(end);
  } else {
    url = baseOf(lowered(base));
  }
  while (url.ends_with('/')) url.pop_back();
  url += pathOf(path, input);
  if (url.find('/', url.find("://") + 3) == std::string::npos) url += '/';
  if (const std::string pairs = queryOf(query, input); !pairs.empty()) url += "?" + pairs;
  if (!hash.empty()) url.append("#").append(hash);
  return url;
}

std::string UrlBuilder::addQueryString(std::string_view url, const Input& query) {
  std::string pattern(Trim(url));
  pattern += pattern.find('?') == std::string::npos ? "?" : "&";
  for (const auto& [name, value] : query) pattern += "{" + name + "}&";
  return build(pattern, query);
}

std::string UrlBuilder::inOrder(std::string_view pattern, const std::vector<QueryParameter>& values) {
  Input input;
  std::size_t at = 0;
  for (const QueryParameter& value : values) {
    at = pattern.find('{', at) + 1;
    const std::string_view name = pattern.substr(at, pattern.find_first_of("|}", at) - at);
    input.emplace(name, value);
  }
  return build(pattern, input);
}
