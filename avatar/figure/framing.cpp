#include "avatar/figure/framing.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "common/screen/BarSizes.h"
#include "common/screen/ScreenShape.h"
#include "engine/Object.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"

namespace avatar {

namespace {

constexpr Vector3 UP = {0, 1, 0};
constexpr double DEGREES = 180 / std::numbers::pi;
constexpr double TOP_BAR = 64;  // the places on the screen are measured below one as high

// How a scenery is seen on an upright or turned screen, or on a television.
struct Lens {
  Vector3 from;   // the side that the figure is seen from
  Length2 place;  // of the middle on the screen, from its centre, in half screens
  double room;    // beyond a figure without a radius of its own, for one as high as `unit`
  double share;   // of the figure's height: where its middle is
  double unit = 3.9;
  double mostRadius = 1000;
};

Lens lensOf(Scenery scenery, const StageView& view) {
  const bool isUpright = orientationOf(view.screen) == DeviceOrientationMode::Portrait;
  const Length2 above = {0, Length(-0.5, 40)};
  if (scenery == Scenery::Room) {
    if (view.isTenFoot) return {{11.454, 4.4313, -24.081}, {}, 12, 1.0 / 2, 4.9, 7};
    return isUpright ? Lens{{5.4427, 5.1198, -32.4536}, above, 22, 1.0 / 2}
                     : Lens{{11.454, 4.4313, -24.081}, {Length(-0.5, 0), 10}, 12, 1.0 / 2};
  }
  return isUpright ? Lens{{19.2434, 4.528, 0.5943}, above, 34, 1 / 2.5}
                   : Lens{{9.2434, 3.528, 0.5943}, {Length(0.6, 0), 10}, 15, 1.0 / 2};
}

std::vector<const char*> partsOf(Focus focus, RigType rig) {
  const bool isR15 = rig == RigType::R15;
  switch (focus) {
    case Focus::Legs:
      return isR15 ? std::vector{"RightUpperLeg", "LeftUpperLeg", "RightLowerLeg", "LeftLowerLeg"}
                   : std::vector{"Right Leg", "Left Leg"};
    case Focus::Face:
    case Focus::Head: return {"Head"};
    case Focus::Arms: return {isR15 ? "UpperTorso" : "Torso"};
    case Focus::Neck: return {"Head", isR15 ? "UpperTorso" : "Torso"};
    case Focus::Waist:
      return isR15 ? std::vector{"LowerTorso", "RightUpperLeg", "LeftUpperLeg"}
                   : std::vector{"Torso", "Right Leg", "Left Leg"};
    case Focus::Shoulders:
      return isR15 ? std::vector{"Head", "RightUpperArm", "LeftUpperArm"}
                   : std::vector{"Head", "Right Arm", "Left Arm"};
    case Focus::Body: break;
  }
  return {};
}

// How much lower than usual the place for the figure is, and how high in comparison.
struct Gap {
  double lower = 0, share = 1;
};

Gap gapOf(Scenery scenery, const StageView& view) {
  if (view.isTenFoot) return {};
  const bool isUpright = orientationOf(view.screen) == DeviceOrientationMode::Portrait;
  const double lower = view.topBarHeight - TOP_BAR;
  if (scenery == Scenery::Room) {  // whose list begins at half the screen, however high the bar is
    if (!isUpright || lower <= 0) return {lower};
    return {lower / 2, 1 - lower / (view.screen.y / 2 - TOP_BAR)};
  }
  if (isUpright) return {lower};
  const double below = scenery == Scenery::Editor ? Constants::BOTTOM_BAR_SIZE : 0;  // the top bar lies beside it
  constexpr double WIDTH = 0.4, SLIMMEST = 0.65;  // a tablet is not wide enough for both arms at full height
  const double shape = WIDTH * view.screen.x / view.screen.y;
  return {-below / 2, std::min(1 - below / view.screen.y, shape / SLIMMEST)};
}

// The camera looks past the figure, so that it comes to stand at a place beside the screen's centre.
Transform aside(const Transform& camera, Length2 place, double fieldOfView, Vector2 screen) {
  const double upright = std::tan(fieldOfView / 2 / DEGREES), across = upright * screen.x / screen.y;
  const double aside = std::atan(across * (place.x.scale + 2 * place.x.offset / screen.x));
  const double down = std::atan(upright * (place.y.scale + 2 * place.y.offset / screen.y));
  return camera.of(turned({down * DEGREES, aside * DEGREES, 0}));
}

// As large as the bars leave room for it.
Framing fullView(Scenery scenery, Vector3 place, double height, const StageView& view) {
  if (scenery == Scenery::Room) {
    const double above = view.isTenFoot ? 0 : view.topBarHeight;
    const double below = view.isTenFoot ? 0 : Constants::BOTTOM_BAR_SIZE;
    const double room = std::max((view.screen.y - above - below) / view.screen.y, 0.5);
    const double fieldOfView = 2 * std::atan(std::tan(35 / DEGREES) / room) * DEGREES;
    const Vector3 from = {13.2618, 5.5 * (height / 2) / 3.9, -22.7011};
    const Transform camera = looking(from, {0.329775, -0.16677, 0.929213}, UP);
    return {aside(camera, {0, (above - below) / 2}, fieldOfView, view.screen), fieldOfView};
  }
  const Vector3 middle = {place.x, height / 2, place.z}, from = {9.0038, height / 2, 0.2};
  return {looking(from, middle - from, UP), 50};
}

}  // namespace

Framing framingOf(const Shot& shot, const Object& figure, const StageView& view) {
  const RigType rig = engine::rigOf(figure);
  const double height = engine::extents(figure).size.y, fieldOfView = shot.scenery == Scenery::Room ? 70 : 50;
  const Object* const root = engine::primaryOf(figure);
  const Vector3 place = root ? root->get(Pose).position : Vector3();
  if (shot.isFullView) return fullView(shot.scenery, place, height, view);

  const Lens lens = lensOf(shot.scenery, view);
  Vector3 middle = {place.x, height * lens.share, place.z};
  if (const std::vector<const char*> names = partsOf(shot.focus, rig); !names.empty()) {
    Vector3 sum;
    for (const char* const name : names) {
      const Object* const part = figure.find(name);
      sum = sum + (part ? part->get(Pose).position + (rig == RigType::R15 ? shot.shift : Vector3()) : place);
    }
    middle = sum * (1.0 / static_cast<double>(names.size()));
  }
  const Gap gap = gapOf(shot.scenery, view);
  const double radius =
      (shot.radius ? std::min(*shot.radius, lens.mostRadius) : lens.room * middle.y / lens.unit) + shot.extraRadius;
  Vector3 from = middle + unit(Vector3{lens.from.x - middle.x, 0, lens.from.z - middle.z}) * (radius / gap.share);
  if (shot.scenery == Scenery::Room) {  // whose floor and ceiling are near
    middle.y = std::clamp(middle.y, 0.9, 9.0);
    from.y = std::clamp(from.y, 0.7, 8.5);
  }
  Length2 onScreen = lens.place;
  onScreen.y.offset += gap.lower;
  return {aside(looking(from, middle - from, UP), onScreen, fieldOfView, view.screen), fieldOfView};
}

}  // namespace avatar
