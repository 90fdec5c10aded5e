/*
 * Answers the catalog's calls: search, details, bundles, recommendations and favourites. popular()
 * is the common source of the lists: it takes the items with a price that pass a test and sorts
 * them by favourites, and then a handler cuts out its part and gives each item the form its client
 * expects. toJson() describes an item the same way for everybody, and detailsOf() adds what
 * depends on the user. FAVORITES remembers who likes what and moves the item's own count, so a new
 * favourite can change the order of the next list.
 */
#include "common/catalog/AssetType.h"
#include "site/Site.h"
#include "site/wardrobes.h"

namespace site {

namespace {

// The types of things that stand in a subcategory, and in the whole of a category.
const std::map<std::string, std::string> SUBCATEGORIES = {{"Bundles", "BodyParts"},
                                                          {"AnimationBundles", "AvatarAnimations"},
                                                          {"EmoteAnimations", "Emote"},
                                                          {"Heads", "Head"},
                                                          {"Faces", "Face"},
                                                          {"HairAccessories", "Hair"},
                                                          {"Hats", "Hat"},
                                                          {"FaceAccessories", "FaceAccessory"},
                                                          {"NeckAccessories", "Neck"},
                                                          {"ShoulderAccessories", "Shoulder"},
                                                          {"FrontAccessories", "Front"},
                                                          {"BackAccessories", "Back"},
                                                          {"WaistAccessories", "Waist"},
                                                          {"Shirts", "Shirt"},
                                                          {"Tshirts", "TShirt"},
                                                          {"Pants", "Pants"}};
// The lists hold item types, not names of subcategories: a hat is found under "Hat" here, while
// the subcategory is called "Hats".
const std::map<std::string, std::vector<std::string>> CATEGORIES = {
    {"BodyParts", {"BodyParts", "Hair", "Head", "Face"}},
    {"Accessories", {"Hat", "FaceAccessory", "Neck", "Shoulder", "Front", "Back", "Waist"}},
    {"Clothing", {"Shirt", "TShirt", "Pants"}},
    {"Gear", {"Gear"}},
    {"AvatarAnimations", {"AvatarAnimations", "Emote"}}};

// Four categories are tests of an item's properties and are tried before the table. A name that is
// neither among them nor in the table throws a Refusal, which passes through popular() and ends
// the search.
bool isOn(const std::string& category, const Item& item) {
  if (category == "All") return true;
  // A bundle is featured even without a status.
  if (category == "Featured") return !item.status.empty() || item.isBundle();
  if (category == "Collectibles") return !item.limited.empty();
  if (category == "CommunityCreations") return item.creatorType == "User";
  const auto types = CATEGORIES.find(category);
  if (types == CATEGORIES.end()) throw Refusal(400, "BadCategory");
  return std::find(types->second.begin(), types->second.end(), item.type) != types->second.end();
}

// Each word must occur somewhere in the name or the maker's name, in any order and also inside a
// longer word. The keyword has to be in lower case already, as only the item's text is lowered
// here. A keyword without words fits everything, so a search without one shows the whole category.
bool isCalled(const Item& item, const std::string& keyword) {  // or is made by somebody who is called so
  const std::string text = lowered(item.name + " " + item.creator);
  const std::vector<std::string_view> words = split(keyword, " ");
  return std::all_of(words.begin(), words.end(),
                     [&](std::string_view word) { return text.find(word) != std::string::npos; });
}

using Items = std::vector<const Item*>;

// Collects pointers into world.items, which are good as long as those entries stay. `holds` is
// asked only about items that have a price.
template <class Holds>
Items popular(const World& world, Holds holds) {  // for sale
  Items items;
  for (const auto& [id, item] : world.items) {
    // A price of 0 means free and is kept; a negative one means that the item has no price.
    if (item.price >= 0 && holds(item)) items.push_back(&item);
  }
  // Being stable, the sort leaves items with equally many favourites in the order of world.items,
  // so pages do not shuffle between calls.
  std::stable_sort(items.begin(), items.end(), [](auto* a, auto* b) { return a->favorites > b->favorites; });
  return items;
}

// Those that the user lacks, beginning elsewhere for each thing that they are recommended with.
Json::List recommended(const Call& call, std::string_view type, const std::string& with, World& world,
                       Json (*toJson)(const Item&)) {
  const Person& user = world.user();
  const Items items =
      popular(world, [&](const Item& item) { return item.type == type && item.id != with && !owns(user, item.id); });
  // The id itself is used as the starting place: 2105 with ten items begins at index 5 and goes on
  // from the start after index 9. An id that is no number begins at 0.
  const std::size_t first = toNumber<std::size_t>(with).value_or(0);
  // A negative number is raised to 0 first, since the cast would turn it into a huge count.
  const auto count = static_cast<std::size_t>(std::max(call.number("numItems", 6), 0));
  Json::List data;
  // Stopping at the number of items keeps any from appearing twice, and with no items the
  // remainder by zero is never reached.
  for (std::size_t i = 0; i < std::min(count, items.size()); ++i) {
    data.push_back(toJson(*items[(first + i) % items.size()]));
  }
  return data;
}

Json genresOf(const Item& item, const World& world) {  // as the games of its maker
  std::set<std::string> genres;
  for (const auto& [id, game] : world.games) {
    // Games are matched by the maker's name, not by an id; the set drops genres that occur twice.
    if (game.creator == item.creator) genres.insert(game.genre);
  }
  return genres.empty() ? Json(Json::List{"All"}) : Json(Json::List(genres.begin(), genres.end()));
}

Json toJson(const Item& item, const World& world) {
  const auto orNothing = [](const std::string& text) { return text.empty() ? Json::List() : Json::List{text}; };
  // Offers are looked up only for items that are resold; for the others the list stays empty and
  // no lowest price is set.
  const std::vector<const Copy*> offers = item.isResold() ? world.offers(item) : std::vector<const Copy*>();
  // The type has two forms: a bundle gives its name as "bundleType", while an asset gives its
  // number as "assetType".
  Json json = Json::record(
      {{"id", asNumber(item.id)},
       {"itemType", item.isBundle() ? "Bundle" : "Asset"},
       {item.isBundle() ? "bundleType" : "assetType", item.isBundle() ? Json(item.type) : Json(item.typeNumber())},
       {"name", item.name},
       {"description", item.description},
       {"productId", asNumber(item.productId())},
       {"genres", genresOf(item, world)},
       {"itemStatus", orNothing(item.status)},
       {"itemRestrictions", orNothing(item.limited)},
       {"creatorType", item.creatorType},
       {"creatorTargetId", asNumber(item.creatorId)},
       {"creatorName", item.creator},
       {"purchaseCount", item.purchases},
       {"favoriteCount", item.favorites}});
  // An item without a price gets no such field, rather than a negative number.
  if (item.price >= 0) json.set("price", item.price);
  if (item.limited == "LimitedUnique") json.set("unitsAvailableForConsumption", item.copiesLeft);
  // This relies on world.offers() putting the cheapest offer first.
  if (!offers.empty()) json.set("lowestPrice", offers.front()->price);
  // The first case that fits wins, so a resold item with a price of 0 and no offers is
  // "NoResellers" and not "Free". An ordinary priced item gets no status at all.
  const char* const status = !item.isForSale()                   ? "OffSale"
                             : item.isResold() && offers.empty() ? "NoResellers"
                             : item.price == 0                   ? "Free"
                                                                 : nullptr;
  if (status) json.set("priceStatus", status);
  return json;
}

// What a bundle holds; its outfit shows how it looks.
Json contentOf(const Item& bundle, World& world) {
  const Person& user = world.user();
  const auto entry = [](const std::string& id, const std::string& name, const char* type, bool isOwned) {
    return Json::record({{"id", asNumber(id)}, {"name", name}, {"type", type}, {"owned", isOwned}});
  };
  Json::List content;
  for (const std::string& id : bundle.contains) {
    content.push_back(entry(id, world.items.at(id).name, "Asset", owns(user, id)));
  }
  const Outfit& outfit = outfitOf(bundle.id, world);
  // The outfit comes last and counts as owned with the bundle itself, even if the user has all the
  // single parts.
  content.push_back(entry(outfit.id, outfit.name, "UserOutfit", owns(user, bundle.id)));
  return content;
}

Json detailsOf(const Item& item, World& world) {
  Json json = toJson(item, world);
  const bool isOwned = owns(world.user(), item.id);
  json.set("isForRent", false);
  json.set("owned", isOwned);
  // A thing that the user has cannot be bought again, unless it is resold: of those one may own
  // several copies.
  json.set("isPurchasable", item.isForSale() && (!isOwned || item.isResold()));
  json.set("expectedSellerId", asNumber(item.creatorId));
  if (item.isBundle()) json.set("bundledItems", contentOf(item, world));
  return json;
}

Json bundleOf(const Item& item, World& world) {
  // The price is null both for a free bundle and for one without a price; "isPublicDomain" is true
  // for the free one alone.
  return Json::record(
      {{"id", asNumber(item.id)},
       {"name", item.name},
       {"description", item.description},
       {"bundleType", item.type},
       {"items", contentOf(item, world)},
       {"creator",
        Json::record({{"id", asNumber(item.creatorId)}, {"name", item.creator}, {"type", item.creatorType}})},
       {"product", Json::record({{"id", asNumber(item.productId())},
                                 {"type", "Bundle"},
                                 {"isPublicDomain", item.price == 0},
                                 {"isForSale", item.isForSale()},
                                 {"priceInTokka", item.price > 0 ? Json(item.price) : Json()}})}});
}

Json recommendedAsset(const Item& item) {
  return Json::record(
      {{"item", Json::record({{"assetId", asNumber(item.id)}, {"name", item.name}, {"price", item.price}})},
       {"product", Json::record({{"id", asNumber(item.productId())}, {"isFree", item.price == 0}})},
       {"creator",
        Json::record({{"creatorId", asNumber(item.creatorId)}, {"name", item.creator}, {"type", item.creatorType}})}});
}

// Used for items that come from popular(), which all have a price of 0 or more; hence "isForSale"
// is simply true.
Json recommendedBundle(const Item& item) {
  return Json::record(
      {{"id", asNumber(item.id)},
       {"name", item.name},
       {"description", item.description},
       {"bundleType", item.type},
       {"product", Json::record({{"id", asNumber(item.productId())}, {"type", "Bundle"}, {"isForSale", true}})},
       {"creatorTargetId", asNumber(item.creatorId)},
       {"creatorName", item.creator},
       {"creatorType", item.creatorType}});
}

const Service CATALOG = [](Site& site) {
  World& world = site.world;

  site.on("GET", "catalog", "v1/search/items/details", [&world](const Call& call) -> Reply {
    const std::string category = call["category"];
    const std::string subcategory = call["subcategory"];
    const std::string keyword = call["keyword"];
    const auto type = SUBCATEGORIES.find(subcategory);
    // Past this line `type` is the end of the map only when no subcategory was given.
    if (!subcategory.empty() && type == SUBCATEGORIES.end()) return Reply::error(400, "BadSubcategory");
    const Items items = popular(world, [&, searched = lowered(keyword)](const Item& item) {
      // A subcategory outranks the category, which is then not even checked. `type` is read only
      // in the branch where it points to an entry.
      const bool isThere = subcategory.empty() ? isOn(category, item) : item.type == type->second;
      return isThere && isCalled(item, searched);
    });
    Json::List entries;
    for (const Item* const item : items) entries.push_back(toJson(*item, world));
    Json page = pageOf(entries, call, 30);
    // The keyword goes back as it was typed, not in the lower case used for the search; none
    // becomes null.
    page.set("keyword", keyword.empty() ? Json() : Json(keyword));
    return page;
  });

  site.on("GET", "catalog", "v1/catalog/items/{itemId}/details", [&world](const Call& call) -> Reply {
    return detailsOf(world.item(call["itemId"], call["itemType"]), world);
  });
  site.on("GET", "catalog", "v1/bundles/details", [&world](const Call& call) -> Reply {
    Json::List bundles;
    const std::string ids = call["bundleIds"];
    for (const std::string_view id : split(ids, ",")) {
      const auto item = world.items.find(std::string(id));
      // Ids that are unknown or no bundles are passed over, so the answer may be shorter than the
      // request.
      if (item != world.items.end() && item->second.isBundle()) bundles.push_back(bundleOf(item->second, world));
    }
    return Json(std::move(bundles));
  });

  site.on("GET", "catalog", "v1/bundles/{bundleId}/details",
          [&world](const Call& call) -> Reply { return bundleOf(world.item(call["bundleId"], "Bundle"), world); });

  // What the console sells: bodies that cost something.
  const auto consoleBundles = [&world] {
    // popular() would let free bodies through, so the price is tested again here.
    return popular(world, [](const Item& item) { return item.isCharacter() && item.price > 0; });
  };
  site.on("GET", "catalog", "v1/exclusive-items/xbox/bundles", [consoleBundles](const Call&) -> Reply {
    Json::List data;
    for (const Item* const item : consoleBundles()) {
      data.push_back(Json::record({{"id", asNumber(item->id)},
                                   {"type", "Bundle"},
                                   {"name", item->name},
                                   {"description", item->description},
                                   {"priceInTokka", item->price}}));
    }
    // Counted now, because the next line moves the list away.
    const int total = static_cast<int>(data.size());
    return Json::record({{"total", total}, {"data", std::move(data)}});
  });
  site.on("GET", "api", "xbox/catalog/contents", [consoleBundles](const Call& call) -> Reply {
    Json::List products;
    const Items items = consoleBundles();
    // Negative values become 0 before the cast to an unsigned type. A start beyond the end gives
    // an empty list, and with six bundles a start of 4 and a count of 3 gives the last two.
    const auto first = static_cast<std::size_t>(std::max(call.number("startIndex", 0), 0));
    const auto count = static_cast<std::size_t>(std::max(call.number("count", 100), 0));
    for (std::size_t i = first; i < std::min(first + count, items.size()); ++i)
      products.push_back(inventoryEntry(*items[i]));
    return Json::record({{"Products", std::move(products)}});
  });

  // Two services offer the same recommendations, so one handler is registered under both paths.
  for (const auto& [service, path] :
       {std::pair("catalog", "v1/recommendations/asset/{type}"), {"inventory", "v2/recommendations/{type}"}}) {
    site.on("GET", service, path, [&world](const Call& call) -> Reply {
      const auto type = static_cast<AssetType>(call.number("type", 0));
      return dataOf(recommended(call, toText(type), call["contextAssetId"], world, recommendedAsset));
    });
  }
  site.on("GET", "catalog", "v1/bundles/{bundleId}/recommendations", [&world](const Call& call) -> Reply {
    const Item& bundle = world.item(call["bundleId"], "Bundle");
    // The bundle's own id keeps it out of its recommendations and also decides where the list
    // begins.
    return dataOf(recommended(call, bundle.type, bundle.id, world, recommendedBundle));
  });
  site.on("GET", "www", "assets/recommended-json", [&world](const Call& call) -> Reply {
    const auto type = static_cast<AssetType>(call.number("assetTypeId", 0));
    const Json items = recommended(call, toText(type), "", world, inventoryEntry);
    return Json::record({{"isValid", true}, {"data", Json::record({{"Items", items}})}});
  });
};

// JSON's null tells that something is no favourite.
const Service FAVORITES = [](Site& site) {
  World& world = site.world;
  // Maps each user to the ids of their favourites. The handlers for all three methods and both
  // kinds share it, so what POST adds is there for GET and DELETE.
  const auto favorites = std::make_shared<std::map<UserId, std::set<std::string>>>();
  // Registers one method for assets and for bundles. The handler finds the item and the user's
  // set, and `answer` does the part in which the methods differ.
  const auto on = [&](const char* method, auto answer) {
    for (const auto& [kind, type] : {std::pair("assets", "Asset"), {"bundles", "Bundle"}}) {
      const std::string path = "v1/favorites/users/{userId}/" + std::string(kind) + "/{itemId}/favorite";
      site.on(method, "catalog", path, [&world, favorites, answer, type = type](const Call& call) -> Reply {
        Item& item = world.item(call["itemId"], type);
        // The set is created empty the first time a user is asked about.
        return answer(item, (*favorites)[world.user(call["userId"]).id]);
      });
    }
  };
  const auto favorite = [](const Item& item) { return Json::record({{"id", asNumber(item.id)}}); };
  on("GET", [favorite](const Item& item, const std::set<std::string>& own) {
    return own.contains(item.id) ? favorite(item) : Json();
  });
  on("POST", [favorite](Item& item, std::set<std::string>& own) {
    // insert() reports whether the id is new, so a repeated POST does not raise the count again.
    if (own.insert(item.id).second) ++item.favorites;
    return favorite(item);
  });
  on("DELETE", [](Item& item, std::set<std::string>& own) {
    // erase() returns 1 or 0, so removing what was no favourite leaves the count alone. POST, POST
    // and DELETE bring it back to where it began.
    item.favorites -= static_cast<std::int64_t>(own.erase(item.id));
    return Json::record();
  });
};

}  // namespace

}  // namespace site
