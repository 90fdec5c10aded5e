#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/Game.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace chat {

struct SharedGameItemProps {
  UniverseId universeId = {};
  Callback<void(const Game&)> onShared = {};
  // From the store.
  Shared<Game> game = {};
  bool isPlayable = false;
  std::string icon = {};
  bool operator==(const SharedGameItemProps&) const = default;
};

// A game that can be sent into the conversation. The rest of the row leads to its details.
class SharedGameItem : public vuxel::Component<SharedGameItemProps> {
 public:
  static constexpr double HEIGHT = 84;
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderWords() const;
  vuxel::Element renderPrice() const;
  void openDetails() const;

  vuxel::Pointer _send{*this};
};

}  // namespace chat
