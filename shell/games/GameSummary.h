#pragma once

#include "base/Shared.h"
#include "packages/vuxel/Component.h"
#include "shell/games/Place.h"
#include "shell/look/Look.h"

namespace shell {

struct GameSummaryProps {
  PlaceId placeId = {};  // "": nothing to tell
  bool isSponsored = false;
  bool isSeen = true;
  bool hasImages = false;  // somebody shows them, too
  FontWeight titleWeight = FontWeight::Light;
  Attributes attributes = {};  // with its size
  Shared<Place> place = {};    // from the store
  bool operator==(const GameSummaryProps&) const = default;
};

// A game in a few lines: its name, what people think of it, who made it, what it is about. What is not known yet is
// fetched once the person has stayed with it for a moment.
class GameSummary : public vuxel::Component<GameSummaryProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(load()); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Children opinions() const;
  Promise<Done> load();

  Newest _turns;
};

}  // namespace shell
