#pragma once

#include "packages/vuxel/Component.h"
#include "shell/settings/GameplaySettings.h"

namespace shell {

struct GameplayPanelProps {
  bool isOnTop = false;  // its screen
  int error = 0;         // of the error that led there: the gamepad comes to what caused it
  ObjectRef first = {};  // a slot for its first button
  Attributes attributes = {};
  GameplaySettings settings = {};  // from the store
  bool operator==(const GameplayPanelProps&) const = default;
};

// With whom and what somebody may play: what they can choose, and what their console says.
class GameplayPanel : public vuxel::Component<GameplayPanelProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { showCause(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element row(const char* label, const std::optional<Privilege>& privilege, const char* address,
                     const ObjectRef& box);

  void showCause();
  void press();

  const ObjectRef _multiplayer = ObjectRef::slot(), _sharedContent = ObjectRef::slot();
};

}  // namespace shell
