#pragma once

#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/games/Sorts.h"

namespace shell {

struct CarouselScreenProps {
  std::string title = {};
  bool isOnTop = false;
  int sort = 0;                   // its number; below 1: there is none
  vuxel::Children children = {};  // besides
  Shared<PlaceSort> games = {};   // from the store
  bool operator==(const CarouselScreenProps&) const = default;
};

struct CarouselScreenState {
  Shared<PlaceSort> games = {};  // each stays until one leaves the screen, at its place
  int front = 0;                 // of them
  bool operator==(const CarouselScreenState&) const = default;
};

// All games of a sort, with the front one's story, and buttons to play it or to like it. The bumpers go on by as many
// as are in sight.
class CarouselScreen : public vuxel::Component<CarouselScreenProps, CarouselScreenState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { setState(&CarouselScreenState::games, props.games); }
  void didMount() override { load(); }
  void willUpdate(const Props& next) override;
  void didUpdate(const Props& previous, const CarouselScreenState&) override;
  vuxel::Element render() override;
  vuxel::Children content();
  void load();
  void jump(int games);

  const ObjectRef _carousel = ObjectRef::slot(), _front = ObjectRef::slot(), _play = ObjectRef::slot(),
                  _favorite = ObjectRef::slot();
};

}  // namespace shell
