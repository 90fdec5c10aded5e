#include "site/Site.h"

// What people think of a game: votes, favourites, and who follows it.
namespace site {

namespace {

constexpr std::size_t MOST_FOLLOWED = 10;

struct Opinions {
  std::map<UniverseId, bool> votes;  // up or down
  std::set<UniverseId> followed;
};

bool holds(const std::vector<UniverseId>& list, const UniverseId& id) {
  return std::find(list.begin(), list.end(), id) != list.end();
}

const Service OPINIONS = [](Site& site) {
  World& world = site.world;
  const auto opinions = std::make_shared<std::map<UserId, Opinions>>();
  (*opinions)[world.userId].followed = {"3001", "3009"};
  const auto own = [opinions, &world]() -> Opinions& { return (*opinions)[world.user().id]; };

  site.on("GET", "games", "v1/games/{universeId}/votes", [&world](const Call& call) -> Reply {
    const Game& game = world.game(call["universeId"]);
    return Json::record({{"id", asNumber(game.id)}, {"upVotes", game.upVotes}, {"downVotes", game.downVotes}});
  });
  site.on("GET", "games", "v1/games/{universeId}/votes/user", [&world, own](const Call& call) -> Reply {
    const Game& game = world.game(call["universeId"]);
    const auto vote = own().votes.find(game.id);
    const bool canVote = holds(world.user().played, game.id);
    return Json::record({{"canVote", canVote},
                         {"userVote", vote == own().votes.end() ? Json() : Json(vote->second)},
                         {"reasonForNotVoteable", canVote ? "" : "PlayGame"}});
  });
  site.on("PATCH", "games", "v1/games/{universeId}/user-votes", [&world, own](const Call& call) -> Reply {
    Game& game = world.game(call["universeId"]);
    const Json vote = call.json()["vote"];  // true, false, or the text "null" for none
    if (!vote.boolean() && vote != Json("null")) return Reply::error(400, "BadVote");
    if (!holds(world.user().played, game.id)) return Reply::error(403, "PlayGame");
    const auto count = [&](bool isUp, int change) { (isUp ? game.upVotes : game.downVotes) += change; };
    if (const auto old = own().votes.extract(game.id)) count(old.mapped(), -1);
    if (vote.boolean()) {
      count(*vote.boolean(), 1);
      own().votes[game.id] = *vote.boolean();
    }
    return Json::record();
  });

  site.on("GET", "games", "v1/games/{universeId}/favorites", [&world](const Call& call) -> Reply {
    return Json::record({{"isFavorited", holds(world.user().favorites, world.game(call["universeId"]).id)}});
  });
  site.on("POST", "games", "v1/games/{universeId}/favorites", [&world](const Call& call) -> Reply {
    Game& game = world.game(call["universeId"]);
    const auto isFavorited = call.json()["isFavorited"].boolean();
    if (!isFavorited) return Reply::error(400, "BadRequest");
    std::vector<UniverseId>& favorites = world.user().favorites;
    game.favorites -= static_cast<std::int64_t>(std::erase(favorites, game.id));
    if (*isFavorited) {
      favorites.insert(favorites.begin(), game.id);  // the newest first
      ++game.favorites;
    }
    return Json::record();
  });

  const std::string following = "v1/users/{userId}/universes/{universeId}";
  site.on("GET", "followings", following + "/status", [&world, own](const Call& call) -> Reply {
    world.user(call["userId"]);
    return Json::record({{"canFollow", own().followed.size() < MOST_FOLLOWED},
                         {"isFollowed", own().followed.contains(world.game(call["universeId"]).id)}});
  });
  site.on("POST", "followings", following, [&world, own](const Call& call) -> Reply {
    world.user(call["userId"]);
    if (call.body.empty()) return Reply::error(411, "LengthRequired");
    if (own().followed.size() >= MOST_FOLLOWED) return Reply::error(403, "FollowLimitReached");
    own().followed.insert(world.game(call["universeId"]).id);
    return Json::record();
  });
  site.on("DELETE", "followings", following, [&world, own](const Call& call) -> Reply {
    world.user(call["userId"]);
    if (call.body.empty()) return Reply::error(411, "LengthRequired");
    own().followed.erase(world.game(call["universeId"]).id);
    return Json::record();
  });
};

}  // namespace

}  // namespace site
