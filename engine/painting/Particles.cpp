#include "engine/painting/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/Object.h"

namespace engine {

void Particles::advance(const std::vector<Object*>& emitters, double now) {
  constexpr double LONGEST_FRAME = 0.1;
  const double passed = std::min(now - _now, LONGEST_FRAME);
  _now = now;
  std::erase_if(_particles, [now](const Particle& particle) { return now >= particle.born + particle.life; });
  _isEmitting = false;
  std::map<const Object*, double> owed;
  for (const Object* const emitter : emitters) {
    if (!emitter->get(Enabled) || !emitter->above(Kind::Solid)) continue;
    _isEmitting = true;
    const auto known = _owed.find(emitter);
    double& count = owed[emitter] = known == _owed.end() ? 1 : known->second + passed * emitter->get(Rate);
    for (; count >= 1; --count) emit(*emitter, now);
  }
  _owed = std::move(owed);
}

void Particles::emit(const Object& emitter, double now) {
  constexpr std::size_t MOST = 2000;
  if (_particles.size() >= MOST) return;
  const auto random = [this] { return std::uniform_real_distribution(-0.5, 0.5)(_random); };
  const Object& solid = *emitter.above(Kind::Solid);
  const Vector3 start{random(), random(), random()};
  _particles.push_back({.place = solid.get(Pose).of(start * solid.get(Extent)),
                        .way = solid.get(Pose).turn(unit(start)) * (emitter.get(Speed) * (1 + random())),
                        .born = now,
                        .life = emitter.get(Duration) * (1 + random() / 2),
                        .size = emitter.get(Extent).x * (1 + random()),
                        .from = emitter.get(Tint),
                        .to = emitter.get(EndTint)});
}

void Particles::addTo(std::vector<WorldBody>& bodies, const Transform& eye) const {
  static const Shared<Shape> SPOT = share(squareOf());
  for (const Particle& particle : _particles) {
    const double age = (_now - particle.born) / particle.life, rest = 1 - age;
    const double size = particle.size * (0.5 + std::sqrt(age));
    Transform pose = eye;
    pose.position = particle.place + particle.way * (particle.life * age * (1 - age / 2));  // it slows down
    const auto mixed = [age](double from, double to) { return from + (to - from) * age; };
    const Color &from = particle.from, &to = particle.to;
    bodies.push_back({.shape = SPOT,
                      .pose = pose,
                      .scale = {size, size, 1},
                      .tint = {mixed(from.r, to.r), mixed(from.g, to.g), mixed(from.b, to.b)},
                      .opacity = rest * (2 - rest),
                      .isSoft = true});
  }
}

}  // namespace engine
