#pragma once

#include <string>
#include <vector>

#include "base/Json.h"
#include "common/Ids.h"
#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"

namespace app {

struct PlayTimeMessage {
  std::string id = {}, text = {};
  bool operator==(const PlayTimeMessage&) const = default;
};

struct AntiAddictionPromptProps {  // from the store
  UserId userId = {};
  Vector2 screenSize = {};
  engine::Insets inset = {};
  bool operator==(const AntiAddictionPromptProps&) const = default;
};

struct AntiAddictionPromptState {
  std::vector<PlayTimeMessage> messages = {};  // the first is shown
  bool isLockedOut = false;
  bool isLeaving = false;
  bool operator==(const AntiAddictionPromptState&) const = default;
};

// Shows what the host tells of the time that somebody has played, message by message, over everything else. Who is
// locked out can only sign out.
class AntiAddictionPrompt : public vuxel::Component<AntiAddictionPromptProps, AntiAddictionPromptState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didUpdate(const Props& previous, const AntiAddictionPromptState&) override;
  vuxel::Element render() override;

  void receive(const Json& told);
  void show(AntiAddictionPromptState next);
  void confirm();
  Promise<Done> leave();
};

}  // namespace app
