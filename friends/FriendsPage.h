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
  std::vector<std::string> friendIds = {};         // who plays first, then who is online
  std::vector<Shared<PlaceInfoModel>> games = {};  // that friends play
  bool operator==(const FriendsPageProps&) const = default;
};

struct FriendsPageState {
  std::string chosenGame;                                            // universe id; "": the first one
  std::map<std::string, std::map<std::string, Invitation>> invited;  // by game and friend
  bool operator==(const FriendsPageState&) const = default;
};

class FriendsPage : public vuxel::Component<FriendsPageProps, FriendsPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props);
  void didMount() override;
  vuxel::Element render() override;

 private:
  Promise<Done> load();
  Promise<Done> invite(std::string userId);
  Shared<PlaceInfoModel> chosenGame() const;  // null while there is none
  vuxel::Element renderFailure();
  vuxel::Element renderGames() const;
  vuxel::Element renderFriends() const;

  const Callback<void(const std::string&)> _invite = [this](const std::string& userId) { run(invite(userId)); };
  const Callback<void(const std::string&)> _choose = [this](const std::string& universeId) {
    setState([&](FriendsPageState& now) { now.chosenGame = universeId; });
  };
};

}  // namespace friends
