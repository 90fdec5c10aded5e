#include "avatar/stage/AvatarStage.h"

#include <algorithm>
#include <array>

#include "base/Text.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/configuration/Features.h"
#include "common/screen/slices.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr int BELOW_ALL = -1000;
constexpr Vector2 TELEVISION{1920, 1080};

Movement worn(const Look& look, AssetType kind) { return {.asset = AssetId(look.worn(kind)), .kind = kind}; }

void reportLoadTime(double begun) {
  if (!flags::GetFFlagAvatarExperienceEnableAvatarModelLoadTime()) return;
  const engine::Platform platform = engine::current().host().device.kind;
  const char* const device = platform == engine::Platform::Android ? "Android"
                             : platform == engine::Platform::IOS   ? "iOS"
                                                                   : "Other";
  Analytics().Diag.reportStats(flags::UniAppsDiagLoadTimeAvatarModel() + "_" + device, (engine::now() - begun) * 1000);
}

// What is tried on comes before what the page is about.
Movement movementOf(const kelta::State& state, const Shot& shot, const Look& look) {
  const avatar::TryOn& tryOn = state[slices::TryOn];
  const std::optional<ItemId> shown = tryOn.animation.empty() ? tryOn.item : ItemId(tryOn.animation);
  if (shot.showsTryOn && shown) {
    const Shared<CatalogItem> item = state[slices::CatalogItems].get(*shown);
    const bool isMoving =
        item && item->assetType && (isAnimation(*item->assetType) || item->assetType == AssetType::Emote);
    if (isMoving) return {.asset = AssetId(shown->id), .kind = *item->assetType};
  }
  if (const auto* const kind = std::get_if<AssetType>(&shot.activity)) return worn(look, *kind);
  if (const auto* const slot = std::get_if<EmoteSlot>(&shot.activity)) {
    const Shared<avatar::Avatar> avatar = state[slices::Avatar];
    const auto emote = avatar ? avatar->emotes->find(slot->number) : Emotes::const_iterator();
    if (avatar && emote != avatar->emotes->end()) return {.asset = emote->second, .kind = AssetType::Emote};
  }
  return worn(look, AssetType::IdleAnim);
}

// Sliders only reshape a figure, step by step.
bool isOnlyReshaped(const Look& before, Look now) {
  const AvatarDescription& old = before.description;
  AvatarDescription& shape = now.description;
  shape.height = old.height;
  shape.width = old.width;
  shape.depth = old.depth;
  shape.head = old.head;
  shape.bodyType = old.bodyType;
  shape.proportion = old.proportion;
  return now == before;
}

constexpr std::array MOVEMENTS = {AssetType::ClimbAnim, AssetType::FallAnim, AssetType::IdleAnim, AssetType::JumpAnim,
                                  AssetType::RunAnim,   AssetType::SwimAnim, AssetType::WalkAnim};

bool putsOnThing(const Worn& before, const Worn& now) {
  for (const auto& [type, ids] : now) {
    if (isAnimation(type)) continue;
    for (const AssetId& id : ids) {
      if (!isWorn(before, type, id)) return true;
    }
  }
  return false;
}

// A movement or an emote that has just been put on. One without an asset: it came off.
std::optional<Movement> changedMovement(const AvatarStageProps& before, const AvatarStageProps& now) {
  std::optional<Movement> changed;
  for (const AssetType kind : MOVEMENTS) {
    const Movement movement = worn(*now.look, kind);
    if (movement != worn(*before.look, kind) && (!changed || !movement.asset.empty())) changed = movement;
  }
  if (!before.emotes || !now.emotes || now.look->rig != RigType::R15) return changed;
  for (const auto& [slot, emote] : *now.emotes) {
    const auto old = before.emotes->find(slot);
    if (old == before.emotes->end() || old->second != emote) changed = {.asset = emote, .kind = AssetType::Emote};
  }
  return changed;
}

}  // namespace

void AvatarStage::mapState(const kelta::State& store, Props& props) {
  if (!props.shot) return;
  props.look = lookOf(store, props.shot->showsTryOn);
  if (props.look) {
    props.movement = movementOf(store, *props.shot, *props.look);
    props.worn = store[slices::Avatar]->worn;
    props.emotes = store[slices::Avatar]->emotes;
  }
  const Vector2 screen = props.isTenFoot ? TELEVISION : store[slices::ScreenSize];
  props.view = {screen, store[slices::TopBar].topBarHeight, props.isTenFoot};
}

void AvatarStage::init() {
  listen(_figure.built, [this] {
    if (!_hasBeenBuilt) reportLoadTime(_begunAt);
    turn();
    _player.enter(_figure.humanoid());
    _player.holdTool(props.look && props.look->hasTool());
    std::exchange(_hasBeenBuilt, true) ? lookAround() : _player.play(props.movement);
    if (!_isOn || !props.look) return;
    _room.shade(true);
    frame(true);
    announce();
  });
  listen(_figure.dressed, [this] {
    if (props.shot && props.shot->focus == Focus::Body && !props.shot->leavesCamera) frame(false);
  });
  listen(_player.swims, [this](bool isSwimming) { _turning.swim(isSwimming); });
  listen(_turning.turned, [this] { turn(); });
  listen(_turning.doubleTapped, [this] { props.onDoubleTap(); });
}

void AvatarStage::turn() {
  if (!props.shot) return;
  _figure.turn(Room::headingOf(props.shot->scenery) + _turning.heading(), _turning.tilt());
}

void AvatarStage::follow(const Props& previous) {
  const bool isOn = props.shot && props.view.screen.x > 0 && props.view.screen.y > 0;
  const bool begins = isOn && !_isOn;
  if (!isOn) return end();
  const Scenery scenery = props.shot->scenery;
  _room.show(scenery, _themeName == "dark");
  if (begins) begin();
  if (begins || !previous.shot || previous.shot->scenery != scenery) {
    _figure.stand(Room::floorOf(scenery));
    turn();
  }
  _figure.show(props.look);
  _room.shade(props.look && _figure.model());
  const bool isTurned = previous.view.screen != props.view.screen;
  const bool isElsewhere = begins || !previous.shot || Room::isOther(scenery, previous.shot->scenery);
  const bool isFramed = !props.shot->leavesCamera || isElsewhere || props.shot->isFullView != previous.shot->isFullView;
  if ((isFramed && props.shot != previous.shot) || props.view != previous.view) frame(isElsewhere || isTurned);
  if (!props.look || !_figure.model()) return;  // it begins with all of it once it is built

  const bool comes = begins || !previous.look;
  _player.holdTool(props.look->hasTool());
  if (comes) {
    _player.play(props.movement);
  } else {
    move(previous);
    if (props.look != previous.look && !isOnlyReshaped(*previous.look, *props.look)) _room.burst();
  }
  if (comes) announce();
}

void AvatarStage::begin() {
  _isOn = true;
  _begunAt = engine::now();
  _wasThrottled = std::exchange(engine::current().host().app.throttled, false);
  _turning.begin();
}

void AvatarStage::end() {
  if (!std::exchange(_isOn, false)) return;
  _isAnnounced = false;
  engine::current().host().app.throttled = _wasThrottled;
  _turning.end();
  _room.leave();
  _figure.show(nullptr);
}

void AvatarStage::announce() {
  if (!std::exchange(_isAnnounced, true)) props.onShown();
}

void AvatarStage::move(const Props& previous) {
  const std::optional<Movement> changed = changedMovement(previous, props);
  const bool isPlayed = changed && !changed->asset.empty() && props.shot->playsNewAnimations;
  if (!isPlayed && putsOnThing(*previous.worn, *props.worn)) return lookAround();
  if (props.movement != previous.movement) return _player.play(props.movement);
  if (isPlayed) return _player.play(*changed);
  const bool isOtherPage = props.shot != previous.shot;
  if ((changed || isOtherPage) && _player.movement() != props.movement) _player.play(props.movement);
}

void AvatarStage::lookAround() {
  const bool isAboutMovement = !props.look || !props.shot || std::holds_alternative<AssetType>(props.shot->activity);
  if (isAboutMovement) return _player.play(props.movement);
  _player.lookAround(worn(*props.look, AssetType::IdleAnim), props.movement);
}

void AvatarStage::frame(bool isAtOnce) {
  if (!_isOn) return;
  constexpr double SECONDS = 0.5;
  Object& camera = engine::current().scene().camera();
  const Framing framing = _figure.framing(*props.shot, props.view);
  const Attributes goal = {Pose = framing.pose, FieldOfView = framing.fieldOfView};
  tween(camera.ref(), goal, isAtOnce ? 0 : SECONDS, Easing::InOutQuad);
}

Element AvatarStage::render() {
  _themeName = appTheme().Name;
  if (!props.shot) return nothing;
  return ScreenLayer({DisplayOrder = BELOW_ALL}, {{"Touch", Frame({Size = WHOLE, Active = true, _turning.follow()})}});
}

}  // namespace avatar
