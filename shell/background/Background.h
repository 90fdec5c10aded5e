#pragma once

#include "packages/vuxel/Component.h"
#include "shell/background/FlyThrough.h"

namespace shell {

struct BackgroundProps {  // from the store
  bool isSignedIn = false;
  bool isEditorOpen = false;  // which has the scene to itself
  bool operator==(const BackgroundProps&) const = default;
};

struct BackgroundState {
  bool isCovered = true;
  bool operator==(const BackgroundState&) const = default;
};

// Behind all screens: music, and a picture that gives way to the flight through the scene.
class Background : public vuxel::Component<BackgroundProps, BackgroundState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didUpdate(const Props& previous, const BackgroundState&) override;
  vuxel::Element render() override;
  void playMusic();
  Promise<Done> begin();

  const ObjectRef _cover = ObjectRef::slot();
  FlyThrough _flight;
};

}  // namespace shell
