#include "engine/web/Address.h"

#include <curl/curl.h>

#include <memory>

#include "base/Text.h"

namespace engine {

namespace {

struct Cleanup {
  void operator()(CURLU* url) const { curl_url_cleanup(url); }
};
using Url = std::unique_ptr<CURLU, Cleanup>;

Url parse(const std::string& text) {
  Url url(curl_url());
  if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), 0) != CURLUE_OK) url.reset();
  return url;
}

std::string partOf(const Url& url, CURLUPart which, unsigned flags = 0) {
  char* text = nullptr;
  std::string part;
  if (curl_url_get(url.get(), which, &text, flags) == CURLUE_OK) part = text;
  curl_free(text);
  return part;
}

std::string decode(std::string_view text) {
  int size = 0;
  std::string spaced(text);
  std::replace(spaced.begin(), spaced.end(), '+', ' ');
  char* const decoded = curl_easy_unescape(nullptr, spaced.c_str(), static_cast<int>(spaced.size()), &size);
  const std::string result = decoded ? std::string(decoded, static_cast<std::size_t>(size)) : std::string();
  curl_free(decoded);
  return result;
}

}  // namespace

std::optional<Address> readAddress(const std::string& text) {
  const Url url = parse(text);
  if (!url) return std::nullopt;
  Address address{lowered(partOf(url, CURLUPART_SCHEME)), lowered(partOf(url, CURLUPART_HOST)),
                  partOf(url, CURLUPART_PATH, CURLU_URLDECODE), partOf(url, CURLUPART_QUERY),
                  partOf(url, CURLUPART_PORT)};
  if (address.host.ends_with('.')) address.host.pop_back();
  if (address.scheme.empty() || address.host.empty()) return std::nullopt;
  return address;
}

bool isLocalHost(std::string_view host) { return host == "localhost" || host.ends_with(".localhost"); }

std::string joinAddress(const std::string& base, const std::string& relative) {
  const Url url = parse(base);
  if (!url || curl_url_set(url.get(), CURLUPART_URL, relative.c_str(), 0) != CURLUE_OK) return {};
  return partOf(url, CURLUPART_URL);
}

std::map<std::string, std::string> readQuery(std::string_view query) {
  std::map<std::string, std::string> members;
  while (!query.empty()) {
    const std::string_view pair = query.substr(0, query.find('&'));
    const std::size_t equals = pair.find('=');
    members.emplace(decode(pair.substr(0, equals)),
                    equals == std::string_view::npos ? std::string() : decode(pair.substr(equals + 1)));
    query.remove_prefix(std::min(query.size(), pair.size() + 1));
  }
  return members;
}

}  // namespace engine
