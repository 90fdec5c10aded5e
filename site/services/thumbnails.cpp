#include "base/Text.h"
#include "engine/Tasks.h"
#include "site/Pictures.h"
#include "site/Site.h"
#include "site/wardrobes.h"

namespace site {

namespace {

int sideOf(std::string_view text) { return std::clamp(toNumber<int>(text).value_or(150), 1, 1920); }

std::optional<Size> sizeOf(const std::string& text) {  // "150x150"
  const std::size_t by = text.find('x');
  if (by == std::string::npos) return std::nullopt;
  return Size{sideOf(text.substr(0, by)), sideOf(text.substr(by + 1))};
}

std::string addressOf(const std::string& type, const std::string& id, Size size) {
  return "kvrthumb://type=" + type + "&id=" + id + "&w=" + std::to_string(size.width) +
         "&h=" + std::to_string(size.height);
}

}  // namespace

Drawing assetPicture(const std::string& id, Size size, const World& world) {
  if (const auto item = world.items.find(id); item != world.items.end()) {
    if (item->second.isCharacter())
      return [portrait = portraitOf(outfitOf(id, world), world), size] { return personPicture(portrait, "", size); };
    return [&item = item->second, size] { return itemPicture(item, size); };
  }
  if (const Game* const game = world.gameAt(id)) return [game, size] { return gamePicture(*game, 0, size); };
  const std::size_t digits = std::max<std::size_t>(id.size(), 2) - 2;
  const Game* const game = world.gameAt(id.substr(0, digits));
  if (!game) return {};
  return
      [game, number = toNumber<int>(id.substr(digits)).value_or(0), size] { return gamePicture(*game, number, size); };
}

namespace {

Drawing picture(const std::string& kind, const std::string& id, Size size, const World& world) {
  const bool isHead = kind.starts_with("HeadShot") || kind.starts_with("AvatarHeadShot");
  if (isHead || kind.starts_with("Avatar")) {
    const auto person = world.people.find(id);
    if (person == world.people.end()) return {};
    engine::Portrait portrait = portraitOf(person->second.avatar, world);
    portrait.isHeadShot = isHead;
    const std::string backdrop = kind == "Avatar.ashx" ? "" : person->second.backdrop;
    return [=] { return personPicture(portrait, backdrop, size); };
  }
  if (kind.starts_with("Outfit")) {
    const auto outfit = world.outfits.find(id);
    if (outfit == world.outfits.end()) return {};
    return [portrait = portraitOf(outfit->second, world), size] { return personPicture(portrait, "#C3C9D1", size); };
  }
  const auto game = world.games.find(id);
  return assetPicture(game == world.games.end() ? id : game->second.placeId, size, world);
}

// The pictures of the ids, as many as there are, in the size that the call asks for.
Reply picturesOf(const std::string& ids, const Call& call,
                 const std::function<std::string(const std::string& id, Size size)>& find,
                 std::string_view separator = ",") {
  const std::optional<Size> size = sizeOf(call["size"]);
  if (!size) return Reply::error(400, "BadSize");
  Json::List data;
  for (const std::string_view part : split(ids, separator)) {
    const std::string id(part);
    const std::string address = find(id, *size);
    if (!address.empty()) {
      data.push_back(Json::record({{"targetId", asNumber(id)}, {"state", "Completed"}, {"imageUrl", address}}));
    }
  }
  return dataOf(std::move(data));
}

const Service THUMBNAILS = [](Site& site) {
  const World& world = site.world;

  // "Avatar.ashx", "AvatarHeadShot.ashx", "GameIcon.ashx", "Asset.ashx", "BundleThumbnail.ashx", "Outfit.ashx"
  for (const char* host : {"www", "assetgame"}) {
    site.on("GET", host, "Thumbs/{kind}", [&world](const Call& call) -> Reply {
      const std::string id = call["id"] + call["assetId"] + call["userId"];  // the kinds name it differently
      Drawing drawing = picture(call["kind"], id, {sideOf(call["width"]), sideOf(call["height"])}, world);
      return drawing ? Reply::png(std::move(drawing)) : Reply::notFound();
    });
  }

  site.on("GET", "www", "outfit-thumbnail/image", [&world](const Call& call) -> Reply {
    const Size size = {sideOf(call["width"]), sideOf(call["height"])};
    Drawing drawing = picture("Outfit", call["userOutfitId"], size, world);
    return drawing ? Reply::png(std::move(drawing)) : Reply::notFound();
  });

  // The console asks whether a picture is ready before it shows it.
  const auto state = [](const std::string& address, bool isFinal, int instead = 0) {
    return Json::record({{"Url", address}, {"Final", isFinal}, {"SubstitutionType", instead}});
  };
  const auto sizeIn = [](const Call& call) { return Size{sideOf(call["width"]), sideOf(call["height"])}; };
  site.on("GET", "assetgame", "asset-thumbnail/json", [&world, state, sizeIn](const Call& call) -> Reply {
    enum { Shown, Unapproved, PendingReview };
    const std::string id = call["assetId"];
    if (!assetPicture(id, sizeIn(call), world)) return Reply::notFound();
    const auto review = world.assetReviews.find(id);
    const bool isPending = review != world.assetReviews.end() && review->second == "ReviewPending";
    const int instead = review == world.assetReviews.end() ? Shown : isPending ? PendingReview : Unapproved;
    return state(addressOf("Asset", id, sizeIn(call)), true, instead);
  });
  site.on("GET", "www", "avatar-thumbnail/json", [&world, state, sizeIn](const Call& call) -> Reply {
    constexpr double DRAWING = 0.5;
    const auto person = world.people.find(call["userId"]);
    if (person == world.people.end()) return Reply::notFound();
    const bool isDrawn = engine::now() - person->second.dressedAt >= DRAWING;
    return state(addressOf("Avatar", person->first, sizeIn(call)), isDrawn);
  });
  site.on("GET", "www", "outfit-thumbnail/json", [&world, state, sizeIn](const Call& call) -> Reply {
    const std::string id = call["userOutfitId"];
    if (!world.outfits.contains(id)) return Reply::notFound();
    return state(addressOf("Outfit", id, sizeIn(call)), true);
  });

  // What the video service shows of a game's video.
  site.on("GET", "stills", "vi/{video}/hqdefault.jpg", [&world](const Call& call) -> Reply {
    const std::string video = call["video"];  // "video-3001"
    const auto game = world.games.find(video.substr(video.find('-') + 1));
    if (game == world.games.end()) return Reply::notFound();
    return Reply::png([&game = game->second] { return gamePicture(game, game.pictures + 1, {480, 360}); });
  });

  site.on("GET", "api", "users/{userId}/thumbnail", [&world](const Call& call) -> Reply {
    if (!world.people.contains(call["userId"])) return Reply::notFound();
    const std::optional<Size> size = sizeOf(call["size"]);
    if (!size) return Reply::error(400, "BadSize");
    return Json::record({{"address", addressOf(call["type"], call["userId"], *size)}, {"isFinal", true}});
  });

  site.on("GET", "thumbnails", "v1/games/icons", [&world](const Call& call) -> Reply {
    return picturesOf(call["universeIds"], call, [&world](const std::string& id, Size size) {
      const auto game = world.games.find(id);
      return game == world.games.end() ? std::string() : addressOf("GameIcon", game->second.placeId, size);
    });
  });
  site.on("GET", "thumbnails", "v1/groups/icons", [&world](const Call& call) -> Reply {
    const auto iconOfTheirGame = [&world](const std::string& id, Size size) {
      const auto isTheirs = [&](const auto& game) {
        return game.second.creatorType == "Group" && game.second.creatorId == id;
      };
      const auto game = std::find_if(world.games.begin(), world.games.end(), isTheirs);
      return game == world.games.end() ? std::string() : addressOf("GameIcon", game->second.placeId, size);
    };
    return picturesOf(call["groupIds"], call, iconOfTheirGame, ";");
  });
  for (const auto& [path, type] :
       {std::pair("v1/users/avatar", "Avatar"), {"v1/users/avatar-headshot", "AvatarHeadShot"}}) {
    site.on("GET", "thumbnails", path, [&world, type = type](const Call& call) -> Reply {
      return picturesOf(call["userIds"], call, [&](const std::string& id, Size size) {
        const auto person = world.people.find(id);
        if (person == world.people.end()) return std::string();
        const double dressedAt = person->second.dressedAt;  // whoever has changed looks gets a new address
        return addressOf(type, id, size) + (dressedAt > 0 ? "&cb=" + numberText(dressedAt) : "");
      });
    });
  }

  site.on("GET", "thumbnails", "v1/assets", [&world](const Call& call) -> Reply {
    return picturesOf(joined(call.all("assetIds"), ","), call, [&world](const std::string& id, Size size) {
      return assetPicture(id, size, world) ? addressOf("Asset", id, size) : std::string();
    });
  });
  site.on("GET", "thumbnails", "v1/bundles/thumbnails", [&world](const Call& call) -> Reply {
    return picturesOf(call["bundleIds"], call, [&world](const std::string& id, Size size) {
      return world.items.contains(id) ? addressOf("BundleThumbnail", id, size) : std::string();
    });
  });

  site.on("GET", "games", "v1/games/game-thumbnails", [&world](const Call& call) -> Reply {
    Json::List pictures;
    for (const std::string& token : call.all("imageTokens")) {  // "T_" and the place
      const Game* const game = world.gameAt(token.substr(std::min<std::size_t>(token.size(), 2)));
      if (!game) continue;
      const Size size = {sideOf(call["width"]), sideOf(call["height"])};
      const std::string address = addressOf("GameIcon", game->placeId, size);
      pictures.push_back(Json::record({{"universeId", asNumber(game->id)},
                                       {"placeId", asNumber(game->placeId)},
                                       {"url", address},
                                       {"cdnUrl", address},
                                       {"final", true},
                                       {"retryToken", nullptr}}));
    }
    return Json(std::move(pictures));
  });
};

}  // namespace

}  // namespace site
