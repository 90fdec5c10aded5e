#pragma once

#include <map>
#include <string>
#include <vector>

#include "common/games/PlaceInfoModel.h"
#include "common/http/PerformFetch.h"
#include "friends/FriendTile.h"

namespace friends {

struct FriendsPageProps {  // all from the store
  RetrievalStatus status = RetrievalStatus::NotStarted;
  std::vector<UserId> friendIds = {};              // who plays first, then who is online
  std::vector<Shared<PlaceInfoModel>> games = {};  // that friends play
  bool operator==(const FriendsPageProps&) const = default;
};

struct FriendsPageState {
  UniverseId chosenGame;  // "": the first one
  std::map<UniverseId, std::map<UserId, Invitation>> invited;
  bool operator==(const FriendsPageState&) const = default;
};

class FriendsPage : public vuxel::Component<FriendsPageProps, FriendsPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;

  Promise<Done> load();
  Promise<Done> invite(UserId userId);
  Shared<PlaceInfoModel> chosenGame() const;  // null while there is none
  vuxel::Element renderFailure();
  vuxel::Element renderGames() const;
  vuxel::Element renderFriends() const;

  const Callback<void(const UserId&)> _invite = [this](const UserId& userId) { run(invite(userId)); };
  const Callback<void(const UniverseId&)> _choose = [this](const UniverseId& universeId) {
    setState(&FriendsPageState::chosenGame, universeId);
  };
};

}  // namespace friends
