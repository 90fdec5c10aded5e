#include "site/Site.h"
#include "site/readRecords.h"

// The names that people give each other, for themselves only.
namespace site {

namespace {

struct Alias {
  UserId by, whom;
  std::string name;
};

const Service CONTACTS = [](Site& site) {
  const std::vector<Alias> aliases =
      readRecords<Alias>("aliases", {{"by", &Alias::by}, {"whom", &Alias::whom}, {"name", &Alias::name}});

  site.on("POST", "contacts", "v1/user/get-tags", [&world = site.world, aliases](const Call& call) -> Reply {
    const UserId& user = world.user().id;
    const Json body = call.json();
    Json::List tags;
    for (const Json& id : body["targetUserIds"].items()) {
      const auto alias = std::find_if(aliases.begin(), aliases.end(),
                                      [&](const Alias& alias) { return alias.by == user && alias.whom == id.id(); });
      if (alias == aliases.end()) continue;
      tags.push_back(Json::record({{"targetUserId", asNumber(alias->whom)}, {"targetUserTag", alias->name}}));
    }
    return Json(std::move(tags));
  });
};

}  // namespace

}  // namespace site
