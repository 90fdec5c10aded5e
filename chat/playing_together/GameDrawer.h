#pragma once

#include "chat/playing_together/playedGames.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GameDrawerProps {
  ConversationId conversationId = {};
  bool isOnTop = false;  // the conversation
  bool isOpen = false;
  Callback<void(bool isOpen)> onTurned = {};  // it shall open or close: its owner does it
  // From the store.
  PlayedGames games = {};
  double screenHeight = 0;
  bool operator==(const GameDrawerProps&) const = default;
};

struct GameDrawerState {
  bool isExpanded = false;  // or there is only the first game
  double contentHeight = 0;
  bool operator==(const GameDrawerState&) const = default;
};

// Below the bar of a conversation: the games that one can play together. It opens by itself where somebody plays as the
// conversation comes to the top, unless it would hide the messages, and closes for who writes.
class GameDrawer : public vuxel::Component<GameDrawerProps, GameDrawerState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override { follow({}); }
  void willUpdate(const Props& next) override;
  void didUpdate(const Props& previous, const GameDrawerState&) override { follow(previous); }
  vuxel::Element render() override;
  vuxel::Children renderGames();
  vuxel::Element renderExpandButton();

  void follow(const Props& previous);
  std::size_t shownCount() const;
  void reportCards() const;

  PlayedGames _games;         // as they are listed: while it is open, none takes the place of another
  bool _hasExpanded = false;  // by itself: once
  vello::Animated _height;
};

}  // namespace chat
