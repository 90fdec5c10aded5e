#pragma once

#include <optional>
#include <string>

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/Game.h"
#include "common/games/GameStates.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace app {

// What the play button does, from what is known of a game. One whose playability could not be learned may be tried.
struct PlayabilityFacts {
  RetrievalStatus playabilityStatus = RetrievalStatus::NotStarted, detailsStatus = RetrievalStatus::NotStarted;
  std::optional<GamePlayability> playability = {};
  Shared<GameDetail> game = {};
  std::optional<GameProductInfo> product = {};
  bool operator==(const PlayabilityFacts&) const = default;
};
PlayButtonStates selectPlayButtonState(const PlayabilityFacts& facts);

struct PlayButtonProps {
  UniverseId universeId = {};
  std::string referralSource = {};
  Attributes attributes = {};
  // From the store.
  PlayabilityFacts facts = {};
  bool mayVoteOncePlayed = false;
  bool operator==(const PlayButtonProps&) const = default;
};

// Starts a game, sells access to it, or says why neither can be.
class PlayButton : public vuxel::Component<PlayButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void activate(const std::string& themeName);
  void launch();
  void explain();
  void buy(const std::string& themeName);

  vuxel::Pointer _pointer{*this};
};

struct ActionBarProps {
  UniverseId universeId = {};
  double margin = 0, bottomPadding = 0;
  std::string referralSource = {};
  // From the store.
  bool isLoading = false, canOpenMore = false;
  double screenWidth = 0;
  bool operator==(const ActionBarProps&) const = default;
};

// Lies over the lower edge of a game's page, which fades into it: the button to play, and what else one can do.
class ActionBar : public vuxel::Component<ActionBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);
  static double height(double bottomPadding);  // with the fading above it

 private:
  vuxel::Element render() override;
  vuxel::Element renderMoreButton();
  void openMore(const std::string& themeName);
  ObjectRef _more = ObjectRef::slot(), _bar = ObjectRef::slot();
};

}  // namespace app
