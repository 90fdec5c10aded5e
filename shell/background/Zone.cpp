#include "shell/background/Zone.h"

#include <array>
#include <cmath>
#include <memory>
#include <numbers>
#include <string>

#include "engine/Object.h"
#include "engine/Tasks.h"
#include "engine/scene/Model.h"
#include "packages/scene/Scenery.h"

namespace shell {

namespace {

// Solids that move as one.
class Body {
 public:
  Body(Object& model, const Transform& base) : _base(base) {
    if (model.kind() == Kind::Solid) add(model);
    for (Object* const solid : engine::solidsOf(model)) add(*solid);
  }
  void stand(const Transform& place) const {  // the base does
    for (const auto& [solid, own] : _solids) solid->set(Pose = place.of(own));
  }
  void turn(const Transform& way) const { stand(_base.of(way)); }

 private:
  void add(Object& solid) { _solids.emplace_back(solid.ref(), _base.inverse().of(solid.get(Pose))); }

  Transform _base;
  std::vector<std::pair<ObjectRef, Transform>> _solids;
};

Transform shifted(Vector3 way) { return {.position = way}; }

Transform turnedBy(double radians, double rise = 0) {  // about the upright axis
  Transform way = turned({0, radians * 180 / std::numbers::pi, 0});
  way.position = {0, rise, 0};
  return way;
}

class City {
 public:
  explicit City(Object& model) {
    struct Line {
      const char* track;
      double start, every;
    };
    constexpr std::array<Line, 5> LINES = {
        {{"TrackA1", 0, 15}, {"TrackA2", 3, 20}, {"TrackA3", 5.5, 18}, {"TrackB1", 5.5, 25}, {"TrackC2", 2.5, 30}}};
    Object& pattern = *model.find("Train");
    for (const Line& line : LINES) {
      const ObjectRef train = pattern.clone();
      train->setParent(&model);
      const Object& track = *model.find("Tracks")->find(line.track);
      const bool isTurned = engine::random() < 0.5;
      const Transform way = isTurned ? track.get(Pose).of(turned({180, 0, 0})) : track.get(Pose);
      _trains.push_back({Body(*train->find("Parts"), train->find("Track")->get(Pose)), way, track.get(Extent).y,
                         line.start, line.every});
    }
    pattern.destroy();
    for (const auto& [pipe, seconds] : {std::pair{"Pipe1", 0.5}, std::pair{"Pipe2", 0.65}}) {
      Flow flow{.seconds = seconds};
      for (Object* const drop : model.find(pipe)->find("Flow")->children()) {
        flow.drops.push_back(drop->ref());
        flow.places.push_back(drop->get(Pose));
      }
      _flows.push_back(std::move(flow));
    }
  }

  void operator()(double seconds) const {
    constexpr double SPEED = 48;
    for (const Train& train : _trains) {
      const double way = SPEED * std::fmod(seconds - train.start, train.every);
      if (way >= 0 && way <= train.length) train.body.stand(train.track.of(shifted({0, way - train.length / 2, 0})));
    }
    for (const Flow& flow : _flows) flow.move(seconds);
  }

 private:
  struct Train {
    Body body;
    Transform track;
    double length, start, every;
  };
  struct Flow {  // each drop glides to the next place; the last one begins anew
    double seconds;
    std::vector<ObjectRef> drops = {};
    std::vector<Transform> places = {};
    void move(double now) const {
      const std::size_t count = drops.size(), steps = static_cast<std::size_t>(now / seconds);
      for (std::size_t place = 0; place + 1 < count; ++place) {
        drops[(place + count - steps % count) % count]->set(
            Pose = mix(places[place], places[place + 1], now / seconds - static_cast<double>(steps)));
      }
    }
  };
  std::vector<Train> _trains;
  std::vector<Flow> _flows;
};

class Space {
 public:
  explicit Space(const Object& model) {
    const Object& rings = *model.find("Station/rings");
    const Transform middle = rings.find("center")->get(Pose);
    for (const char* const ring : {"Ring1", "Ring2", "Ring3"}) _rings.emplace_back(*rings.find(ring), middle);
    _rings.emplace_back(*model.find("Station/station"), middle);
    _rocks.emplace_back(*model.find("Orbit"), model.find("Orbit/center")->get(Pose));
    for (const char* const name : {"Disk", "Disk2", "Disk3"}) {
      Object& disk = *model.find(name);
      _disks.emplace_back(disk, disk.get(Pose));
    }
  }

  void operator()(double t) const {
    _rings[0].turn(turnedBy(t / 6, std::sin(t / 4)));
    _rings[1].turn(turnedBy(-t / 4, std::sin(2 + t / 2)));
    _rings[2].turn(turnedBy(t / 3.5, std::sin(1 + t / 2)));
    _rings[3].turn(turnedBy(-t / 32, 3 * std::sin(t / 4) - 2));
    _rocks[0].turn(turned(Vector3{t / 80, t / 60, t / 40} * (180 / std::numbers::pi)));
    for (const Body& disk : _disks) disk.turn(turnedBy(0.25 + t / 60));
  }

 private:
  std::vector<Body> _rings, _rocks, _disks;
};

class Volcano {
 public:
  explicit Volcano(const Object& model) {
    for (Object* const flash : model.find("Lightning")->children()) {
      flash->set(Transparency = 1.0);
      _flashes.push_back(flash->ref());
    }
  }

  void operator()(double seconds) {
    constexpr double LASTS = 0.125;
    const bool isBack = seconds < std::exchange(_seen, seconds);
    if (_next == 0 || isBack || (_shown && seconds >= _next + LASTS)) {
      if (_shown) std::exchange(_shown, {})->set(Transparency = 1.0);
      _next = seconds + pause();
    } else if (!_shown && seconds >= _next) {
      _shown = _flashes[static_cast<std::size_t>(engine::random(0, static_cast<long>(_flashes.size()) - 1))];
      _shown->set(Transparency = 0.0);
    }
  }

 private:
  static double pause() { return 1 + 16 * engine::random(); }

  std::vector<ObjectRef> _flashes;
  ObjectRef _shown;
  double _next = 0, _seen = 0;
};

}  // namespace

Zone makeZone(std::string_view name) {
  Zone zone{.model = scene::makeScenery(name)};
  for (const Object* const camera : zone.model->find("Cameras")->children()) zone.way.push_back(camera->get(Pose));
  if (name == "City") zone.moved = City(*zone.model);
  if (name == "Space") zone.moved = Space(*zone.model);
  if (name == "Volcano") zone.moved = Volcano(*zone.model);
  return zone;
}

}  // namespace shell
