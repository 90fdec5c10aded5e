#include "common/configuration/Features.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/games/slices.h"

namespace shell {

namespace {

Json asNumber(const std::string& id) { return toNumber<std::int64_t>(id); }

Json entryOf(const GameSortEntry& entry) {
  return Json::record({{"HasData", true},
                       {"PlaceId", asNumber(entry.placeId)},
                       {"IsSponsored", entry.isSponsored},
                       {"NativeAdData", entry.adId}});
}

Json gameOf(const Place& place) {
  return Json::record({{"PlaceId", asNumber(place.id)},
                       {"UniverseId", asNumber(place.universeId)},
                       {"Name", place.name},
                       {"CreatorName", place.creatorName},
                       {"CreatorUserId", asNumber(place.creatorId)},
                       {"IconId", asNumber(place.iconId)},
                       {"ImageToken", place.imageToken},
                       {"PlayerCount", place.playerCount},
                       {"VoteData", Json::record({{"UpVotes", place.upVotes}, {"DownVotes", place.downVotes}})}});
}

// Keeps the featured games and those played last where a running game can read them, to offer what to play next.
class NextGames final : public Owner {
 public:
  NextGames(Session& session, std::shared_ptr<engine::ConsoleBridge> bridge) : _bridge(std::move(bridge)) {
    listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) {
      if (now[slices::Sorts] == before[slices::Sorts] && now[slices::Places] == before[slices::Places]) return;
      write(now);
    });
  }
  ~NextGames() override { share({}, {}); }

 private:
  void write(const kelta::State& store) {
    constexpr std::pair<SortKind, const char*> SHARED[] = {{SortKind::MyRecent, "-2"}, {SortKind::Featured, "3"}};
    Json sorts = Json::record(), games = Json::record();
    for (const auto& [kind, number] : SHARED) {
      const Shared<PlaceSort> sort = store[slices::Sorts].shownOf(kind);
      if (!sort) continue;
      Json places = Json::record();
      for (std::size_t i = 0; i < sort->entries.size(); ++i) {
        const GameSortEntry& entry = sort->entries[i];
        places.set(std::to_string(i + 1), entryOf(entry));
        if (const auto place = store[slices::Places].get(entry.placeId)) games.set(place->id, gameOf(*place));
      }
      sorts.set(number, Json::record({{"orderedSort", std::move(places)}}));
    }
    share(std::move(sorts), std::move(games));
  }
  void share(const Json& sorts, const Json& games) const {  // null: none
    Json::Record shared = _bridge->shared().members();
    std::erase_if(shared,
                  [](const Json::Member& member) { return member.first == "sorts" || member.first == "games"; });
    if (!sorts.isNull()) shared.emplace_back("sorts", sorts);
    if (!games.isNull()) shared.emplace_back("games", games);
    _bridge->setShared(Json::record(std::move(shared)));
  }

  const std::shared_ptr<engine::ConsoleBridge> _bridge;
};

const WhileSignedIn NEXT_GAMES{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> {
      const auto bridge = engine::current().host().console.bridge;
      return flags::XboxPlayNextGame() && bridge ? std::make_shared<NextGames>(session, bridge) : nullptr;
    }};

}  // namespace

}  // namespace shell
