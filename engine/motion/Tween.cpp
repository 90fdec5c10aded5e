#include "engine/motion/Tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/Engine.h"
#include "engine/Object.h"

namespace {

double swing(double t) {  // past 1, back below it, and so on, to 1
  constexpr double PERIOD = 0.3;
  if (t <= 0 || t >= 1) return t;
  return 1 + std::exp2(-10 * t) * std::sin((t / PERIOD - 0.25) * 2 * std::numbers::pi);
}

}  // namespace

double ease(Easing easing, double t) {
  using std::numbers::pi;
  constexpr double TOO_FAR = 1.70158;  // ends 10 % past the goal
  switch (easing) {
    case Easing::Linear: return t;
    case Easing::InSine: return 1 - std::cos(t * pi / 2);
    case Easing::OutSine: return std::sin(t * pi / 2);
    case Easing::InOutSine: return (1 - std::cos(t * pi)) / 2;
    case Easing::InQuad: return t * t;
    case Easing::OutQuad: return t * (2 - t);
    case Easing::InOutQuad: return t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Easing::OutBack: return 1 + (t - 1) * (t - 1) * ((TOO_FAR + 1) * (t - 1) + TOO_FAR);
    case Easing::InElastic: return 1 - swing(1 - t);
    case Easing::OutElastic: return swing(t);
  }
  return t;
}

namespace {

// No size limit has nothing in between.
double mix(double from, double to, double t) { return std::isfinite(to - from) ? from + (to - from) * t : from; }
int mix(int from, int to, double t) { return static_cast<int>(std::lround(mix(double(from), double(to), t))); }
bool mix(bool from, bool to, double) { return from || to; }
Vector2 mix(Vector2 from, Vector2 to, double t) { return {mix(from.x, to.x, t), mix(from.y, to.y, t)}; }
Length mix(Length from, Length to, double t) { return {mix(from.scale, to.scale, t), mix(from.offset, to.offset, t)}; }
Length2 mix(const Length2& from, const Length2& to, double t) { return {mix(from.x, to.x, t), mix(from.y, to.y, t)}; }
Boxed<Transform> mix(const Boxed<Transform>& from, const Boxed<Transform>& to, double t) {
  return Boxed(::mix(*from, *to, t));
}
Color mix(const Color& from, const Color& to, double t) {
  return {{mix(from.r, to.r, t), mix(from.g, to.g, t), mix(from.b, to.b, t)},
          mix(from.transparency, to.transparency, t)};
}

template <class T>
concept Mixable = requires(const T& value) {
  mix(value, value, 0.5);
};

// Between two values of one kind; what has nothing in between stays until the end.
Value between(const Value& from, const Value& to, double t) {
  return std::visit(
      [&]<class T>(const T& first) -> Value {
        if constexpr (Mixable<T>) {
          if (const T* const last = std::get_if<T>(&to)) return mix(first, *last, t);
        }
        return first;
      },
      from);
}

}  // namespace

struct Tween::Plan {
  ObjectRef object;
  Attributes goals;
  double seconds;
  Easing easing;
  TweenOptions options;
  std::weak_ptr<engine::Tweens::Run> run;  // the newest
};

namespace engine {

struct Tweens::Run {
  struct Track {
    AttributeId id;
    Value from, goal;
  };
  enum class Phase : std::uint8_t { Waiting, Moving, Finished, Ended };

  std::shared_ptr<Tween::Plan> plan;
  ObjectRef object;  // the plan's may be a slot that is filled anew
  std::vector<Track> tracks;
  double start;  // after the delay
  Phase phase = Phase::Waiting;

  bool isOver() const { return phase >= Phase::Finished; }
  bool moves(AttributeId id) const {
    return std::any_of(tracks.begin(), tracks.end(), [id](const Track& track) { return track.id == id; });
  }
  void drop(AttributeId id) {
    std::erase_if(tracks, [id](const Track& track) { return track.id == id; });
    if (tracks.empty() && !isOver()) phase = Phase::Ended;
  }
  void cancel() {
    phase = Phase::Ended;
    tracks.clear();
  }
  void finish() {
    phase = Phase::Finished;
    while (!tracks.empty() && object) {  // a handler may start another tween, also of what is still to be written
      const Track track = std::move(tracks.front());
      tracks.erase(tracks.begin());
      object->write(track.id, track.goal);
    }
    if (!object) cancel();
  }

  void advance(double now) {
    if (isOver()) return;
    if (!object) return cancel();
    const double elapsed = now - start;
    if (elapsed < -CLOCK_TICK) return;
    if (phase == Phase::Waiting) {
      phase = Phase::Moving;
      for (Track& track : tracks) track.from = object->value(track.id);
    }
    const double runs = plan->seconds > 0 ? std::floor((elapsed + CLOCK_TICK) / plan->seconds) : HUGE_VAL;
    const int repeat = plan->options.repeat;
    if (runs > repeat && (repeat >= 0 || plan->seconds <= 0)) return finish();
    const double t = ease(plan->easing, std::clamp(elapsed / plan->seconds - runs, 0.0, 1.0));
    for (std::size_t i = 0; i < tracks.size() && object; ++i) {  // a handler may end this one, or take a part of it
      object->write(tracks[i].id, between(tracks[i].from, tracks[i].goal, t));
    }
  }
};

struct Tweens::State {
  Engine& engine;
  std::vector<std::shared_ptr<Run>> runs;  // in the order started; those that are over wait for their completion call
};

Tweens::Tweens(Engine& engine) : _state(new State{engine, {}}) {}
Tweens::~Tweens() = default;

bool Tweens::isMoving() const { return !_state->runs.empty(); }

void Tweens::advance() {
  const double now = _state->engine.now();
  const std::vector<std::shared_ptr<Run>> runs = _state->runs;
  for (const auto& run : runs) run->advance(now);

  std::vector<std::shared_ptr<Run>> over;
  std::erase_if(_state->runs, [&](const auto& run) {
    if (run->isOver()) over.push_back(run);
    return run->isOver();
  });
  for (const auto& run : over) {
    if (run->plan->options.done) guarded([&] { run->plan->options.done(run->phase == Run::Phase::Finished); });
  }
}

}  // namespace engine

bool Tween::play() const {
  using Run = engine::Tweens::Run;
  auto& engine = engine::current();
  auto& runs = engine.tweens()._state->runs;

  const ObjectRef object = _plan->object ? _plan->object->ref() : ObjectRef();
  const auto run = std::make_shared<Run>(Run{_plan, object, {}, engine.now() + std::max(_plan->options.delay, 0.0)});
  _plan->goals.each([&](AttributeId id, const Value& goal) { run->tracks.push_back({id, {}, goal}); });
  for (const auto& track : run->tracks) {
    for (const auto& older : runs) {
      if (!(older->object == object) || !older->moves(track.id)) continue;
      if (!_plan->options.replace) return false;
      older->drop(track.id);
    }
  }
  runs.push_back(run);
  _plan->run = run;

  const bool isAtOnce = _plan->seconds <= 0 && _plan->options.delay <= 0;
  if (object && (isAtOnce || !object->isLive())) run->finish();
  if (!run->isOver() && _plan->options.delay <= 0) run->advance(engine.now());
  return true;
}

void Tween::finish() const {
  const auto run = _plan ? _plan->run.lock() : nullptr;
  if (run && !run->isOver()) run->finish();
}

void Tween::cancel() const {
  const auto run = _plan ? _plan->run.lock() : nullptr;
  if (run && !run->isOver()) run->cancel();
}

bool Tween::isPlaying() const {
  const auto run = _plan ? _plan->run.lock() : nullptr;
  return run && !run->isOver();
}

Tween prepare(ObjectRef object, Attributes goals, double seconds, Easing easing, TweenOptions options) {
  Tween tween;
  tween._plan = std::make_shared<Tween::Plan>(
      Tween::Plan{std::move(object), std::move(goals), seconds, easing, std::move(options), {}});
  return tween;
}

bool tween(ObjectRef object, Attributes goals, double seconds, Easing easing, TweenOptions options) {
  return prepare(std::move(object), std::move(goals), seconds, easing, std::move(options)).play();
}
