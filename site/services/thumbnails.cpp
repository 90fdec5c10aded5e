#include "site/Pictures.h"
#include "site/Site.h"

namespace site {

namespace {

int sideOf(const std::string& text) {
  int side = 150;
  std::from_chars(text.data(), text.data() + text.size(), side);
  return std::clamp(side, 1, 1920);
}

std::string addressOf(const std::string& type, const std::string& id, int width, int height) {
  return "kvrthumb://type=" + type + "&id=" + id + "&w=" + std::to_string(width) + "&h=" + std::to_string(height);
}

// The pictures of the ids, as many as there are, in the size that the call asks for.
Reply picturesOf(const std::string& ids, const Call& call,
                 const std::function<std::string(const std::string& id, int width, int height)>& find) {
  const std::string size = call["size"];
  const std::size_t by = size.find('x');
  if (by == std::string::npos) return Reply::error(400, "BadSize");
  Json::List data;
  for (std::string_view rest = ids; !rest.empty();) {
    const std::string id(rest.substr(0, rest.find(',')));
    rest.remove_prefix(std::min(rest.size(), id.size() + 1));
    const std::string address = find(id, sideOf(size.substr(0, by)), sideOf(size.substr(by + 1)));
    if (!address.empty()) {
      data.push_back(Json::record({{"targetId", std::stol(id)}, {"state", "Completed"}, {"imageUrl", address}}));
    }
  }
  return Json::record({{"data", std::move(data)}});
}

const Service THUMBNAILS = [](Site& site) {
  // "Avatar.ashx", "AvatarHeadShot.ashx", "GameIcon.ashx", "Asset.ashx"
  site.on("GET", "www", "Thumbs/{kind}", [&world = site.world](const Call& call) -> Reply {
    const bool isPerson = call["kind"].starts_with("Avatar");
    const std::string id = call["id"] + call["assetId"] + call["userId"];  // the kinds name it differently
    if (isPerson ? !world.people.contains(id) : !world.gameAt(id)) return Reply::notFound();
    const int width = sideOf(call["width"]);
    const int height = sideOf(call["height"]);
    return Reply::png(isPerson ? portrait(id, width, height) : scenery(id, width, height));
  });

  site.on("GET", "api", "users/{userId}/thumbnail", [&world = site.world](const Call& call) -> Reply {
    if (!world.people.contains(call["userId"])) return Reply::notFound();
    const std::string size = call["size"];
    const std::size_t by = size.find('x');
    if (by == std::string::npos) return Reply::error(400, "BadSize");
    const std::string address =
        addressOf(call["type"], call["userId"], sideOf(size.substr(0, by)), sideOf(size.substr(by + 1)));
    return Json::record({{"address", address}, {"isFinal", true}});
  });

  site.on("GET", "thumbnails", "v1/games/icons", [&world = site.world](const Call& call) -> Reply {
    return picturesOf(call["universeIds"], call, [&world](const std::string& id, int width, int height) {
      const auto game = world.games.find(id);
      return game == world.games.end() ? std::string() : addressOf("GameIcon", game->second.placeId, width, height);
    });
  });
  for (const auto& [path, type] :
       {std::pair("v1/users/avatar", "Avatar"), {"v1/users/avatar-headshot", "AvatarHeadShot"}}) {
    site.on("GET", "thumbnails", path, [&world = site.world, type = type](const Call& call) -> Reply {
      return picturesOf(call["userIds"], call, [&](const std::string& id, int width, int height) {
        return world.people.contains(id) ? addressOf(type, id, width, height) : std::string();
      });
    });
  }

  site.on("GET", "games", "v1/games/game-thumbnails", [&world = site.world](const Call& call) -> Reply {
    Json::List pictures;
    for (const std::string& token : call.all("imageTokens")) {  // "T_" and the place
      const Game* const game = world.gameAt(token.substr(std::min<std::size_t>(token.size(), 2)));
      if (!game) continue;
      pictures.push_back(
          Json::record({{"universeId", std::stol(game->id)},
                        {"placeId", std::stol(game->placeId)},
                        {"url", addressOf("GameIcon", game->placeId, sideOf(call["width"]), sideOf(call["height"]))},
                        {"final", true},
                        {"retryToken", nullptr}}));
    }
    return Json(std::move(pictures));
  });
};

}  // namespace

}  // namespace site
