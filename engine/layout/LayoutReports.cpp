/*
 * Tells listeners when layout values of a box differ from what they last heard. `listenedTo` gives
 * a box its `Reported` record, the `note` methods collect candidates while the layout runs, and
 * `tell` compares and fires. Handlers run inside `tell` and may change the tree, so its lists are
 * taken out before they are walked and a box is tested again before each event.
 */
#include "engine/layout/LayoutReports.h"

#include <algorithm>

#include "engine/Object.h"
#include "engine/layout/Layouter.h"

namespace engine {
namespace {

struct Told {
  Reading<Vector2> reading;
  Vector2 Reported::*value;
};
constexpr std::array TOLD = {Told{SizeOnScreen, &Reported::size}, Told{PositionOnScreen, &Reported::position},
                             Told{ContentSize, &Reported::contentSize}, Told{WindowSize, &Reported::window},
                             Told{CanvasExtent, &Reported::canvas}};

int depthOf(const Object& object) {
  int depth = 0;
  for (const Object* above = object.parent(); above; above = above->parent()) ++depth;
  return depth;
}

// A frame that became larger, or whose content shrank, may be scrolled too far.
bool cutCanvas(const ObjectRef& frame) {
  if (!frame) return false;
  const Vector2 position = frame->get(CanvasPosition);
  frame->set(CanvasPosition = position);  // a write is cut
  return frame && frame->get(CanvasPosition) != position;
}

template <class T>
bool tellOfText(const ObjectRef& box, Reading<T> reading, T Reported::*told) {
  // Tested before the value is read, so that no text is worked out for nobody.
  if (!box || !box->isLive() || !box->hasListeners(changed(reading).id)) return false;
  T value = box->get(reading);
  // A first value that equals the record's default, such as false for TextFitsBox, is not told.
  if ((*box->layout.reported).*told == value) return false;
  (*box->layout.reported).*told = std::move(value);
  box->fire(changed(reading));
  return true;
}

bool tellListeners(const ObjectRef& box) {
  bool hasTold = false;
  for (const auto& [reading, member] : TOLD) {
    if (!box || !box->isLive()) break;  // since a handler ran
    if (!box->hasListeners(changed(reading).id)) continue;
    const Vector2 value = box->get(reading);
    Reported& reported = *box->layout.reported;
    // A new record holds the position (0, 0), so a box that stands there would seem unchanged; its
    // first position is told regardless.
    const bool isFirstPlace =
        reading.id == AttributeId::PositionOnScreen && !std::exchange(reported.hasToldPosition, true);
    // Stored before the event fires, so the next comparison is with what was told here.
    if (std::exchange(reported.*member, value) == value && !isFirstPlace) continue;
    box->fire(changed(reading));
    hasTold = true;
  }
  // `|=` makes each call run; `||` would stop after the first value told.
  hasTold |= tellOfText(box, TextExtent, &Reported::textExtent);
  hasTold |= tellOfText(box, TextFitsBox, &Reported::textFitsBox);
  hasTold |= tellOfText(box, ShownText, &Reported::shownText);
  return hasTold;
}

}  // namespace

void LayoutReports::listenedTo(Object& box, EventId event) {
  const auto isIt = [event](const Told& told) { return changed(told.reading).id == event; };
  const bool isOfText =
      event == changed(TextExtent).id || event == changed(TextFitsBox).id || event == changed(ShownText).id;
  if (!isOfText && std::none_of(TOLD.begin(), TOLD.end(), isIt)) return;
  // From now on `note` queues this box; one without a record is passed over.
  if (!box.layout.reported) box.layout.reported = std::make_unique<Reported>();
  if (event == changed(PositionOnScreen).id && !std::exchange(box.layout.reported->followsPosition, true)) {
    _followers.push_back(box.ref());
  }
  // One outside the live tree is queued by `note` when it joins.
  if (box.isLive()) queue(box);
}

void LayoutReports::note(Object& box) {
  if (box.layout.reported) queue(box);
}

void LayoutReports::noteCanvas(Object& frame) {
  if (frame.get(CanvasPosition) != Vector2{}) _reshaped.push_back(frame.ref());
}

// Needs a record. The flag keeps a box that is noted several times from standing in the list
// twice.
void LayoutReports::queue(Object& box) {
  if (!std::exchange(box.layout.reported->isQueued, true)) _queue.push_back(box.ref());
}

void LayoutReports::queueMoved() {
  // An ancestor that moves or scrolls does not note the boxes in it, so each follower's position
  // is compared here.
  std::erase_if(_followers, [this](const ObjectRef& box) {
    if (!box) return true;
    if (!box->hasListeners(changed(PositionOnScreen).id)) {
      // Lets `listenedTo` enter the box again later.
      box->layout.reported->followsPosition = false;
      return true;
    }
    if (box->isLive() && positionOf(*box) != box->layout.reported->position) queue(*box);
    return false;
  });
}

bool LayoutReports::tell() {
  bool hasTold = false;
  // Comes before the test of `_hasMoved`, so that a move noted because of a cut is still looked at
  // in this call.
  for (const ObjectRef& frame : std::exchange(_reshaped, {})) hasTold |= cutCanvas(frame);
  if (std::exchange(_hasMoved, false)) queueMoved();

  std::vector<std::pair<int, ObjectRef>> byDepth;  // children before parents
  for (ObjectRef& box : std::exchange(_queue, {})) {
    if (!box) continue;
    // Cleared before any handler runs, so a box that changes again is queued for the next call.
    box->layout.reported->isQueued = false;
    const int depth = depthOf(*box);
    byDepth.emplace_back(depth, std::move(box));
  }
  // Depths 1, 3, 2 are told as 3, 2, 1; equal depths keep the order of the queue.
  std::stable_sort(byDepth.begin(), byDepth.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  for (const auto& [depth, box] : byDepth) hasTold |= tellListeners(box);
  return hasTold;
}

}  // namespace engine
