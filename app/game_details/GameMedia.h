#pragma once

#include <vector>

#include "common/Ids.h"
#include "common/games/GameMedia.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameMediaItem {
  std::string image = {};  // its address
  bool isVideo = false;
  std::string videoHash = {}, videoTitle = {};
  bool operator==(const GameMediaItem&) const = default;
};

struct GameMediaAccordionViewProps {
  UniverseId universeId = {};
  double width = 0;
  Attributes attributes = {};
  std::vector<GameMediaItem> items = {};  // from the store
  bool operator==(const GameMediaAccordionViewProps&) const = default;
};

// A game's pictures and videos on a pile. A video plays in the host, once whoever must be asked has agreed to leave.
class GameMediaAccordionView : public vuxel::Component<GameMediaAccordionViewProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void open(const GameMediaItem& item, const std::string& questionTheme);  // "": without the question

  const Callback<void()> _firstLoaded = [this] { renderAgain(); };  // the edges below it look different now
};

}  // namespace app
