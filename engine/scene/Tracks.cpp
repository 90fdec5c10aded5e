#include "engine/scene/Tracks.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/Engine.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace engine {

struct Tracks::Run {
  ObjectRef track;  // empty once it was destroyed: what it showed last fades out
  ObjectRef figure;
  Shared<Movement> movement;
  double time = 0;  // since its content began
  int loops = 0;
  double weight = 0;
  double fade = 0;  // seconds from nothing to all
  bool isStopping = false;
  bool hasEnded = false;
  bool isOver = false;
};

struct Tracks::Seen {  // a figure as its tracks show it
  ObjectRef figure;
  Turns turns;
};

namespace {

constexpr double FADE = 0.1;  // seconds

Object* figureOf(const Object& track) {
  const Object* const humanoid = track.parent();
  return humanoid ? humanoid->parent() : nullptr;
}

Turn operator+(const Turn& a, const Turn& b) { return {a.turn + b.turn, a.shift + b.shift}; }
Turn operator*(const Turn& a, double share) { return {a.turn * share, a.shift * share}; }

struct Joint {
  Turn sum;
  double weight = 0;
  void add(const Turn& turn, double share) {
    sum = sum + turn * share;
    weight += share;
  }
};

struct Posed {  // a figure and what its tracks want of its joints
  ObjectRef figure;
  std::map<std::string, Joint, std::less<>> joints, held;

  void add(const Movement& movement, double time, double weight) {
    for (const auto& [solid, turn] : movement.at(time)) (movement.isHold ? held : joints)[solid].add(turn, weight);
  }
  Turns turns() const {
    Turns turns;
    for (const auto& [solid, joint] : joints) turns[solid] = joint.sum * (1 / std::max(1.0, joint.weight));
    for (const auto& [solid, joint] : held) {
      const double weight = std::min(1.0, joint.weight);
      turns[solid] = turns[solid] * (1 - weight) + joint.sum * (weight / std::max(1e-9, joint.weight));
    }
    return turns;
  }
};

void pose(Object& figure, Turns turns) {
  constexpr double LEG = 2;  // that shifts are made for
  const Object* const humanoid = figure.find("Humanoid");
  const double size = humanoid ? humanoid->get(LegHeight) / LEG : 1;
  for (auto& [solid, turn] : turns) turn.shift = turn.shift * size;
  rebuildJoints(figure, turns);
}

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
  if (fade > 0) leave(figureOf(track), fade * (1 - weight));
  _runs.push_back({.track = track.ref(), .weight = weight, .fade = fade});
}

// What is seen of the figure now goes softly, so that it never drops into the new pose.
void Tracks::leave(Object* figure, double fade) {
  const auto seen = std::ranges::find_if(_seen, [&](const Seen& one) { return figure && one.figure.get() == figure; });
  if (seen == _seen.end() || fade <= 0) return;
  Movement still;
  for (const auto& [solid, turn] : seen->turns) still.keys[solid] = {{0, turn.turn, turn.shift}};
  _runs.push_back({.figure = seen->figure,
                   .movement = share(std::move(still)),
                   .weight = 1,
                   .fade = fade,
                   .isStopping = true,
                   .hasEnded = true});
}

void Tracks::stop(Object& track, double fade) {
  Run* const run = find(track);
  if (!run || run->isStopping) return;
  run->isStopping = true;
  run->fade = fade;
}

void Tracks::rebuild(Object& figure) const {
  const auto seen = std::ranges::find(_seen, &figure, [](const Seen& one) { return one.figure.get(); });
  pose(figure, seen == _seen.end() ? Turns() : seen->turns);
}

std::vector<Object*> Tracks::playing(const Object& figure) const {
  std::vector<Object*> tracks;
  for (const Run& run : _runs) {
    if (run.track && !run.isStopping && figureOf(*run.track) == &figure) tracks.push_back(run.track.get());
  }
  return tracks;
}

bool Tracks::isPlaying(const Object& track) const {
  return std::ranges::any_of(_runs, [&](const Run& run) { return run.track.get() == &track && !run.isStopping; });
}

bool Tracks::isMoving() const {
  return std::ranges::any_of(_runs, [](const Run& run) { return !run.track || run.track->get(Speed) != 0; });
}

// Moves its time on, and gives what it has to tell.
std::vector<std::function<void()>> Tracks::advance(Run& run, double dt) {
  std::vector<std::function<void()>> news;
  const double speed = run.track->get(Speed);
  const double duration = run.track->get(Duration);
  run.time += dt * speed;
  const double runs = duration > 0 ? std::floor(run.time / duration) : 0;
  if (runs <= 0 && (runs >= 0 || speed >= 0)) return news;
  const bool isLast = !run.track->get(Looped);
  run.time = isLast ? std::clamp(run.time, 0.0, duration) : run.time - runs * duration;
  constexpr double MOST = 1000;  // at once, however short the content is
  run.loops += isLast ? 1 : static_cast<int>(std::min(std::abs(runs), MOST));
  news.emplace_back([track = run.track, count = run.loops] {
    if (track) track->fire(LoopCompleted, count);
  });
  if (isLast) run.hasEnded = run.isStopping = true;
  return news;
}

void Tracks::advance(double dt) {
  if (_runs.empty()) return;
  std::vector<Posed> figures;
  std::vector<std::function<void()>> news;
  for (Run& run : _runs) {
    if (run.track) {
      Object* const figure = figureOf(*run.track);
      run.figure = figure ? figure->ref() : ObjectRef();
    } else if (!run.hasEnded) {
      if (!run.isStopping) run.fade = FADE;
      run.hasEnded = run.isStopping = true;
    }
    const bool isInWorld = run.figure && run.figure->isInside(_engine.scene().world());
    run.isOver = !run.track && !isInWorld;
    if (!isInWorld) continue;

    const bool hadEnded = run.hasEnded;
    if (!hadEnded) {
      for (auto& tell : advance(run, dt)) news.push_back(std::move(tell));
      run.movement = _engine.scene().assets.movement(run.track->get(Source));
    }
    const double change = run.fade > 0 ? dt / run.fade : 1;
    run.weight = std::clamp(run.weight + (run.isStopping ? -change : change), 0.0, 1.0);
    run.isOver = run.isStopping && run.weight <= 0;
    if (!hadEnded && (run.hasEnded || run.isOver)) {
      news.emplace_back([track = run.track] {
        if (track) track->fire(Stopped);
      });
    }
    if (!run.movement) continue;
    auto posed = std::ranges::find(figures, run.figure.get(), [](const Posed& one) { return one.figure.get(); });
    if (posed == figures.end()) posed = figures.insert(figures.end(), {run.figure, {}, {}});
    posed->add(*run.movement, run.time, run.weight);
  }
  std::erase_if(_runs, [](const Run& run) { return run.isOver; });
  _seen.clear();
  for (const Posed& posed : figures) {
    if (!posed.figure) continue;
    _seen.push_back({posed.figure, posed.turns()});
    pose(*posed.figure, _seen.back().turns);
  }
  for (const auto& tell : news) guarded(tell);
}

}  // namespace engine
