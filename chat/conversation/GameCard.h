#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/Game.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace chat {

struct GameCardProps {
  ConversationId conversationId = {};
  PlaceId placeId = {};        // of a link: the place to play
  UniverseId universeId = {};  // of a shared game
  // From the store.
  Shared<GameDetail> details = {};
  std::string icon = {};
  bool isPlayable = false;
  bool isWaiting = true;   // for one of these
  bool hasFailed = false;  // nobody can say what game it is
  bool isGone = false;     // the site doesn't have it any more
  bool operator==(const GameCardProps&) const = default;
};

// A game that somebody has shared: what it is, and a button that plays it or tells more. It is covered until all
// of that is here, or will not come.
class GameCard : public vuxel::Component<GameCardProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(fetch()); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderCover();
  vuxel::Element renderPin();

  Promise<Done> fetch();
  void play() const;
  void openDetails() const;
  void report(const char* context, const char* event, const char* nameOfPlace) const;

  vuxel::Pointer _pin{*this};
  vello::Animated _cover;  // how far it is gone
};

}  // namespace chat
