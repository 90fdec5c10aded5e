#pragma once

#include <optional>

#include "chat/playing_together/playedGames.h"
#include "common/games/PlaceInfoModel.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct PlayedGameCardProps {
  PlayedGame game = {};
  ConversationId conversationId = {};
  Shared<PlaceInfoModel> place = {};  // from the store
  bool operator==(const PlayedGameCardProps&) const = default;
};

struct PlayedGameCardState {
  std::optional<Rect> menuAnchor = {};  // while the menu is open
  bool operator==(const PlayedGameCardState&) const = default;
};

// A game of the drawer with those who are in it, and a button that joins them. A tap on the rest opens a menu: play,
// pin or unpin, details.
class PlayedGameCard : public vuxel::Component<PlayedGameCardProps, PlayedGameCardState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderWords() const;
  vuxel::Element renderMenu() const;

  bool isPlayable() const { return props.place && props.place->isPlayable == true; }
  void openMenu();
  void play() const;
  void openDetails() const;

  const ObjectRef _card = ObjectRef::slot();
  const vuxel::Binding<double> _room{0};  // for the name and the friends, side by side
  const Callback<void()> _openMenu = [this] { openMenu(); };
  const Callback<void()> _closeMenu = [this] { setState(&PlayedGameCardState::menuAnchor, std::nullopt); };
};

}  // namespace chat
