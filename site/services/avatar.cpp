/*
 * Tells and changes what people wear, and keeps their outfits. readType, readScales, readColors
 * and readItems each check one part of a call's body and write it into an Avatar, throwing a
 * Refusal for bad input. They serve both the changes to the user's own avatar and the making of an
 * Outfit, which is passed to them as an Avatar. They write as they go, so a refusal may leave the
 * target half changed; callers that need all or nothing give them a copy or a new object. The
 * handlers that change the user's look also set dressedAt.
 */
#include "engine/Tasks.h"
#include "site/Site.h"
#include "site/wardrobes.h"

namespace site {

namespace {

struct Limits {
  double min, max;
};
// Both ends are allowed: a height of 1.05 passes and 1.06 is refused. rules() tells the client
// these same limits, so the two cannot drift apart.
const std::map<std::string, Limits> LIMITS = {{"height", {0.9, 1.05}}, {"width", {0.7, 1}},  {"depth", {0.85, 1}},
                                              {"head", {0.95, 1}},     {"bodyType", {0, 1}}, {"proportion", {0, 1}}};

template <class Value>
Json toJson(const std::map<std::string, Value>& values) {
  Json json = Json::record();
  for (const auto& [name, value] : values) json.set(name, value);
  return json;
}

Json toJson(const Item& item) {
  return Json::record({{"id", asNumber(item.id)},
                       {"name", item.name},
                       {"assetType", Json::record({{"id", item.typeNumber()}, {"name", item.type}})}});
}

Json toJson(const std::vector<std::string>& items, const World& world) {
  Json::List list;
  // Each id must be in world.items, as at() throws for one that is not.
  for (const std::string& id : items) list.push_back(toJson(world.items.at(id)));
  return list;
}

Json colorsOf(const Avatar& avatar) {
  Json colors = Json::record();
  for (const auto& [part, number] : avatar.colors) colors.set(part, asNumber(number));
  return colors;
}

Json rules(const World& world) {
  constexpr double UNDRESSED = 10;  // legs and trunk in colours closer than this
  Json scales = Json::record();
  for (const auto& [name, limits] : LIMITS) {
    // It is only left out of the rules; readScales() still accepts a depth that is sent.
    if (name == "depth") continue;  // it follows the width
    // The increment is advice to the client. readScales() checks the bounds alone, so a height of
    // 0.955 is accepted.
    scales.set(name, Json::record({{"min", limits.min}, {"max", limits.max}, {"increment", 0.01}}));
  }
  Json::List palette;
  for (const auto& [number, color] : world.bodyColors) {
    // The palette is narrower than what may be worn: readColors() takes any colour in
    // world.bodyColors, offered or not.
    if (!color.isOffered) continue;
    palette.push_back(
        Json::record({{"brickColorId", asNumber(number)}, {"hexColor", color.color}, {"name", color.name}}));
  }
  const auto ids = [](const std::vector<std::string>& texts) {
    Json::List list;
    for (const std::string& id : texts) list.push_back(asNumber(id));
    return Json(std::move(list));
  };
  return Json::record({{"playerAvatarTypes", Json::List{"R6", "R15"}},
                       {"minimumDeltaEBodyColorDifference", UNDRESSED},
                       {"scales", std::move(scales)},
                       {"defaultClothingAssetLists", Json::record({{"defaultShirtAssetIds", ids(DEFAULT_SHIRTS)},
                                                                   {"defaultPantAssetIds", ids(DEFAULT_PANTS)}})},
                       {"basicBodyColorsPalette", std::move(palette)}});
}

// What a call asks for, part by part. The service refuses what an avatar cannot have.
void readType(const Json& type, Avatar& avatar) {
  // Past this test the value is known to be a text, so reading it through text() below is sound.
  if (type != Json("R6") && type != Json("R15")) throw Refusal(400, "BadAvatarType");
  avatar.type = *type.text();
}

void readScales(const Json& scales, Avatar& avatar) {
  // Scales that the call does not name keep their values.
  for (const auto& [name, text] : scales.members()) {
    const auto limits = LIMITS.find(name);
    const auto scale = toNumber<double>(text.text().value_or(""));
    // The order matters: the limits and the number are read only after both are known to exist.
    if (limits == LIMITS.end() || !scale || *scale < limits->second.min || *scale > limits->second.max)
      throw Refusal(400, "BadScale");
    avatar.scales[name] = *scale;
  }
}

void readColors(const Json& colors, Avatar& avatar, const World& world) {
  for (const auto& [part, number] : colors.members()) {
    const std::string color = number.id().value_or("");
    // A part must already be among the avatar's colours, so a call can recolour parts but not add
    // new ones.
    if (!avatar.colors.contains(part) || !world.bodyColors.contains(color)) throw Refusal(400, "BadColor");
    avatar.colors[part] = color;
  }
}

Json readItems(const Json& ids, const Person& user, Avatar& avatar) {  // gives those that are not theirs
  // This comes before the clear, so a body without a list leaves the old items in place.
  if (!ids.isList()) throw Refusal(400, "BadRequest");
  avatar.items.clear();
  Json::List invalid;
  for (const Json& entry : ids.items()) {
    const std::string id = entry.id().value_or("");
    // Things that the user does not own are set aside instead of refusing the call: if 5 is owned
    // and 9 is not, [5, 9] puts on 5 and returns [9].
    if (owns(user, id)) {
      avatar.items.push_back(id);
    } else {
      invalid.push_back(entry);
    }
  }
  return invalid;
}

const Service AVATAR = [](Site& site) {
  World& world = site.world;

  site.on("GET", "avatar", "v1/avatar", [&world](const Call&) -> Reply {
    const Person& user = world.user();
    Json::List emotes;
    for (const auto& [slot, id] : user.emotes) {
      emotes.push_back(
          Json::record({{"assetId", asNumber(id)}, {"assetName", world.items.at(id).name}, {"position", slot}}));
    }
    return Json::record({{"scales", toJson(user.avatar.scales)},
                         {"playerAvatarType", user.avatar.type},
                         {"bodyColors", colorsOf(user.avatar)},
                         {"assets", toJson(user.avatar.items, world)},
                         {"emotes", std::move(emotes)}});
  });
  site.on("GET", "avatar", "v1/users/{userId}/currently-wearing", [&world](const Call& call) -> Reply {
    const auto person = world.people.find(call["userId"]);
    return person == world.people.end() ? Reply::notFound() : assetIds(person->second.avatar.items);
  });
  site.on("GET", "avatar", "v1/avatar-rules", [&world](const Call&) -> Reply { return rules(world); });
  site.on("GET", "avatar", "v1/recent-items/{category}/list", [&world](const Call& call) -> Reply {
    // "All" is the one category that is served.
    if (call["category"] != "All") return Reply::error(400, "BadCategory");
    return dataOf(toJson(world.user().worn, world).items());
  });

  // `change` gets the call's body, and a copy that is kept if it refuses nothing.
  using Change = std::function<void(const Json& wish, Avatar& avatar)>;
  // Registers a POST call for one part of the avatar. The handler keeps its own copy of `change`,
  // because the one passed in may be gone when a call arrives.
  const auto onChange = [&site, &world](const std::string& what, const Change& change) {
    site.on("POST", "avatar", "v1/avatar/" + what, [&world, change](const Call& call) -> Reply {
      Avatar avatar = world.user().avatar;
      change(call.json(), avatar);
      // A Refusal thrown by `change` skips this and the next line, so neither the avatar nor
      // dressedAt moves.
      world.user().avatar = std::move(avatar);
      world.user().dressedAt = engine::now();
      return Json::record({{"success", true}});
    });
  };
  onChange("set-player-avatar-type",
           [](const Json& wish, Avatar& avatar) { readType(wish["playerAvatarType"], avatar); });
  onChange("set-scales", readScales);
  onChange("set-body-colors", [&world](const Json& wish, Avatar& avatar) { readColors(wish, avatar, world); });

  site.on("POST", "avatar", "v1/avatar/set-wearing-assets", [&world](const Call& call) -> Reply {
    Person& user = world.user();
    // This writes straight into the user's avatar, unlike onChange: what is owned is put on even
    // if other ids are invalid.
    Json invalid = readItems(call.json()["assetIds"], user, user.avatar);
    user.dressedAt = engine::now();
    // Moves each item to the front of the recently worn ones without listing it twice: with a, b,
    // c worn before, putting on c and d gives d, c, a, b.
    for (const std::string& id : user.avatar.items) {
      std::erase(user.worn, id);
      user.worn.insert(user.worn.begin(), id);
    }
    // Braced lists are evaluated from left to right, so `invalid` is read for "success" before it
    // is moved away.
    return Json::record({{"success", invalid.items().empty()}, {"invalidAssetIds", std::move(invalid)}});
  });

  site.on("POST", "avatar", "v1/emotes/set-all-emotes", [&world](const Call& call) -> Reply {
    constexpr int SLOTS = 8;
    Person& user = world.user();
    // The new set is built apart and replaces the old one only when all its entries have passed.
    // Slots that the call leaves out end up empty.
    std::map<int, std::string> emotes;
    for (const Json& emote : call.json().items()) {
      const std::string id = emote["assetId"].id().value_or("");
      const std::int64_t slot = emote["position"].integer().value_or(0);
      // A missing position becomes 0 and fails here. Ownership is tested before the item is looked
      // up with at().
      if (slot < 1 || slot > SLOTS || !owns(user, id) || world.items.at(id).type != "Emote")
        return Reply::error(400, "BadEmote");
      // If two emotes name the same slot, the later one stays.
      emotes[static_cast<int>(slot)] = id;
    }
    user.emotes = std::move(emotes);
    return Json::record({{"success", true}});
  });
};

const Service OUTFITS = [](Site& site) {
  World& world = site.world;

  site.on("GET", "avatar", "v1/outfits/{outfitId}/details", [&world](const Call& call) -> Reply {
    const auto found = world.outfits.find(call["outfitId"]);
    if (found == world.outfits.end()) return Reply::notFound();
    const Outfit& outfit = found->second;
    return Json::record({{"id", asNumber(outfit.id)},
                         {"name", outfit.name},
                         {"assets", toJson(outfit.items, world)},
                         {"bodyColors", colorsOf(outfit)},
                         {"scale", toJson(outfit.scales)},
                         {"playerAvatarType", outfit.type},
                         {"isEditable", outfit.isEditable}});
  });

  site.on("GET", "avatar", "v1/users/{userId}/outfits", [&world](const Call& call) -> Reply {
    Json::List all;
    for (const std::string& id : world.user(call["userId"]).outfits) {
      const Outfit& outfit = world.outfits.at(id);
      const std::string wanted = call["isEditable"];  // "" for all
      // Any text other than "true" asks for the outfits that cannot be edited.
      if (wanted.empty() || (wanted == "true") == outfit.isEditable) {
        all.push_back(Json::record({{"id", asNumber(id)}, {"name", outfit.name}, {"isEditable", outfit.isEditable}}));
      }
    }
    // Both ends are held within the list: with 60 outfits and 25 to a page, page 3 covers 50 to
    // 60, and page 4 begins and ends at 60 and is empty. The total counts what passed the filter,
    // not the page.
    const int size = std::clamp(call.number("itemsPerPage", 25), 1, 50);
    const int first = std::min((std::max(call.number("page", 1), 1) - 1) * size, static_cast<int>(all.size()));
    const int last = std::min(first + size, static_cast<int>(all.size()));
    return Json::record(
        {{"data", Json::List(all.begin() + first, all.begin() + last)}, {"total", static_cast<int>(all.size())}});
  });

  site.on("POST", "avatar", "v1/outfits/{outfitId}/wear", [&world](const Call& call) -> Reply {
    Person& user = world.user();
    const std::string id = call["outfitId"];
    if (std::find(user.outfits.begin(), user.outfits.end(), id) == user.outfits.end())
      return Reply::error(403, "NotYours");
    // Only the Avatar part of the outfit is copied, so later changes to the avatar do not touch
    // the stored outfit.
    user.avatar = world.outfits.at(id);
    user.dressedAt = engine::now();
    return Json::record({{"success", true}});
  });

  site.on("POST", "avatar", "v1/outfits/create", [&world](const Call& call) -> Reply {
    constexpr int TOO_MANY = 1;
    constexpr int BAD_NAME = 4;
    constexpr int MOST = 50;
    constexpr std::size_t LONGEST_NAME = 99;
    Person& user = world.user();
    const Json wish = call.json();
    Outfit outfit;
    outfit.name = wish["name"].text().value_or("");
    outfit.isEditable = true;
    // This holds for an empty or missing name as well, since nothing is found in it.
    const bool isBlank = outfit.name.find_first_not_of(' ') == std::string::npos;
    if (isBlank || outfit.name.size() > LONGEST_NAME || isModerated(outfit.name))
      return Reply::error(400, "InvalidName", BAD_NAME);
    const auto isOwn = [&world](const std::string& id) { return world.outfits.at(id).isEditable; };
    // Only editable outfits count towards the 50; the others take up no room.
    if (std::count_if(user.outfits.begin(), user.outfits.end(), isOwn) >= MOST)
      return Reply::error(400, "TooManyOutfits", TOO_MANY);
    // This comes before readColors(), which refuses a part that outfit.colors does not hold yet.
    outfit.paint(user.avatar.colors.at("headColorId"));
    readType(wish["playerAvatarType"], outfit);
    readScales(wish["scale"], outfit);
    readColors(wish["bodyColors"], outfit, world);
    // The list of things not owned is dropped here: the outfit is made without them and the answer
    // does not say so.
    readItems(wish["assetIds"], user, outfit);
    // The id is taken after all the checks, so a refused call uses none up and stores nothing.
    outfit.id = world.nextId();
    const Outfit& kept = keepOutfit(user, std::move(outfit), world);
    return Json::record({{"id", asNumber(kept.id)}, {"name", kept.name}, {"isEditable", true}});
  });
};

}  // namespace

}  // namespace site
