#pragma once

#include <memory>
#include <vector>

#include "engine/Attributes.h"

class Engine;

namespace engine {

// Keeps every box's placement. Marks what a change touches, and lays it out when somebody reads or at the frame's end.
class Layouter {
 public:
  explicit Layouter(Engine& engine);
  ~Layouter();

  void attributeChanged(Object& object, AttributeId id);
  void textChanged(Object& object);  // its extent may differ
  void childrenChanged(Object& parent);
  void parentChanged(Object& object);
  void objectJoined(Object& object);  // the live tree
  void objectLeft(Object& object);
  void listenedTo(Object& object, EventId event);
  void areaChanged();  // the viewport or an inset

  void update();                                   // after this every placement in the live tree is current
  void update(const Object& object);               // this one's, wherever it stands
  void placeIn(Object& guest, const Object& box);  // one without a parent, as if it were a child of the box
  bool report();  // tells the listeners of layout values what changed since they last heard; true if anybody was told

  Rect area() const;  // of a layer, in screen coordinates: the viewport less the global inset

 private:
  friend std::vector<Object*> shownLayers(Engine& engine);
  struct State;
  std::unique_ptr<State> _state;
};

std::vector<Object*> shownLayers(Engine& engine);  // the enabled ones, from back to front
bool isShown(const Object& object);                // live, and neither itself nor what it stands in is hidden

// As the last layout placed them, from the top left corner of the layer's area.
Vector2 positionOf(const Object& box);
Vector2 contentPositionOf(const Object& parent);  // the corner from which the offsets of its children count
Vector2 anchorOf(const Object& box);              // the point about which its `Scale` enlarges it

}  // namespace engine
