#pragma once

#include "common/games/PeekViewState.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct PeekViewProps {
  Length briefViewContentHeight = HALF;  // of the container, as much of the content is in sight in `Brief`
  double bottomDockedContainerHeight = 0;
  vuxel::Element bottomDockedContainerContent = {};  // of a bar that stays at the lower edge while the content scrolls
  bool hidden = false;
  bool showDraggerInClosedState = true;  // closed, its header stays in sight
  bool mountAsFullView = false;          // not as `Brief`
  bool mountAnimation = true;
  bool canDragFullViewToBrief = false;                                            // drawn down slowly; else it closes
  Callback<void(PeekViewState now, PeekViewState before)> viewStateChanged = {};  // once it has arrived there
  Callback<void(double percent)> briefToFullTransitionPercent = {};               // 0 to 1, whenever it has moved
  vuxel::Children children = {};                                                  // one below the other
  bool operator==(const PeekViewProps&) const = default;
};

// A sheet over a page, from the lower edge of what it stands in. It is drawn and flung between `Closed`, `Brief` and
// `Full`, or goes there at a tap on its header; in `Extended` its content scrolls on. What lies above it can be
// touched.
class PeekView : public vuxel::Component<PeekViewProps> {
  struct Place {
    double height = 0;  // of the container
    double offset = 0;  // as much of the sheet is in sight, and above the container in `Extended`
  };

  void init() override;
  void didMount() override;
  void didUpdate(const Props&, const vuxel::NoState&) override { followHidden(); }
  vuxel::Element render() override;
  vuxel::Element renderSurface();

  double offsetOf(PeekViewState state) const;
  PeekViewState stateAfter(double velocity, bool isWheel) const;  // in px/s, below 0 upwards
  void resize(double height);
  void follow(Object& surface);
  void place(const Place& next);
  void put(double offset);
  void settle(double velocity, bool isWheel = false);
  void followHidden();
  void tapHeader();
  void goTo(PeekViewState state);
  Promise<Done> move(PeekViewState state);
  void arrive(PeekViewState state);

  PeekViewState _state = PeekViewState::Hidden;
  bool _isMoving = false;  // by itself: nobody stops it
  int _touches = 0;        // anywhere on the screen
  const ObjectRef _surface = ObjectRef::slot();
  const vuxel::Binding<Place> _place{{}};
};

}  // namespace widgets
