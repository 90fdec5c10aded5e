#pragma once

#include "avatar/figure/framing.h"
#include "avatar/stage/Player.h"
#include "avatar/stage/Room.h"
#include "avatar/stage/StageFigure.h"
#include "avatar/stage/Turning.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct AvatarStageProps {
  std::optional<Shot> shot = {};  // without one it rests, and nothing of it is in the world
  bool isTenFoot = false;
  Callback<void()> onDoubleTap = {};
  Callback<void()> onShown = {};  // the figure stands there: once each time that the stage begins
  // From the store.
  Shared<Look> look = {};
  Movement movement = {};  // that the page asks for
  Shared<Worn> worn = {};
  Shared<Emotes> emotes = {};
  StageView view = {};
  bool operator==(const AvatarStageProps&) const = default;
};

// The user's figure in its scenery, behind the pages: as it looks now, where the page on top leaves room for it. It
// turns under the finger, and looks around when something has been put on.
class AvatarStage : public vuxel::Component<AvatarStageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override { follow({}); }
  void willUnmount() override { end(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override { follow(previous); }
  vuxel::Element render() override;

  void follow(const Props& previous);
  void move(const Props& previous);
  void lookAround();
  void begin();
  void end();
  void announce();
  void frame(bool isAtOnce);
  void turn();

  StageFigure _figure;
  Player _player;
  Turning _turning;
  Room _room;
  std::string _themeName;
  bool _isOn = false, _isAnnounced = false, _hasBeenBuilt = false;
  double _begunAt = 0;         // when somebody began to wait for it
  bool _wasThrottled = false;  // who looks at a figure wants to see it move
};

}  // namespace avatar
