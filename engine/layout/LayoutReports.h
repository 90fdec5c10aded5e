#pragma once

#include <vector>

#include "engine/Attributes.h"
#include "engine/layout/Placement.h"

namespace engine {

// Keeps what the listeners of layout values have to hear.
class LayoutReports {
 public:
  void listenedTo(Object& box, EventId event);
  void note(Object& box);                // it has been laid out, or has joined the live tree
  void noteCanvas(Object& frame);        // its window or canvas has changed
  void noteMove() { _hasMoved = true; }  // something stands elsewhere, and so does all that is in it
  bool tell();                           // true if anybody was told, or a canvas cut

 private:
  void queue(Object& box);
  void queueMoved();

  std::vector<ObjectRef> _queue;      // listened to, and laid out since the last report
  std::vector<ObjectRef> _reshaped;   // scrolled frames that may stand too far
  std::vector<ObjectRef> _followers;  // those whose position somebody listens to
  bool _hasMoved = false;
};

}  // namespace engine
