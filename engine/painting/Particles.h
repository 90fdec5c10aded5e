#pragma once

#include <map>
#include <random>
#include <vector>

#include "engine/painting/WorldRaster.h"

class Object;

namespace engine {

// The soft spots that emitters have let out. They fly outwards and fade. Nobody sees them begin behind a page: what has
// not been drawn for a while starts anew.
class Particles {
 public:
  void advance(const std::vector<Object*>& emitters, double now);
  void addTo(std::vector<WorldBody>& bodies, const Transform& eye) const;
  bool isMoving() const { return _isEmitting || !_particles.empty(); }

 private:
  struct Particle {
    Vector3 place, way;
    double born, life, size;
    Color from, to;
  };
  void emit(const Object& emitter, double now);

  std::vector<Particle> _particles;
  std::map<const Object*, double> _owed;  // parts of the next one, by emitter
  std::minstd_rand _random;               // the same each time
  double _now = 0;
  bool _isEmitting = false;
};

}  // namespace engine
