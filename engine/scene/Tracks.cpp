#include "engine/scene/Tracks.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/Engine.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace engine {

struct Tracks::Run {
  ObjectRef track;
  double time = 0;  // since its content began
  int loops = 0;
  double weight = 0;
  double fade = 0;  // seconds from nothing to all
  bool isStopping = false;
  bool isOver = false;
};

namespace {

Object* figureOf(const Object& track) {
  const Object* const humanoid = track.parent();
  return humanoid ? humanoid->parent() : nullptr;
}

struct Posed {  // a figure and what its tracks want of its joints
  ObjectRef figure;
  Turns sum;
  std::map<std::string, double, std::less<>> weights;

  void add(const Turns& turns, double weight) {
    for (const auto& [solid, turn] : turns) {
      sum[solid] = sum[solid] + turn * weight;
      weights[solid] += weight;
    }
  }
  Turns turns() const {
    Turns result = sum;
    for (auto& [solid, turn] : result) turn = turn * (1 / std::max(1.0, weights.find(solid)->second));
    return result;
  }
};

}  // namespace

Tracks::Tracks(Engine& engine) : _engine(engine) {}
Tracks::~Tracks() = default;

Tracks::Run* Tracks::find(const Object& track) {
  const auto found =
      std::find_if(_runs.begin(), _runs.end(), [&](const Run& run) { return run.track.get() == &track; });
  return found == _runs.end() ? nullptr : &*found;
}

ObjectRef Tracks::load(Object& humanoid, const Object& animation) {
  const std::string source = animation.get(Source);
  const ObjectRef track = create(Kind::Track, {Name = animation.get(Name), Source = source});
  track->setParent(&humanoid);
  Assets& assets = _engine.scene().assets;
  assets.preloadMovement(source).andThen([&assets, track, source](const Done&) {
    const auto movement = assets.movement(source);
    if (movement && track) track->set(Duration = movement->duration);
  });
  return track;
}

void Tracks::play(Object& track, double fade) {
  const Run* const before = find(track);
  const double weight = fade <= 0 ? 1 : before ? before->weight : 0;
  std::erase_if(_runs, [&](const Run& run) { return run.track.get() == &track; });
  _runs.push_back({.track = track.ref(), .weight = weight, .fade = fade});
}

void Tracks::stop(Object& track, double fade) {
  Run* const run = find(track);
  if (!run || run->isStopping) return;
  run->isStopping = true;
  run->fade = fade;
}

bool Tracks::isPlaying(const Object& track) const {
  return std::ranges::any_of(_runs, [&](const Run& run) { return run.track.get() == &track && !run.isStopping; });
}

bool Tracks::isMoving() const {
  return std::ranges::any_of(_runs, [](const Run& run) { return !run.track || run.track->get(Speed) != 0; });
}

void Tracks::advance(double dt) {
  if (_runs.empty()) return;
  std::vector<Posed> figures;
  std::vector<std::function<void()>> news;
  for (Run& run : _runs) {
    Object* const figure = run.track ? figureOf(*run.track) : nullptr;
    if (!run.track) run.isOver = true;
    if (!figure || !figure->isInside(_engine.scene().world())) continue;

    const double speed = run.track->get(Speed);
    const double duration = run.track->get(Duration);
    run.time += dt * speed;
    const double runs = duration > 0 ? std::floor(run.time / duration) : 0;
    const bool hasEnded = runs > 0 || (runs < 0 && speed < 0);
    const bool isLast = hasEnded && !run.track->get(Looped);
    if (hasEnded) {
      run.time = isLast ? std::clamp(run.time, 0.0, duration) : run.time - runs * duration;
      constexpr double MOST = 1000;  // at once, however short the content is
      run.loops += isLast ? 1 : static_cast<int>(std::min(std::abs(runs), MOST));
      news.emplace_back([track = run.track, count = run.loops] {
        if (track) track->fire(LoopCompleted, count);
      });
    }
    const double change = run.fade > 0 ? dt / run.fade : 1;
    run.weight = std::clamp(run.weight + (run.isStopping ? -change : change), 0.0, 1.0);
    run.isOver = isLast || (run.isStopping && run.weight <= 0);
    if (run.isOver) {
      news.emplace_back([track = run.track] {
        if (track) track->fire(Stopped);
      });
    }
    const auto movement = _engine.scene().assets.movement(run.track->get(Source));
    if (!movement) continue;
    auto posed = std::find_if(figures.begin(), figures.end(), [&](const Posed& p) { return p.figure.get() == figure; });
    if (posed == figures.end()) posed = figures.insert(figures.end(), {figure->ref(), {}, {}});
    posed->add(movement->at(run.time), run.isOver ? 0 : run.weight);
  }
  std::erase_if(_runs, [](const Run& run) { return run.isOver; });
  for (const Posed& posed : figures) {
    if (posed.figure) rebuildJoints(*posed.figure, posed.turns());
  }
  for (const auto& tell : news) guarded(tell);
}

}  // namespace engine
