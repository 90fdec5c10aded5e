#include "engine/Tasks.h"
#include "site/Site.h"

// What people think of a game: votes, favourites, and who follows it.
namespace site {

namespace {

constexpr std::size_t MOST_FOLLOWED = 10;

class Patience {  // of the older site, with somebody who changes their mind
 public:
  bool allows() {
    constexpr std::size_t MOST = 20;
    constexpr double MINUTE = 60;
    std::erase_if(_times, [](double time) { return time < engine::now() - MINUTE; });
    if (_times.size() >= MOST) return false;
    _times.push_back(engine::now());
    return true;
  }

 private:
  std::vector<double> _times;
};

bool holds(const std::vector<UniverseId>& list, const UniverseId& id) {
  return std::find(list.begin(), list.end(), id) != list.end();
}

// Who has played a game can vote on it: up, down, or no longer.
void vote(Game& game, std::optional<bool> vote, Person& user) {
  const auto count = [&](bool isUp, int change) { (isUp ? game.upVotes : game.downVotes) += change; };
  if (const auto old = user.votes.extract(game.id)) count(old.mapped(), -1);
  if (!vote) return;
  count(*vote, 1);
  user.votes[game.id] = *vote;
}

void favor(Game& game, bool isFavorite, Person& user) {
  game.favorites -= static_cast<std::int64_t>(std::erase(user.favorites, game.id));
  if (!isFavorite) return;
  user.favorites.insert(user.favorites.begin(), game.id);  // the newest first
  ++game.favorites;
}

Json voteOf(const Person& user, const Game& game) {
  const auto vote = user.votes.find(game.id);
  return vote == user.votes.end() ? Json() : Json(vote->second);
}

const Service OPINIONS = [](Site& site) {
  World& world = site.world;

  site.on("GET", "games", "v1/games/{universeId}/votes", [&world](const Call& call) -> Reply {
    const Game& game = world.game(call["universeId"]);
    return Json::record({{"id", asNumber(game.id)}, {"upVotes", game.upVotes}, {"downVotes", game.downVotes}});
  });
  site.on("GET", "games", "v1/games/{universeId}/votes/user", [&world](const Call& call) -> Reply {
    const Game& game = world.game(call["universeId"]);
    const bool canVote = holds(world.user().played, game.id);
    return Json::record({{"canVote", canVote},
                         {"userVote", voteOf(world.user(), game)},
                         {"reasonForNotVoteable", canVote ? "" : "PlayGame"}});
  });
  site.on("PATCH", "games", "v1/games/{universeId}/user-votes", [&world](const Call& call) -> Reply {
    Game& game = world.game(call["universeId"]);
    const Json wish = call.json()["vote"];  // true, false, or the text "null" for none
    if (!wish.boolean() && wish != Json("null")) return Reply::error(400, "BadVote");
    if (!holds(world.user().played, game.id)) return Reply::error(403, "PlayGame");
    vote(game, wish.boolean(), world.user());
    return Json::record();
  });

  site.on("GET", "games", "v1/games/{universeId}/favorites", [&world](const Call& call) -> Reply {
    return Json::record({{"isFavorited", holds(world.user().favorites, world.game(call["universeId"]).id)}});
  });
  site.on("POST", "games", "v1/games/{universeId}/favorites", [&world](const Call& call) -> Reply {
    Game& game = world.game(call["universeId"]);
    const auto isFavorited = call.json()["isFavorited"].boolean();
    if (!isFavorited) return Reply::error(400, "BadRequest");
    favor(game, *isFavorited, world.user());
    return Json::record();
  });

  // The same by place, for the console.
  site.on("GET", "www", "PlaceItem/GameDetailsVotingPanelJson", [&world](const Call& call) -> Reply {
    const Game& game = world.gameOf(call["placeId"]);
    const bool canVote = holds(world.user().played, game.id);
    return Json::record({{"VotingModel", Json::record({{"UpVotes", game.upVotes},
                                                       {"DownVotes", game.downVotes},
                                                       {"UserVote", voteOf(world.user(), game)},
                                                       {"CanVote", canVote},
                                                       {"ReasonForNotVoteable", canVote ? "" : "PlayGame"}})}});
  });
  const auto patience = std::make_shared<std::map<UserId, Patience>>();
  site.on("POST", "www", "voting/vote", [&world, patience](const Call& call) -> Reply {
    static const std::map<std::string, std::optional<bool>> VOTES = {{"true", true}, {"false", false}, {"nil", {}}};
    Game& game = world.gameOf(call["assetId"]);
    Person& user = world.user();
    const auto wish = VOTES.find(call["vote"]);
    if (wish == VOTES.end()) return Reply::error(400, "BadVote");
    const auto refused = [](const char* why) { return Json::record({{"Success", false}, {"ModalType", why}}); };
    if (!holds(user.played, game.id)) return refused("PlayGame");
    if (!(*patience)[user.id].allows()) return refused("FloodCheckThresholdMet");
    vote(game, wish->second, user);
    return Json::record({{"Success", true}});
  });
  site.on("POST", "www", "favorite/toggle", [&world, patience](const Call& call) -> Reply {
    Game& game = world.gameOf(call["assetID"]);
    Person& user = world.user();
    if (!(*patience)[user.id].allows())
      return Json::record({{"success", false}, {"message", "You are doing that too much. Try again in a minute."}});
    favor(game, !holds(user.favorites, game.id), user);
    return Json::record({{"success", true}});
  });

  const auto followed = std::make_shared<std::map<UserId, std::set<UniverseId>>>();
  (*followed)[world.userId] = {"3001", "3009"};
  const auto own = [followed, &world]() -> std::set<UniverseId>& { return (*followed)[world.user().id]; };
  const std::string following = "v1/users/{userId}/universes/{universeId}";
  site.on("GET", "followings", following + "/status", [&world, own](const Call& call) -> Reply {
    world.user(call["userId"]);
    return Json::record({{"canFollow", own().size() < MOST_FOLLOWED},
                         {"isFollowed", own().contains(world.game(call["universeId"]).id)}});
  });
  site.on("POST", "followings", following, [&world, own](const Call& call) -> Reply {
    world.user(call["userId"]);
    if (call.body.empty()) return Reply::error(411, "LengthRequired");
    if (own().size() >= MOST_FOLLOWED) return Reply::error(403, "FollowLimitReached");
    own().insert(world.game(call["universeId"]).id);
    return Json::record();
  });
  site.on("DELETE", "followings", following, [&world, own](const Call& call) -> Reply {
    world.user(call["userId"]);
    if (call.body.empty()) return Reply::error(411, "LengthRequired");
    own().erase(world.game(call["universeId"]).id);
    return Json::record();
  });
};

}  // namespace

}  // namespace site
