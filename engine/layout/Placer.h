#pragma once

#include <deque>
#include <vector>

#include "engine/layout/Arrangement.h"

class Engine;

namespace engine {

class LayoutReports;

// Gives boxes their sizes and places, from what the marks in their LayoutMemory say has to be done.
class Placer {
 public:
  Placer(Engine& engine, LayoutReports& reports) : _engine(engine), _reports(reports) {}

  // Whatever is dirty in the tree below `top`, which has no parent.
  void run(Object& top, Vector2 layerSize);
  void placeIn(Object& guest, const Object& box);  // one that is no child of the box, as if it were

 private:
  class Boxes;

  Vector2 measure(Object& box, Vector2 base);  // its size, when fractions count from `base`
  Vector2 fit(Object& box, Vector2 size, Axis fitted);
  Vector2 contentOf(Object& parent, const Room& room);
  Vector2 arrange(Object& parent, const Room& room, std::vector<Placed>& boxes, std::vector<Row>* table);
  Vector2 spread(Object& parent, const Room& room, Vector2 corner, std::vector<Placed>& boxes);

  void settle(Object& object);  // brings what is below it up to date
  void arrangeChildren(Object& parent);
  void place(Object& box, Vector2 size, Vector2 offset);
  void put(Object& box, Vector2 size, Vector2 offset);
  void placeRow(const Row& row, Vector2 corner);
  void placeTop(Object& object);

  Engine& _engine;
  LayoutReports& _reports;
  Vector2 _layerSize;
  bool _isRunning = false;
  std::deque<std::vector<Placed>> _lists;  // one for each depth of the recursion, kept for the next run
  std::size_t _depth = 0;
};

// Whether the size of a box, or its parent's arrangement, follows from what is in it.
bool followsContent(const Object& box);

}  // namespace engine
