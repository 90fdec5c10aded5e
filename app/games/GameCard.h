#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "common/games/Game.h"
#include "common/games/GameSort.h"
#include "common/http/PerformFetch.h"
#include "common/navigation/Page.h"
#include "common/users/User.h"
#include "engine/Tasks.h"
#include "engine/input/Input.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace app {

struct QuickGameLaunchReports {  // of a card that is held: its game is about to start, has started, or can't
  Callback<void()> entry = {}, success = {};
  Callback<void(const std::string& reason)> failure = {};
  bool operator==(const QuickGameLaunchReports&) const = default;
};

struct GameCardProps {
  GameSortEntry entry = {};
  Vector2 size = {};
  int index = 0;  // in its list, counted from 1
  Callback<void(int index)> reportGameDetailOpened = {};
  QuickGameLaunchReports reportQuickGameLaunch = {};
  bool useSidewaysNavigation = false;  // the game's page comes in place of the one on top
  bool friendFooterEnabled = false;
  // From the store.
  Shared<Game> game = {};
  std::string icon = {};
  std::vector<Shared<User>> friends = {};  // who play it
  RetrievalStatus playabilityStatus = RetrievalStatus::NotStarted;
  std::string refusal = {};  // why it can't be played
  Route route = {};
  bool operator==(const GameCardProps&) const = default;
};

// A game that starts when its card is held. A tap opens the game's page, or tells which friends play it.
class GameCard : public vuxel::Component<GameCardProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  enum class Launch : std::uint8_t { None, Running, Rewinding };

  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderFooter();

  void press(const Input& input);
  void release(const Input& input);
  void tap(const Input& input);
  void openDetails();
  void showFriends();
  Promise<Done> waitForLaunch();
  void launch();
  void turn(Launch launch);

  Launch _launch = Launch::None;
  std::unique_ptr<Busy::Guard> _hold;  // while this card is pressed, and no other can be
  bool _isTap = false;                 // what is pressed now and not held yet
  Newest _press;
  vello::Animated _scale{{.frequency = 5, .dampingRatio = 0.8}};  // small before the game is about to start
  const Callback<void()> _done = [this] { launch(); }, _rewound = [this] { turn(Launch::None); };
  const ObjectRef _card = ObjectRef::slot(), _footer = ObjectRef::slot();
};

}  // namespace app
