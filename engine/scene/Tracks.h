#pragma once

#include <cstddef>
#include <functional>
#include <vector>

#include "engine/ObjectRef.h"

class Engine;

namespace engine {

// Animations on figures. A track moves its figure only in the world; it tells `LoopCompleted` at the end of every run
// and `Stopped` after its last. No figure drops into another pose: what has ended, was stopped or destroyed fades out,
// and the next fades in from what is seen.
class Tracks {
 public:
  explicit Tracks(Engine& engine);
  ~Tracks();

  ObjectRef load(Object& humanoid, const Object& animation);  // a Track below the humanoid
  void play(Object& track, double fade = 0.1);  // from its start; the seconds that it takes to win through
  void stop(Object& track, double fade = 0.1);
  bool isPlaying(const Object& track) const;  // until it ends or begins to fade out
  std::vector<Object*> playing(const Object& figure) const;
  void rebuild(Object& figure) const;  // its joints, in the pose that is seen now

  bool isMoving() const;    // not while all of them stand at speed 0
  void advance(double dt);  // all of them, then what they have to tell

 private:
  struct Run;
  struct Seen;
  Run* find(const Object& track);
  void leave(Object* figure, double fade);
  static std::vector<std::function<void()>> advance(Run& run, double dt);

  Engine& _engine;
  std::vector<Run> _runs;  // in the order started
  std::vector<Seen> _seen;
};

}  // namespace engine
