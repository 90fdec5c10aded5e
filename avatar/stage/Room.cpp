#include "avatar/stage/Room.h"

#include "common/configuration/Flags.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "packages/scene/Scenery.h"

namespace avatar {

namespace {

struct Colors {
  Color ground, shapes, sky, fog;
  double spot;
  Color catalogDust, editorDust;  // what flies on the way changes from the one to the other
};
const Colors LIGHT = {rgb(213, 213, 213), rgb(222, 222, 222), rgb(140, 178, 230), rgb(213, 213, 213), 6,
                      rgb(171, 169, 161), rgb(158, 135, 120)};
const Colors DARK = {rgb(66, 63, 65), rgb(90, 91, 98), rgb(38, 40, 52), rgb(45, 46, 49), 15,
                     rgb(79, 75, 79), rgb(51, 49, 52)};

constexpr const char *TO_EDITOR = "CatalogToAvatarEditorPFX", *TO_CATALOG = "AvatarEditorToCatalogPFX";

struct Rates {  // of what flies on the way between editor and catalog, and when the figure changes
  double way, large, medium, small;
};
constexpr Rates AT_LOWEST_QUALITY = {160, 320, 600, 400}, ABOVE = {20, 10, 20, 20};

void useRates(const Object& stage) {
  const Rates& rates = engine::current().host().app.qualityLevel <= 1 ? AT_LOWEST_QUALITY : ABOVE;
  const long wanted = flags::GetFIntAvatarEditorParticleEmitterRateOverride();
  for (const char* const way : {TO_EDITOR, TO_CATALOG}) {
    for (Object* const emitter : stage.find(way)->children())
      emitter->set(Rate = wanted > 0 ? static_cast<double>(wanted) : rates.way);
  }
  stage.find("Burst/Large")->set(Rate = rates.large);
  stage.find("Burst/Medium")->set(Rate = rates.medium);
  stage.find("Burst/Small")->set(Rate = rates.small);
}

bool isRoom(Scenery scenery) { return scenery == Scenery::Room; }

}  // namespace

Room::~Room() {
  if (_model) _model->destroy();
}

bool Room::isOther(Scenery one, Scenery another) { return isRoom(one) != isRoom(another); }

Vector3 Room::floorOf(Scenery scenery) {
  return isRoom(scenery) ? Vector3{15.276, 0.71, -16.821} : Vector3{-3.2943, 0, 0.1347};
}

double Room::headingOf(Scenery scenery) { return isRoom(scenery) ? 40 : -117.72; }

void Room::show(Scenery scenery, bool isDark) {
  const bool isOther = !_scenery || Room::isOther(*_scenery, scenery);
  if (isOther) {
    if (_model) _model->destroy();
    _model = scene::makeScenery(isRoom(scenery) ? "Room" : "Stage");
    if (!isRoom(scenery)) useRates(*_model);
    _shade = _model->find("Shadow")->get(Transparency);
    _isDark.reset();
  }
  const bool isAtOnce = isOther || !_model->parent();
  _model->setParent(&engine::current().scene().world());
  if (isAtOnce || _isDark != isDark) light(isDark);
  if (!isRoom(scenery) && (isAtOnce || _scenery != scenery)) fly(scenery, isAtOnce);
  _scenery = scenery;
  _isDark = isDark;
}

void Room::leave() {
  if (_model) _model->setParent(nullptr);
}

void Room::light(bool isDark) {
  Object& lighting = engine::current().scene().lighting();
  if (const Object* const sky = _model->find("Sky")) scene::useSky(*sky);
  const bool isWarm = !_model->find("Baseplate");
  lighting.set(Brightness = isWarm ? 0.02 : 0.0, Contrast = isWarm ? -0.05 : 0.0, Saturation = isWarm ? 0.175 : 0.0,
               Blur = 0.0);
  if (isWarm) return;
  const Colors& colors = isDark ? DARK : LIGHT;
  lighting.set(SkyColor = colors.sky, FogColor = colors.fog);
  _model->find("Baseplate")->set(Tint = colors.ground);
  for (Object* const panel : _model->find("BackPanel")->children()) panel->set(Tint = colors.ground);
  for (const char* const name : {"LargerShapes", "Clouds"}) _model->find(name)->set(Tint = colors.shapes);
  _model->find("CharacterSpotLight/SpotLight")->set(Brightness = colors.spot);
  for (Object* const emitter : _model->find(TO_EDITOR)->children())
    emitter->set(Tint = colors.catalogDust, EndTint = colors.editorDust);
  for (Object* const emitter : _model->find(TO_CATALOG)->children())
    emitter->set(Tint = colors.editorDust, EndTint = colors.catalogDust);
}

// Shapes and clouds float round the editor; the catalog has a wall.
void Room::fly(Scenery scenery, bool isAtOnce) {
  const bool isEditor = scenery == Scenery::Editor;
  const auto move = [&](const char* name, Vector3 place, double delay) {
    Object& part = *_model->find(name);
    Transform pose = part.get(Pose);
    pose.position = place;
    if (isAtOnce) return part.set(Pose = pose);
    tween(part.ref(), {Pose = pose}, isEditor ? 1 : 0.7, isEditor ? Easing::OutElastic : Easing::InElastic,
          {.delay = delay});
  };
  move("LargerShapes", {-62.898, isEditor ? 6.97 : -12.3, -8.815}, isEditor ? 0.2 : 0);
  move("Clouds", {-90, isEditor ? 20.0 : 80.0, 0}, isEditor ? 0.4 : 0.2);
  for (Object* const panel : _model->find("BackPanel")->children()) {
    const double transparency = isEditor ? 1 : 0;
    if (isAtOnce) {
      panel->set(Transparency = transparency);
    } else {
      tween(panel->ref(), {Transparency = transparency}, 0.4, Easing::InQuad, {.delay = isEditor ? 0 : 0.3});
    }
  }
  if (!isAtOnce) run(flash(*_model->find(isEditor ? TO_EDITOR : TO_CATALOG), 1));
}

void Room::enable(const Object& emitters, bool isOn) {
  for (Object* const emitter : emitters.children()) emitter->set(Enabled = isOn);
}

Promise<Done> Room::flash(Object& emitters, double seconds) {
  const ObjectRef kept = emitters.ref();
  enable(*kept, true);
  (void)co_await engine::wait(seconds);
  if (kept) enable(*kept, false);
  co_return Done{};
}

void Room::shade(bool hasFigure) {
  if (_model) _model->find("Shadow")->set(Transparency = hasFigure ? _shade : 1);
}

void Room::burst() {
  constexpr double SECONDS = 0.3;
  if (!_model || !_model->parent()) return;
  enable(*_model->find("Burst"), true);
  after(SECONDS, [this, turn = _bursts.begin()] {
    if (turn.isCurrent() && _model) enable(*_model->find("Burst"), false);
  });
}

}  // namespace avatar
