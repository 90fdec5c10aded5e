#pragma once

#include <cstddef>
#include <vector>

#include "engine/ObjectRef.h"

class Engine;

namespace engine {

// Animations on figures. A track moves its figure only in the world; it tells `LoopCompleted` at the end of every run
// and `Stopped` when it moves nothing any more.
class Tracks {
 public:
  explicit Tracks(Engine& engine);
  ~Tracks();

  ObjectRef load(Object& humanoid, const Object& animation);  // a Track below the humanoid
  void play(Object& track, double fade = 0.1);  // from its start; the seconds that it takes to win through
  void stop(Object& track, double fade = 0.1);
  bool isPlaying(const Object& track) const;  // until it ends or begins to fade out

  bool isMoving() const;    // not while all of them stand at speed 0
  void advance(double dt);  // all of them, then what they have to tell

 private:
  struct Run;
  Run* find(const Object& track);
  Engine& _engine;
  std::vector<Run> _runs;  // in the order started
};

}  // namespace engine
