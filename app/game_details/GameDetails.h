#pragma once

#include <string>

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/Game.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameDetailsSectionsProps {
  UniverseId universeId = {};
  double width = 0, margin = 0;
  bool isOnPage = false;         // and not on a sheet
  Shared<GameDetail> game = {};  // from the store
  bool operator==(const GameDetailsSectionsProps&) const = default;
};

// All that there is to tell of a game, one part below the other.
class GameDetailsSections : public vuxel::Component<GameDetailsSectionsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

struct GameDetailsContentProps {
  UniverseId universeId = {};
  double width = 0, margin = 0;
  RetrievalStatus status = RetrievalStatus::NotStarted;
  Callback<Promise<Done>()> onRetry = {};
  Length roomForFailure = WHOLE;        // above the bar with the buttons
  Callback<void(double y)> onScrolled;  // down to there
  bool isOnPage = false;                // which it scrolls by itself; a sheet scrolls what it holds
  bool isUnknown = false;               // from the store: there is no such game
  bool operator==(const GameDetailsContentProps&) const = default;
};

// Them, or that they are on their way.
class GameDetailsContent : public vuxel::Component<GameDetailsContentProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderSections();
};

double widthOfGameDetails(const kelta::State& store);
double marginOfGameDetails(double width);

struct GameDetailsProps {
  UniverseId universeId = {};
  Callback<void()> onClose = {};
  std::string referralSource = {};
  // From the store.
  RetrievalStatus status = RetrievalStatus::NotStarted;
  double topBarHeight = 0, width = 0, height = 0;
  std::string genre = {};
  bool operator==(const GameDetailsProps&) const = default;
};

// A game's page.
class GameDetails : public vuxel::Component<GameDetailsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(fetch()); }
  void willUnmount() override { props.onClose(); }
  vuxel::Element render() override;
  vuxel::Element renderBackground();
  Promise<Done> fetch();

  const vuxel::Binding<double> _way{0};  // that the page is scrolled
  const Callback<void(double)> _follow = [this](double y) { _way.set(y); };
};

}  // namespace app
