#pragma once

#include <cstddef>
#include <set>

#include "chat/records/Conversation.h"
#include "common/games/Game.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct BrowseGamesProps {
  ConversationId conversationId = {};
  bool isSharing = false;  // from the store
  bool operator==(const BrowseGamesProps&) const = default;
};

struct BrowseGamesState {
  std::size_t selected = 0;
  bool operator==(const BrowseGamesState&) const = default;
};

// Four sorts of games, of which one can be sent into a conversation.
class BrowseGames : public vuxel::Component<BrowseGamesProps, BrowseGamesState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { select(0); }
  void didMount() override;
  vuxel::Element render() override;
  void select(std::size_t index);
  void share(const Game& game) const;

  std::set<std::size_t> _fetched;  // each sort is fetched when it is first shown, and stays as it is
  const Callback<void(const Game&)> _share = [this](const Game& game) { share(game); };
};

}  // namespace chat
