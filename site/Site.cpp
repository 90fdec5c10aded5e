#include "site/Site.h"

#include "base/Text.h"
#include "engine/web/Address.h"

namespace site {

namespace {

std::optional<std::map<std::string, std::string>> match(const std::string& address,
                                                        const std::vector<std::string_view>& path) {
  const std::vector<std::string_view> pattern = split(address, "/");
  if (pattern.size() != path.size()) return std::nullopt;
  std::map<std::string, std::string> names;
  for (std::size_t i = 0; i < path.size(); ++i) {
    const std::string_view part = pattern[i];
    if (part.starts_with('{')) {
      names.emplace(part.substr(1, part.size() - 2), path[i]);
    } else if (part != path[i]) {
      return std::nullopt;
    }
  }
  return names;
}

Reply serve(const Site::Handler& handler, const Call& call) {
  try {
    return handler(call);
  } catch (const Refusal& refusal) {
    return Reply::error(refusal.status, refusal.what());
  } catch (const JsonError&) {
    return Reply::error(400, "BadRequest");
  }
}

}  // namespace

std::vector<std::string> Call::all(const std::string& name) const {
  std::vector<std::string> values;
  for (std::string_view rest = query; !rest.empty();) {
    const std::string_view pair = rest.substr(0, rest.find('&'));
    for (auto& [key, value] : engine::readQuery(pair)) {
      if (key == name) values.push_back(std::move(value));
    }
    rest.remove_prefix(std::min(rest.size(), pair.size() + 1));
  }
  return values;
}

int Call::number(const std::string& name, int usual) const { return toNumber<int>((*this)[name]).value_or(usual); }

Json assetIds(std::vector<std::string> ids) {
  std::sort(ids.begin(), ids.end(), [](const std::string& a, const std::string& b) {
    return a.size() == b.size() ? a < b : a.size() < b.size();
  });
  Json::List list;
  for (const std::string& id : ids) list.push_back(asNumber(id));
  return Json::record({{"assetIds", std::move(list)}});
}

Json inventoryEntry(const Item& item) {
  return Json::record({{"Item", Json::record({{"AssetId", asNumber(item.id)}, {"Name", item.name}})},
                       {"Creator", Json::record({{"Id", asNumber(item.creatorId)}, {"Name", item.creator}})},
                       {"Product", Json::record({{"PriceInTokka", item.price > 0 ? Json(item.price) : Json()},
                                                 {"IsPublicDomain", item.price == 0}})}});
}

Json pageOf(const Json::List& entries, const Call& call, int usualLimit) {
  const int count = static_cast<int>(entries.size());
  const int limit = std::clamp(call.number("limit", usualLimit), 1, 100);
  const int first = std::clamp(call.number("cursor", 0), 0, count);
  const int last = std::min(first + limit, count);
  const auto cursor = [](bool isThere, int place) { return isThere ? Json(std::to_string(place)) : Json(); };
  return Json::record({{"previousPageCursor", cursor(first > 0, std::max(first - limit, 0))},
                       {"nextPageCursor", cursor(last < count, last)},
                       {"data", Json::List(entries.begin() + first, entries.begin() + last)}});
}

std::vector<Site::Adder>& Site::services() {
  static std::vector<Adder> services;
  return services;
}

Site::Site() {
  for (const Adder add : services()) add(*this);
}

void Site::on(std::string method, std::string service, std::string path, Handler handler) {
  _routes.push_back({std::move(method), std::move(service), std::move(path), std::move(handler)});
}

std::optional<engine::WebAnswer> Site::answer(const engine::WebRequest& request) {
  const auto address = engine::readAddress(request.url);
  if (!request.authenticated || !address) return std::nullopt;
  const std::string service = address->host.substr(0, address->host.find('.'));
  const std::vector<std::string_view> path = split(address->path, "/");
  for (const Route& route : _routes) {
    if (route.method != request.method || route.service != service) continue;
    auto names = match(route.path, path);
    if (!names) continue;
    for (const auto& [name, value] : engine::readQuery(address->query)) {
      names->emplace(name.starts_with("model.") ? name.substr(6) : name, value);  // some callers write it in front
    }
    const Call call{std::move(*names), address->query, request.body, request.headers};
    engine::WebAnswer answer = serve(route.handler, call).answer();
    answer.delay = delay;
    return answer;
  }
  return std::nullopt;
}

std::optional<engine::WebAnswer> Site::answerAs(const UserId& personId, const engine::WebRequest& request) {
  world.callerId = personId;
  const std::shared_ptr<void> call(nullptr, [this](void*) { world.callerId.clear(); });
  return answer(request);
}

}  // namespace site
