#include "site/Site.h"

// What the user owns, for the redesigned avatar editor and for its older sibling.
namespace site {

namespace {

constexpr int PACKAGE = 32;  // as the console calls a character

std::vector<const Item*> itemsOf(const Person& person, int type, const World& world) {
  std::vector<const Item*> items;
  for (const std::string& id : person.items) {
    const Item& item = world.items.at(id);
    if (type == (item.isCharacter() ? PACKAGE : item.typeNumber())) items.push_back(&item);
  }
  return items;
}

const Service INVENTORY = [](Site& site) {
  World& world = site.world;

  site.on("GET", "inventory", "v2/users/{userId}/inventory/{type}", [&world](const Call& call) -> Reply {
    Json::List data;
    for (const Item* const item : itemsOf(world.user(call["userId"]), call.number("type", 0), world)) {
      data.push_back(Json::record({{"assetId", asNumber(item->id)}, {"assetName", item->name}}));
    }
    if (call["sortOrder"] == "Asc") std::reverse(data.begin(), data.end());
    return pageOf(data, call, 10);
  });

  site.on("GET", "inventory", "v1/packages/{bundleId}/assets",
          [&world](const Call& call) -> Reply { return assetIds(world.item(call["bundleId"], "Bundle").contains); });
  site.on("GET", "www", "users/inventory/list-json", [&world](const Call& call) -> Reply {
    Json::List items;
    for (const Item* const item : itemsOf(world.user(call["userId"]), call.number("assetTypeId", 0), world)) {
      items.push_back(inventoryEntry(*item));
    }
    Call sized = call;
    constexpr int PAGE = 100;
    sized.arguments["limit"] = call["itemsPerPage"];
    if (const int page = call.number("pageNumber", 1); page > 1)  // by which the console turns them
      sized.arguments["cursor"] = std::to_string((page - 1) * PAGE);
    const Json page = pageOf(items, sized, PAGE);
    return Json::record(
        {{"IsValid", true},
         {"Data", Json::record({{"Items", page["data"]}, {"nextPageCursor", page["nextPageCursor"]}})}});
  });
};

}  // namespace

}  // namespace site
