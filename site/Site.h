#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Text.h"
#include "engine/web/Web.h"
#include "site/World.h"

// A stand-in for the platform's web services, in process. Each has its file in services/.
namespace site {

// Most services write ids as numbers, and lists in a record.
inline Json asNumber(const std::string& id) { return toNumber<std::int64_t>(id); }
inline Json dataOf(Json::List list) { return Json::record({{"data", std::move(list)}}); }

struct Call {
  std::map<std::string, std::string> arguments;  // what stands for the pattern's "{names}", and the query's
  std::string query, body;
  HttpHeaders headers;

  std::string operator[](const std::string& name) const {  // "" for an absent one
    const auto found = arguments.find(name);
    return found == arguments.end() ? std::string() : found->second;
  }
  std::vector<std::string> all(const std::string& name) const;  // of a name that the query repeats
  int number(const std::string& name, int usual) const;         // of an argument
  Json json() const { return Json::parse(body); }
};

Json assetIds(std::vector<std::string> ids);  // {"assetIds":[...]}, the lowest first
Json inventoryEntry(const Item& item);        // as the older lists of things write it

// As many entries as the call's `limit` says, from its `cursor` on, and the cursors of the pages around them.
Json pageOf(const Json::List& entries, const Call& call, int usualLimit);

class Reply {
 public:
  Reply(const Json& json) : Reply(200, json) {}  // NOLINT
  Reply(int status, const Json& json)
      : _answer{httpReply(status, json.dump(), {{"Content-Type", "application/json"}})} {}
  static Reply png(std::function<std::string()> draw) {
    return Reply({httpReply(200, "", {{"Content-Type", "image/png"}}), std::move(draw)});
  }
  static Reply empty() { return Reply({httpReply(200, "")}); }
  static Reply notFound() { return error(404, "NotFound"); }
  static Reply error(int status, std::string_view message, const Json& code = 0) {
    return {status, Json::record({{"errors", Json::List{Json::record({{"code", code}, {"message", message}})}}})};
  }
  static Reply refused(const Json& code) { return error(403, "Refused", code); }  // an enumeration's, or a text
  template <class Code>
  requires std::is_enum_v<Code>
  static Reply refused(Code code) { return refused(Json(static_cast<int>(code))); }
  const engine::WebAnswer& answer() const { return _answer; }

 private:
  explicit Reply(engine::WebAnswer answer) : _answer(std::move(answer)) {}
  engine::WebAnswer _answer;
};

class Site {
 public:
  Site();
  Site(const Site&) = delete;
  Site& operator=(const Site&) = delete;

  using Handler = std::function<Reply(const Call&)>;
  // `service` is the host's first label: on("GET", "api", "places/{placeId}/product-info", ...).
  void on(std::string method, std::string service, std::string path, Handler handler);

  // Answers requests to the site's own hosts; nothing for a service that it does not have.
  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request);
  engine::WebResponder responder() {
    return [this](const engine::WebRequest& request) { return answer(request); };
  }

  // The same from the device of somebody else, who can write to the user, or do whatever people can.
  std::optional<engine::WebAnswer> answerAs(const UserId& personId, const engine::WebRequest& request);

  World world;
  double delay = 0;  // in seconds, so that a person sees what is loading

 private:
  friend class Service;
  using Adder = void (*)(Site&);
  static std::vector<Adder>& services();

  struct Route {
    std::string method, service, path;
    Handler handler;
  };
  std::vector<Route> _routes;
};

// Adds itself to every site: const Service MATES = [](Site& site) { site.on("GET", "mates", ...); };
class Service {
 public:
  template <class Add>
  Service(Add add) {  // NOLINT
    Site::services().push_back(add);
  }
};

}  // namespace site
