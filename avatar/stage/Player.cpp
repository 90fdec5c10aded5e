#include "avatar/stage/Player.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Scene.h"
#include "packages/loggard/Logging.h"

namespace avatar {

namespace {

constexpr double FADE = 0.1;
constexpr int RUNS_OF_ONE_KIND = 4;

std::vector<const char*> namesOf(AssetType kind, RigType rig) {
  switch (kind) {
    case AssetType::ClimbAnim: return {"climb"};
    case AssetType::FallAnim: return {"fall"};
    case AssetType::JumpAnim: return {"jump"};
    case AssetType::RunAnim: return {"run"};
    case AssetType::SwimAnim: return rig == RigType::R6 ? std::vector{"run"} : std::vector{"swim", "swimidle"};
    case AssetType::WalkAnim: return {"walk"};
    default: return {"idle"};
  }
}

// Those that can be played: one without weight is a pose for a picture.
std::vector<Object*> variantsOf(const ObjectRef& set) {
  std::vector<Object*> variants;
  for (Object* const child : set->children()) {
    if (child->kind() == Kind::Animation && engine::weightOf(*child) > 0) variants.push_back(child);
  }
  return variants;
}

ObjectRef pick(const ObjectRef& set, bool isHeaviest) {
  const std::vector<Object*> variants = variantsOf(set);
  if (variants.empty()) return {};
  const auto by = [](const Object* variant) { return engine::weightOf(*variant); };
  return (isHeaviest ? *std::ranges::max_element(variants, {}, by) : *std::ranges::min_element(variants, {}, by))
      ->ref();
}

ObjectRef draw(const ObjectRef& set) {
  const std::vector<Object*> variants = variantsOf(set);
  double all = 0;
  for (const Object* const variant : variants) all += engine::weightOf(*variant);
  double left = engine::random() * all;
  for (Object* const variant : variants) {
    left -= engine::weightOf(*variant);
    if (left <= 0) return variant->ref();
  }
  return variants.empty() ? ObjectRef() : variants.back()->ref();
}

}  // namespace

void Player::enter(Object* humanoid) {
  if (!_own) _own = engine::defaultAnimations();
  const bool hadTool = static_cast<bool>(_tool);
  _plays.drop();
  _playing = _track = _tool = {};
  _humanoid = humanoid ? humanoid->ref() : ObjectRef();
  holdTool(hadTool);
}

Promise<ObjectRef> Player::fetch(AssetId asset) {
  if (const auto known = _fetched.find(asset); known != _fetched.end()) co_return known->second;
  const ObjectRef fetched = co_await engine::current().scene().assets.load(asset);
  const auto [place, isFirst] = _fetched.emplace(asset, fetched);
  if (isFirst) fetched->setParent(_own.get());  // it goes with the player
  co_return place->second;
}

Promise<Player::Sets> Player::load(Movement movement) {
  Sets sets;
  if (!movement.asset.empty()) {
    try {
      const ObjectRef asset = co_await fetch(movement.asset);
      const Object* const package = asset->find("R15Anim");
      if (package) {
        for (Object* const set : package->children()) sets.push_back(set->ref());
      } else {
        sets.push_back(asset);  // an emote
      }
    } catch (const Failure& failure) {
      Logging::warn(std::string("A movement could not be loaded: ") + failure.what());
    }
    co_return sets;
  }
  const RigType rig = _humanoid && _humanoid->parent() ? engine::rigOf(*_humanoid->parent()) : RigType::R15;
  for (const char* const name : namesOf(movement.kind, rig)) {
    if (Object* const set = _own->find(name)) sets.push_back(set->ref());
  }
  co_return sets;
}

void Player::play(const Movement& movement) {
  _movement = movement;
  if (_humanoid) run(begin(movement));
}

void Player::lookAround(const Movement& idle, const Movement& then) {
  _movement = then;
  if (_humanoid) run(begin(then, idle));
}

Promise<Done> Player::begin(Movement movement, std::optional<Movement> idle) {
  const auto turn = _plays.begin();
  const Sets sets = co_await load(movement);
  Sets before;
  if (idle) before = co_await load(*idle);
  if (!turn.isCurrent() || sets.empty()) co_return Done{};
  _sets = sets;
  _set = 0;
  _isLookingAround = !before.empty();
  start(_isLookingAround ? pick(before.front(), false) : pick(sets.front(), true), FADE);
  co_return Done{};
}

void Player::start(const ObjectRef& animation, double fade) {
  if (!animation || !_humanoid) return;
  engine::Tracks& tracks = engine::current().scene().tracks;
  if (_track) _track->destroy();
  _playing = animation;
  _track = tracks.load(*_humanoid, *animation);
  _track->set(Looped = true);
  _run = _track->on(LoopCompleted, [this](int) { later([this] { next(); }); });
  tracks.play(*_track, fade);
  const bool isSwimming = !_isLookingAround && _movement.kind == AssetType::SwimAnim && _set == 0;
  if (std::exchange(_isSwimming, isSwimming) != isSwimming) swims.fire(isSwimming);
}

void Player::next() {
  if (_sets.empty()) return;
  if (std::exchange(_isLookingAround, false)) return start(pick(_sets[_set], true), FADE);
  const bool goesOn = ++_runs % RUNS_OF_ONE_KIND == 0 && _sets.size() > 1;
  if (goesOn) _set = (_set + 1) % _sets.size();
  const ObjectRef drawn = draw(_sets[_set]);
  if (drawn != _playing) start(drawn, FADE);
}

void Player::holdTool(bool isInHand) {
  if (isInHand == static_cast<bool>(_tool) || !_humanoid) return;
  if (!isInHand) {
    _tool->destroy();
    _tool = {};
    return;
  }
  engine::Tracks& tracks = engine::current().scene().tracks;
  _tool = tracks.load(*_humanoid, *_own->find("Tool"));
  _tool->set(Looped = true);
  tracks.play(*_tool, 0);
}

}  // namespace avatar
