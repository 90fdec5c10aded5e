/*
 * Makes movements out of sums of simple curves and plays them back. movementOf picks a builder by
 * kind, which fills a Sketch with terms: a joint, a turn in degrees and a curve that says how much
 * of it applies at a moment of the run. Sketch::movement then adds the terms up at evenly spaced
 * moments, sets the hips and feet by the legs unless the sketch flies, derives the joints of the
 * blocky rig and stores keys. Movement::at interpolates between these. Terms on one joint add up
 * instead of replacing each other, so a builder lays a posture first and swings on top.
 */
#include "engine/scene/things/Movement.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <numbers>

namespace engine {

namespace {

using std::numbers::pi;

// A share over the time of one run, which goes from 0 to 1.
using Curve = std::function<double(double)>;

// The share of a posture that is held for the whole run.
double always(double) { return 1; }

// With whole beats the run ends where it began, so it can repeat without a jump. `from` counts in
// beats: sway(1, 0.5) is the opposite of sway().
Curve sway(double beats = 1, double from = 0) {  // from -1 to 1
  return [=](double t) { return std::sin(2 * pi * (beats * t + from)); };
}

// Starts at 0 and peaks in the middle of a beat: pulse(2) at t = 0.25 and 0.75. With `from` 0.5 it
// starts at its peak instead.
Curve pulse(double beats = 1, double from = 0) {  // from 0 to 1 and back
  return [=](double t) { return 0.5 - 0.5 * std::cos(2 * pi * (beats * t + from)); };
}

// The ramps lie inside the window, `soft` long at either end and eased by a smoothstep.
// during(0.1, 0.9, 0.2) is 0.5 at t = 0.2 and 1 from 0.3 to 0.7. A window shorter than twice
// `soft` doesn't get up to 1.
Curve during(double begin, double end, double soft = 0.12) {  // 1 in between
  return [=](double t) {
    const double x = std::clamp(std::min(t - begin, end - t) / soft, 0.0, 1.0);
    return x * x * (3 - 2 * x);
  };
}

// Lets one curve fade another in and out, as a wave of the hand that lasts while the arm is up.
Curve operator*(Curve a, Curve b) {
  return [a = std::move(a), b = std::move(b)](double t) { return a(t) * b(t); };
}

// Turns that add up. Forward is x for arms and thighs, -x for trunk and head; a knee bends by -x, an elbow by x. Of a
// pair the right side is meant: what points outwards there, does so on the left as well.
class Sketch {
 public:
  explicit Sketch(double seconds) : _seconds(seconds) {}

  // Adds a term and leaves earlier ones on the same joint in place. The side isn't mirrored here:
  // the caller names the joint and gives its signs.
  Sketch& turn(std::string joint, Vector3 by, Curve share = always) {
    _terms.push_back({std::move(joint), by, std::move(share)});
    return *this;
  }
  // The left side gets the mirror image: {8, 0, 20} on the right is {8, 0, -20} on the left.
  Sketch& both(const std::string& joint, Vector3 by, const Curve& share = always) {
    return turn("Right" + joint, by, share).turn("Left" + joint, {by.x, -by.y, -by.z}, share);
  }
  // Mirrors as both() does, but asks for a curve per side, the left one half a beat later. With
  // sway(1, from) and {30, 0, 0}, the right side is at 30 and the left at -30 when t = 0.25.
  Sketch& inTurns(const std::string& joint, Vector3 by, const std::function<Curve(double from)>& share) {
    return turn("Right" + joint, by, share(0)).turn("Left" + joint, {by.x, -by.y, -by.z}, share(0.5));
  }
  // The empty joint name stands for the shift of the hips; movement() takes it out of the pose
  // again.
  Sketch& lift(double by, Curve share = always) { return turn("", {0, by, 0}, std::move(share)); }
  Sketch& fly() {  // nothing holds the feet on the ground
    _isFlying = true;
    return *this;
  }

  Movement movement() const;

 private:
  // `by` is the turn at a share of 1; for the empty joint it is a shift.
  struct Term {
    std::string joint;
    Vector3 by;
    Curve share;
  };
  using Pose = std::map<std::string, Vector3, std::less<>>;
  Pose poseAt(double t) const;

  double _seconds;
  bool _isFlying = false;
  std::vector<Term> _terms;
};

// A joint gets its entry even while its share is 0, so the same joints turn up at each moment and
// their lists of keys are equally long.
Sketch::Pose Sketch::poseAt(double t) const {
  Pose pose;
  for (const Term& term : _terms) pose[term.joint] = pose[term.joint] + term.by * term.share(t);
  return pose;
}

// Standing on the lower foot: how far the hips come down when the legs bend.
double reachOf(double thigh, double knee) {
  // The three lengths add up to 2, the LEG of movement(), so a straight leg leaves the hips where
  // they are.
  constexpr double UPPER = 0.9, LOWER = 0.8, FOOT = 0.3, LYING = 0.5;
  const double up = thigh * pi / 180, low = (thigh + knee) * pi / 180;
  // The shank's angle is the sum of both joints. Thigh 46 and knee -92 give 1.7 * cos(46°) + 0.3 =
  // 1.48, so the hips sink by 0.52. LYING bounds this for legs that point ahead or up.
  return std::max(LYING, UPPER * std::cos(up) + LOWER * std::cos(low) + FOOT);
}

// Samples the sketch at 33 moments, both ends included, so that the last key falls on the
// duration. The order inside a step matters: the shift leaves the pose first, then the feet are
// set, and the blocky rig's joints are derived from what the others have become.
Movement Sketch::movement() const {
  constexpr int STEPS = 32;
  constexpr double LEG = 2;
  Movement movement{.duration = _seconds, .isHold = false, .keys = {}};
  for (int i = 0; i <= STEPS; ++i) {
    const double t = double(i) / STEPS;
    Pose pose = poseAt(t);
    Vector3 shift = pose[""];
    // Otherwise the shift would be stored as the turn of a solid without a name.
    pose.erase("");
    if (!_isFlying) {
      const auto reach = [&](const std::string& side) {
        return reachOf(pose[side + "UpperLeg"].x, pose[side + "LowerLeg"].x);
      };
      // The leg that reaches further down carries the figure, so one raised leg doesn't lower the
      // hips. A lift comes on top of this.
      shift.y += std::max(reach("Left"), reach("Right")) - LEG;
      for (const std::string side : {"Left", "Right"}) {  // a sole stays flat as far as it can
        const double tilt = pose[side + "UpperLeg"].x + pose[side + "LowerLeg"].x;
        // Turns the foot against the sum of thigh and knee: a tilt of 20 gives -20, one of 72 just
        // -35. It is subtracted from what the foot has already, so a gesture's own foot turns
        // survive.
        pose[side + "Foot"].x -= std::clamp(tilt, -35.0, 35.0);
      }
    }
    // The blocky rig has one joint where the other has two or three.
    const Vector3 bow = pose["UpperTorso"];
    // An arm takes half of the elbow's turn, a leg 0.4 of the knee's. The torso below takes in the
    // whole bow, which the legs take off again: a bow of -52 gives the torso -52 and the legs +52.
    for (const std::string side : {"Left", "Right"}) {
      pose[side + " Arm"] = pose[side + "UpperArm"] + pose[side + "LowerArm"] * 0.5;
      pose[side + " Leg"] = pose[side + "UpperLeg"] + pose[side + "LowerLeg"] * 0.4 - bow;
    }
    pose["Torso"] = pose["LowerTorso"] + bow;
    for (const auto& [joint, turn] : pose) {
      // The hips of either rig carry the shift. Both entries exist even if no term names them,
      // since reading "LowerTorso" above creates it. Keys are appended with rising time, which
      // Movement::at relies on.
      const bool isHip = joint == "LowerTorso" || joint == "Torso";
      movement.keys[joint].push_back({t * _seconds, turn, isHip ? shift : Vector3{}});
    }
  }
  return movement;
}

// How somebody goes about everything.
struct Style {
  // Divides a movement's duration, so more is faster: a walk of 1.05 s takes 1.91 s at 0.55.
  double tempo = 1;
  double step = 30, knee = 28;  // of a leg
  double swing = 28;            // of an arm
  // Held for the whole run, with swings added on top.
  Vector3 arm = {0, 0, 5}, elbow = {12, 0, 0};
  Vector3 trunk = {}, head = {};
  double spring = 0;  // off the ground at each step
  double roll = 3;    // from side to side
};

// The values follow the order of Style's fields: "march" has tempo 1.05, step 48, knee 70 and
// swing 52. Another name gets the defaults, so an unknown style still moves.
Style styleOf(std::string_view shape) {
  if (shape == "drift")  // asleep, with its arms ahead
    return {0.55, 16, 12, 4, {78, 0, -4}, {6, 0, 0}, {4, 0, 0}, {-22, 0, 8}, 0, 7};
  if (shape == "march") return {1.05, 48, 70, 52, {0, 0, 3}, {4, 0, 0}, {5, 0, 0}, {6, 0, 0}, 0, 0};
  if (shape == "hop") return {1.35, 34, 46, 14, {18, 0, 16}, {62, 0, 0}, {-9, 0, 0}, {8, 0, 0}, 0.32, 5};
  return {};
}

// The posture under the swings of walk and run. Call it once per sketch, as a second call would
// double it.
void carryAs(Sketch& sketch, const Style& style) {
  sketch.both("UpperArm", style.arm).both("LowerArm", style.elbow);
  sketch.turn("UpperTorso", style.trunk).turn("Head", style.head);
}

// The arms spread a little while the trunk tips back and the head forward against it. The head
// follows 0.12 of a beat later.
void breathe(Sketch& sketch, double depth = 1) {
  sketch.both("UpperArm", {0, 0, 3.5 * depth}, pulse()).turn("UpperTorso", {1.6 * depth, 0, 0}, pulse());
  sketch.turn("Head", {-2 * depth, 0, 0}, pulse(1, -0.12));
}

// Uses a part of the style's posture, so that standing looks looser than walking: 0.4 of the arms,
// 0.8 of the elbows and 0.6 of the head.
Sketch idle(std::string_view shape) {
  const Style style = styleOf(shape);
  Sketch sketch(3.2 / style.tempo);
  sketch.both("UpperArm", {style.arm.x * 0.4, 0, 4 + style.arm.z * 0.4}).both("LowerArm", style.elbow * 0.8);
  sketch.turn("Head", style.head * 0.6);
  breathe(sketch, shape == "drift" ? 2 : 1);
  // Comes on top of the style's head, -22 * 0.6 = -13.2, so that it hangs at about -29 when the
  // window is fully open.
  if (shape == "drift") sketch.turn("Head", {-16, 0, 6}, during(0.35, 0.8, 0.2)).turn("UpperTorso", {0, 0, 4}, sway());
  // The left leg stays straight and carries the figure, so the hips keep their height during the
  // four taps.
  if (shape == "march")  // beats time with a foot
    sketch.turn("RightUpperLeg", {16, 0, 0}, pulse(4)).turn("RightLowerLeg", {-26, 0, 0}, pulse(4));
  if (shape == "hop") {  // chews, and looks whether there is more
    sketch.turn("Head", {5, 0, 0}, sway(6)).turn("Head", {0, 28, 0}, during(0.5, 0.9));
    // A knee that bends twice as far as the thigh, the other way, keeps the foot roughly below the
    // hips. Here they dip by 0.05, twice a run.
    sketch.both("UpperLeg", {14, 0, 0}, pulse(2)).both("LowerLeg", {-28, 0, 0}, pulse(2));
  }
  return sketch;
}

// Two looks, one to either side. The first window closes at 0.45 just as the second opens, so the
// head passes through the middle. The arms come up with the second look.
Sketch lookAround() {
  Sketch sketch(3);
  sketch.both("UpperArm", {0, 0, 5}).both("LowerArm", {10, 0, 0});
  sketch.turn("Head", {0, 42, 0}, during(0.05, 0.45)).turn("Head", {-14, -36, 0}, during(0.45, 0.95));
  sketch.turn("UpperTorso", {0, 12, 0}, during(0.05, 0.45)).turn("UpperTorso", {0, -12, 0}, during(0.45, 0.95));
  sketch.both("UpperArm", {22, 0, 10}, during(0.45, 0.95)).both("LowerArm", {48, 0, 0}, during(0.45, 0.95));
  return sketch;
}

Sketch walk(std::string_view shape) {
  const Style style = styleOf(shape);
  Sketch sketch(1.05 / style.tempo);
  carryAs(sketch, style);
  if (shape == "hop") {  // with both feet
    // Bending and lifting are half a beat apart: the legs bend most at t = 0.25 and 0.75, while
    // the lift peaks at 0, 0.5 and 1. With "hop" the hips go from 0.17 below their standing height
    // to 0.32 above it.
    sketch.both("UpperLeg", {style.step, 0, 0}, pulse(2)).both("LowerLeg", {-style.knee, 0, 0}, pulse(2));
    sketch.lift(style.spring, pulse(2, 0.5)).both("UpperArm", {30, 0, 10}, pulse(2, 0.5));
  } else {
    const auto step = [](double from) { return sway(1, from); };
    // The right knee bends most at t = 0.25, with its thigh furthest ahead, and is straight at
    // 0.75, with it furthest back. Squaring shortens the bend: a quarter of a beat off the peak,
    // 0.5 becomes 0.25.
    const auto knee = [](double from) { return pulse(1, from + 0.25) * pulse(1, from + 0.25); };
    sketch.inTurns("UpperLeg", {style.step, 0, 0}, step).inTurns("LowerLeg", {-style.knee, 0, 0}, knee);
    // The minus sets an arm against the leg of its own side.
    sketch.inTurns("UpperArm", {-style.swing, 0, 0}, step);
  }
  // Shoulders turn about the upright axis while the hips tilt sideways by half as much.
  sketch.turn("UpperTorso", {0, style.roll, 0}, sway()).turn("LowerTorso", {0, 0, style.roll * 0.5}, sway());
  return sketch;
}

// The walk's scheme with a shorter run, wider steps and knees that stay bent for longer, since
// their pulse isn't squared.
Sketch run(std::string_view shape) {
  const Style style = styleOf(shape);
  Sketch sketch(0.62 / style.tempo);
  carryAs(sketch, style);
  const auto step = [](double from) { return sway(1, from); };
  const auto knee = [](double from) { return pulse(1, from + 0.25); };
  const double low = shape == "drift" ? 40 : 85;
  sketch.inTurns("UpperLeg", {24 + style.step, 0, 0}, step).inTurns("LowerLeg", {-low, 0, 0}, knee);
  sketch.inTurns("UpperArm", {-20 - style.swing, 0, 0}, step).turn("UpperTorso", {-9, 0, 0});
  // Adds to the elbow that carryAs has set: 12 + 62 = 74 by default. "drift" and "march" keep
  // their own.
  if (shape != "drift" && shape != "march") sketch.both("LowerArm", {62, 0, 0});
  // Two leaps a run, highest at t = 0.25 and 0.75, when the legs are furthest apart.
  sketch.lift(0.14 + style.spring, pulse(2)).turn("UpperTorso", {0, 7, 0}, sway());
  return sketch;
}

// The root softens the style's tempo: at 0.55 a jump takes 1.48 s, where dividing by the tempo
// itself would make it 2 s.
Sketch jump(std::string_view shape) {
  Sketch sketch(1.1 / std::sqrt(styleOf(shape).tempo));
  const double deep = shape == "hop" ? 62 : 46;
  // The phases overlap slightly, 0.28 to 0.3 and 0.76 to 0.8, so that one pose flows into the next
  // instead of stopping upright in between.
  const Curve crouch = during(0, 0.3), flight = during(0.28, 0.8, 0.2), landing = during(0.76, 1, 0.1);
  // Thigh and shank slant equally, 46 ahead and 46 back, so the feet stay about below the hips,
  // which movement() lowers by 0.52. The landing bends half as far.
  sketch.both("UpperLeg", {deep, 0, 0}, crouch).both("LowerLeg", {-2 * deep, 0, 0}, crouch);
  sketch.both("UpperLeg", {deep / 2, 0, 0}, landing).both("LowerLeg", {-deep, 0, 0}, landing);
  sketch.turn("UpperTorso", {-22, 0, 0}, crouch).both("UpperArm", {-38, 0, 8}, crouch);
  // Squared, the height lags behind the limbs: when they are halfway into their pose, the body has
  // a quarter of its height.
  sketch.lift(shape == "hop" ? 1.7 : 1.25, flight * flight);
  if (shape == "march") {  // as a star
    sketch.both("UpperArm", {0, 0, 128}, flight).both("UpperLeg", {0, 0, 32}, flight);
  } else if (shape == "drift") {
    sketch.both("UpperArm", {84, 0, 0}, flight).turn("Head", {18, 0, 0}, flight);
  } else {
    sketch.both("UpperArm", {158, 0, 14}, flight).turn("RightUpperLeg", {44, 0, 0}, flight);
    sketch.turn("RightLowerLeg", {-58, 0, 0}, flight)
        .turn("LeftLowerLeg", {shape == "hop" ? -70.0 : -18.0, 0, 0}, flight);
  }
  return sketch;
}

// Flying keeps movement() from pulling the hips down to a foot or levelling the soles, so the legs
// can move freely.
Sketch fall(std::string_view shape) {
  Sketch sketch(0.9 / styleOf(shape).tempo);
  sketch.fly();
  if (shape == "drift") {  // on the back, into something soft
    sketch.both("UpperArm", {0, 0, 84}).turn("LowerTorso", {48, 0, 0}).both("UpperLeg", {22, 0, 8}, pulse());
  } else if (shape == "march") {
    sketch.both("UpperArm", {10, 0, 8})
        .turn("LowerTorso", {0, 0, 5}, sway())
        .inTurns("UpperLeg", {14, 0, 0}, [](double from) { return sway(1, from); });
  } else if (shape == "hop") {
    sketch.both("UpperLeg", {82, 0, 6}).both("LowerLeg", {-96, 0, 0}).both("UpperArm", {52, 0, 12}, pulse());
    sketch.both("LowerArm", {70, 0, 0});
  } else {
    // Both arms are held up and out, then swung by 34 in turns. The legs kick a quarter of a beat
    // off the arms.
    sketch.both("UpperArm", {20, 0, 138}).inTurns("UpperArm", {34, 0, 0}, [](double from) { return sway(1, from); });
    sketch.inTurns("UpperLeg", {26, 0, 0}, [](double from) { return sway(1, from + 0.25); });
    sketch.both("LowerLeg", {-34, 0, 0}).turn("Head", {-12, 0, 0});
  }
  return sketch;
}

Sketch climb(std::string_view shape) {
  const Style style = styleOf(shape);
  Sketch sketch(1.3 / style.tempo);
  sketch.fly();
  const double reach = shape == "march" ? 14 : shape == "hop" ? 44 : 30;
  const auto pull = [](double from) { return sway(1, from); };
  // An arm swings about 142, by default between 112 and 172, and its elbow straightens from 46 to
  // 2 as it reaches up. The leg of that side goes the other way, so opposite hand and foot climb
  // together.
  sketch.both("UpperArm", {142, 0, 4}).inTurns("UpperArm", {reach, 0, 0}, pull);
  sketch.both("LowerArm", {24, 0, 0}).inTurns("LowerArm", {-22, 0, 0}, pull);
  sketch.both("UpperLeg", {38, 0, 6}).inTurns("UpperLeg", {-reach, 0, 0}, pull);
  sketch.both("LowerLeg", {-52, 0, 0}).inTurns("LowerLeg", {reach, 0, 0}, pull);
  sketch.turn("Head", shape == "drift" ? Vector3{-18, 0, 10} : Vector3{16, 0, 0}).turn("LowerTorso", {0, 0, 5}, sway());
  return sketch;
}

Sketch swim(std::string_view shape) {
  const Style style = styleOf(shape);
  Sketch sketch(1.5 / style.tempo);
  sketch.fly();
  const auto flutter = [](double from) { return sway(2, from); };
  if (shape == "march" || shape == "hop") {  // breast stroke; a goat paddles
    const bool isGoat = shape == "hop";
    // A base and a pulse make the stroke: arms go from 168, stretched ahead, to 98 and 62 outwards
    // halfway through, then back. With "hop" they move between 64 and 90 and don't spread.
    sketch.both("UpperArm", {isGoat ? 64.0 : 168.0, 0, 0})
        .both("UpperArm", {isGoat ? 26.0 : -70.0, 0, isGoat ? 0.0 : 62.0}, pulse());
    if (isGoat) sketch.both("LowerArm", {40, 0, 0}, pulse(2)).turn("Head", {34, 0, 0});
    sketch.both("UpperLeg", {44, 0, 16}, pulse()).both("LowerLeg", {-78, 0, 0}, pulse());
  } else {
    const double reach = shape == "drift" ? 34 : 74;
    // A crawl: the arms go round 96 in turns, from 22 to 170, or from 62 to 130 with "drift". The
    // legs flutter twice in that time.
    sketch.both("UpperArm", {96, 0, 6}).inTurns("UpperArm", {reach, 0, 0}, [](double from) { return sway(1, from); });
    sketch.inTurns("UpperLeg", {22, 0, 0}, flutter).both("LowerLeg", {-10, 0, 0});
    sketch.turn("UpperTorso", {0, 12, 0}, sway()).turn("Head", {24, 0, 0});
  }
  return sketch;
}

Sketch swimIdle() {
  Sketch sketch(2.2);
  sketch.fly().both("UpperArm", {20, 0, 58}).both("UpperArm", {34, 0, 0}, sway()).both("LowerArm", {18, 0, 0}, pulse());
  sketch.both("UpperLeg", {14, 0, 6}).inTurns("UpperLeg", {20, 0, 0}, [](double from) { return sway(1, from); });
  // As the sketch flies, the lift alone moves the hips: 0.08 up and down.
  sketch.both("LowerLeg", {-30, 0, 0}).lift(0.08, sway());
  return sketch;
}

using Gesture = void (*)(Sketch& sketch);
struct Emote {
  double seconds;
  // A plain function pointer, so the lambdas below can't capture anything. They add their terms to
  // a sketch whose duration emote() has set.
  Gesture gesture;
};

// Built on the first call. The names are views of literals, which last as long as the program. A
// name here is apart from a style of the same name: "hop" as an emote has nothing to do with
// styleOf.
const std::map<std::string_view, Emote>& emotes() {
  static const std::map<std::string_view, Emote> ALL = {
      {"wave",
       {2.4,
        [](Sketch& s) {
          const Curve up = during(0.04, 0.94);
          s.turn("RightUpperArm", {8, 0, 128}, up).turn("RightLowerArm", {0, 0, 20}, up);
          // Multiplying by `up` lets the forearm's four swings start and end at rest. With the 20
          // above it goes from -12 to 52.
          s.turn("RightLowerArm", {0, 0, 32}, up * sway(4))
              .turn("Head", {0, 0, -9}, up)
              .turn("UpperTorso", {0, 0, 5}, up);
        }}},
      {"bow",
       {2.6,
        [](Sketch& s) {
          const Curve down = during(0.1, 0.85, 0.25);
          // The arms turn 42 against the trunk's 52, so that they hang down instead of following
          // it back.
          s.turn("UpperTorso", {-52, 0, 0}, down).turn("Head", {-18, 0, 0}, down).both("UpperArm", {42, 0, 0}, down);
        }}},
      {"curtsy",
       {2.8,
        [](Sketch& s) {
          const Curve down = during(0.1, 0.85, 0.25);
          s.both("UpperArm", {-14, 0, 62}, down).turn("Head", {-20, 0, 0}, down).turn("UpperTorso", {-14, 0, 0}, down);
          // The left leg reaches lower, 1.64 against 1.45, and so decides how far the hips sink:
          // 0.36.
          s.turn("LeftUpperLeg", {44, 0, 0}, down).turn("LeftLowerLeg", {-74, 0, 0}, down);
          s.turn("RightUpperLeg", {-12, 0, 0}, down).turn("RightLowerLeg", {-58, 0, 0}, down);
        }}},
      {"clap",
       {1.6,
        [](Sketch& s) {
          s.both("UpperArm", {62, 0, -6}).both("LowerArm", {24, 0, -12});
          // The arms are closest at t = 0, 0.25, 0.5 and 0.75, at -6, and open to 20 in between.
          s.both("UpperArm", {0, 0, 26}, pulse(4))
              .turn("Head", {5, 0, 0}, sway(2))
              .turn("UpperTorso", {0, 0, 3}, sway());
        }}},
      {"nod",
       {2,
        [](Sketch& s) {
          // The window closes at 0.8, before the third beat peaks at 0.83: two full nods and a
          // faint one, then a rest. The right arm holds its pose throughout.
          s.turn("Head", {-22, 0, 0}, pulse(3) * during(0, 0.8))
              .turn("RightUpperArm", {44, 0, -14})
              .turn("RightLowerArm", {86, 0, -18});
        }}},
      {"sit",
       {4,
        [](Sketch& s) {
          // Thighs at 88 and shanks at 72 leave a reach of 0.58, so the hips come down by 1.42.
          s.both("UpperLeg", {88, 0, 7})
              .both("LowerLeg", {-16, 0, 0})
              .both("UpperArm", {-34, 0, 12})
              .turn("UpperTorso", {12, 0, 0});
          // The levelled soles stand at -35 here, the limit, and the feet swing by 12 around that.
          s.turn("Head", {0, 16, 0}, sway()).inTurns("Foot", {12, 0, 0}, [](double from) { return sway(2, from); });
        }}},
      {"glide",
       {1.8,
        [](Sketch& s) {
          s.both("UpperArm", {-26, 0, 34}).both("UpperArm", {0, 0, 14}, pulse(2)).turn("LowerTorso", {0, 0, 9}, sway());
          s.turn("LowerTorso", {-14, 0, 0}).turn("Head", {14, 0, 0}).inTurns("UpperLeg", {11, 0, 0}, [](double from) {
            return sway(1, from);
          });
        }}},
      {"run",
       {0.7,
        [](Sketch& s) {
          const auto step = [](double from) { return sway(1, from); };
          s.inTurns("UpperLeg", {62, 0, 0}, step).inTurns("LowerLeg", {-88, 0, 0}, [](double from) {
            return pulse(1, from + 0.25);
          });
          // For a sideways turn, mirroring and the half beat cancel out: both arms lean to the
          // same side at once.
          s.both("UpperArm", {0, 0, 148})
              .inTurns("UpperArm", {0, 0, 12}, step)
              .lift(0.16, pulse(2))
              .turn("Head", {10, 0, 0});
        }}},
      {"carry",
       {1.8,
        [](Sketch& s) {
          const auto step = [](double from) { return sway(1, from); };
          s.both("UpperArm", {152, 0, 8})
              .both("LowerArm", {16, 0, 0})
              .turn("UpperTorso", {8, 0, 0})
              .turn("UpperTorso", {0, 0, 8}, sway());
          // Knees that stay bent keep the hips 0.14 to 0.17 low, as under a load.
          s.both("UpperLeg", {24, 0, 8}).both("LowerLeg", {-46, 0, 0}).inTurns("UpperLeg", {14, 0, 0}, step);
        }}},
      {"juggle",
       {1.1,
        [](Sketch& s) {
          const auto toss = [](double from) { return pulse(1, from); };
          // The forearms rise from 64 to 116 in turns, one at its top when the other is at the
          // bottom.
          s.both("UpperArm", {22, 0, 12}).both("LowerArm", {64, 0, 0}).inTurns("LowerArm", {52, 0, 0}, toss);
          s.turn("Head", {24, 0, 0})
              .turn("Head", {0, 18, 0}, sway())
              .both("UpperLeg", {9, 0, 0}, pulse(2))
              .both("LowerLeg", {-18, 0, 0}, pulse(2));
        }}},
      {"sneeze",
       {3.2,
        [](Sketch& s) {
          // The long ramps let the breath build up slowly, to about 0.8 of its turns at t = 0.34,
          // as the window is too short for more. The burst opens when that is nearly gone and
          // takes 0.08 of the run to reach its full size.
          const Curve before = during(0.05, 0.62, 0.4), out = during(0.58, 0.9, 0.08);
          s.turn("Head", {34, 0, 0}, before)
              .turn("UpperTorso", {18, 0, 0}, before)
              .turn("RightUpperArm", {70, 0, -20}, before);
          s.turn("RightLowerArm", {80, 0, 0}, before)
              .turn("Head", {-34, 0, 0}, out)
              .turn("UpperTorso", {-42, 0, 0}, out);
          s.both("UpperArm", {-40, 0, 26}, out).both("UpperLeg", {26, 0, 0}, out).both("LowerLeg", {-52, 0, 0}, out);
        }}},
      {"shake",
       {2,
        [](Sketch& s) {  // a robot's steps: it stops after each
          // Tripled and clamped, the sine rests at 1 from t = 0.05 to 0.45 and then crosses
          // quickly to -1. `tock` is a quarter of a beat off, so the head turns while the arms
          // rest.
          const Curve tick = [](double t) { return std::clamp(std::sin(2 * pi * t) * 3, -1.0, 1.0); };
          const Curve tock = [](double t) { return std::clamp(std::sin(2 * pi * (t + 0.25)) * 3, -1.0, 1.0); };
          s.both("LowerArm", {88, 0, 0})
              .turn("RightUpperArm", {32, 0, 0}, tick)
              .turn("LeftUpperArm", {-32, 0, 0}, tick);
          s.turn("Head", {0, 38, 0}, tock).turn("Head", {0, 0, 7}, sway(8)).turn("UpperTorso", {0, -16, 0}, tick);
        }}},
      {"conduct",
       {2,
        [](Sketch& s) {
          s.turn("RightUpperArm", {76, 0, 18})
              .turn("RightUpperArm", {26, 0, 26}, sway(2))
              .turn("RightLowerArm", {42, 0, 0}, pulse(2, 0.2));
          // turn() doesn't mirror, so outwards on the left is written as a negative z.
          s.turn("LeftUpperArm", {54, 0, -22})
              .turn("LeftUpperArm", {24, 0, -18}, sway())
              .turn("LeftLowerArm", {38, 0, 0});
          s.turn("Head", {9, 12, 0}, sway(2)).turn("UpperTorso", {0, 9, 0}, sway());
        }}},
      {"hop",
       {1.2,
        [](Sketch& s) {  // on one leg
          s.turn("LeftUpperLeg", {64, 0, 0}).turn("LeftLowerLeg", {-94, 0, 0}).both("UpperArm", {0, 0, 74});
          s.both("UpperArm", {0, 0, 22}, sway()).turn("LowerTorso", {0, 0, 8}, sway()).lift(0.3, pulse(2));
          // The right leg carries, as the raised left one reaches less far. Its knee bends at t =
          // 0, 0.5 and 1, between the two leaps.
          s.turn("RightUpperLeg", {16, 0, 0}, pulse(2, 0.5)).turn("RightLowerLeg", {-32, 0, 0}, pulse(2, 0.5));
        }}},
      {"wobble",
       {2.2,
        [](Sketch& s) {  // with a tray
          s.turn("RightUpperArm", {60, 0, 44})
              .turn("RightLowerArm", {66, 0, 0})
              .turn("LeftUpperArm", {-18, 0, -46}, pulse(2));
          // The upper trunk tips 18 against the hips' 13, which leaves the shoulders 5 over to the
          // other side.
          s.turn("LowerTorso", {0, 0, 13}, sway())
              .turn("UpperTorso", {0, 0, -18}, sway())
              .turn("Head", {0, 0, 10}, sway(1, 0.2));
          s.inTurns("UpperLeg", {20, 0, 0}, [](double from) { return sway(1, from); });
        }}},
      {"wiggle",
       {1.4,
        [](Sketch& s) {
          s.turn("RightUpperArm", {0, 0, 84}).turn("LeftUpperArm", {0, 0, -84});
          // Equal signs on both sides are meant here: as the right arm goes from 84 to 114, the
          // left goes from -84 to -54, so one rises while the other sinks. The forearms follow
          // 0.22 of a beat later, which sends the wave along the arms.
          s.turn("RightUpperArm", {0, 0, 30}, sway()).turn("LeftUpperArm", {0, 0, 30}, sway());
          s.turn("RightLowerArm", {0, 0, 52}, sway(1, -0.22)).turn("LeftLowerArm", {0, 0, 52}, sway(1, -0.22));
          s.turn("UpperTorso", {0, 0, 9}, sway(1, 0.3)).turn("Head", {0, 0, -9}, sway(1, 0.3));
        }}},
      {"give",
       {2.6,
        [](Sketch& s) {
          const Curve out = during(0.1, 0.9, 0.22);
          s.both("UpperArm", {66, 0, -4}, out).both("LowerArm", {14, 0, 0}, out).turn("UpperTorso", {-16, 0, 0}, out);
          s.turn("Head", {12, 0, 12}, out)
              .turn("LeftUpperLeg", {24, 0, 0}, out)
              .turn("RightUpperLeg", {-16, 0, 0}, out);
        }}},
      {"bounce",
       {2.4,
        [](Sketch& s) {  // where things weigh little
          // The legs are bent at both ends of the run, with the hips 0.34 low, and straight in the
          // middle, 0.9 up.
          s.both("UpperLeg", {42, 0, 4}, pulse(1, 0.5)).both("LowerLeg", {-72, 0, 0}, pulse(1, 0.5)).lift(0.9, pulse());
          s.both("UpperArm", {24, 0, 92}, pulse())
              .turn("Head", {10, 0, 0}, pulse())
              .turn("LowerTorso", {0, 0, 7}, sway());
        }}}};
  return ALL;
}

// An unknown gesture falls back to standing. The others start from arms held slightly off the
// body, to which their own turns add.
Sketch emote(std::string_view shape) {
  const auto found = emotes().find(shape);
  if (found == emotes().end()) return idle(shape);
  Sketch sketch(found->second.seconds);
  sketch.both("UpperArm", {0, 0, 4});
  found->second.gesture(sketch);
  return sketch;
}

Movement toolHold() {
  Movement movement = Sketch(1).turn("RightUpperArm", {34, 0, 4}).turn("RightLowerArm", {54, 0, 0}).fly().movement();
  // movement() also makes keys for the torso, legs and left arm, if only with zero turns. As a
  // hold claims its joints for itself, these have to go, or they would freeze the rest of the
  // body. "Right Arm" is derived there too, so the erasing comes last.
  std::erase_if(movement.keys, [](const auto& joint) {
    return joint.first != "RightUpperArm" && joint.first != "RightLowerArm" && joint.first != "Right Arm";
  });
  movement.isHold = true;
  return movement;
}

}  // namespace

// Gives the turn and shift of each solid that has keys at `time`, in seconds. Times before the
// first key or after the last get that key: nothing wraps round here, so repeating is up to the
// caller.
Turns Movement::at(double time) const {
  Turns turns;
  for (const auto& [solid, list] : keys) {
    if (list.empty()) continue;
    const auto next =
        std::upper_bound(list.begin(), list.end(), time, [](double t, const Key& key) { return t < key.time; });
    if (next == list.begin() || next == list.end()) {
      const Key& key = next == list.end() ? list.back() : list.front();
      turns[solid] = {key.turn, key.shift};
      continue;
    }
    const Key& last = *(next - 1);
    // The next key is strictly later than `time` and the last one isn't, so the divisor is above 0
    // even if two keys share a time.
    const double part = (time - last.time) / (next->time - last.time);
    // Degrees are blended as plain numbers: halfway from 170 to -170 is 0, not 180.
    turns[solid] = {last.turn + (next->turn - last.turn) * part, last.shift + (next->shift - last.shift) * part};
  }
  return turns;
}

// A kind that isn't listed stands like "idle" does. Tools, looking around and resting in water
// take no account of the shape.
Movement movementOf(std::string_view kind, std::string_view shape) {
  if (kind == "ToolAnim") return toolHold();
  const auto sketch = [&] {
    if (kind == "WalkAnim") return walk(shape);
    if (kind == "RunAnim") return run(shape);
    if (kind == "JumpAnim") return jump(shape);
    if (kind == "FallAnim") return fall(shape);
    if (kind == "ClimbAnim") return climb(shape);
    if (kind == "SwimAnim") return swim(shape);
    if (kind == "SwimIdleAnim") return swimIdle();
    if (kind == "LookAroundAnim") return lookAround();
    return kind == "Emote" ? emote(shape) : idle(shape);
  };
  return sketch().movement();
}

}  // namespace engine
