#include "engine/scene/Avatars.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "engine/waitAtMost.h"
#include "engine/web/isRefusal.h"

namespace engine {

namespace {

Promise<Done> laterFrame(Engine& engine, std::string name) {
  return Promise<Done>::create([&](const Resolver<Done>& resolver) {
    engine.arrive(engine.ask(), [&engine, resolver, name = std::move(name)] {
      try {
        engine.host().refusals.check(name);
        resolver.resolve({});
      } catch (...) {
        resolver.reject(std::current_exception());
      }
    });
  });
}

Object& figureOf(const Object& humanoid) {
  if (humanoid.kind() != Kind::Humanoid || !humanoid.parent()) throw Error("A Humanoid stands in no model");
  return *humanoid.parent();
}

// Nobody sees a new figure before all of this has ended: what takes longer is missing, until somebody tries again.
Promise<Shared<Thing>> soon(Promise<Shared<Thing>> thing) {
  constexpr double PATIENCE = 6;
  co_await waitAtMost(PATIENCE, thing);
  if (!thing.isSettled()) throw Failure("It takes too long");
  co_return co_await thing;
}

std::vector<Object*> toolsOf(const Object& figure) {
  std::vector<Object*> tools = figure.children();
  std::erase_if(tools, [](const Object* child) { return child->kind() != Kind::Tool; });
  return tools;
}

}  // namespace

Promise<ObjectRef> Avatars::buildAvatar(AvatarDescription description, RigType rig) {
  std::vector<Load> loads = load(description);
  for (Load& load : loads) load.thing = soon(load.thing);
  co_await laterFrame(_engine, "scene.buildAvatar");
  const ObjectRef model = create(Kind::Model);
  shapeFigure(*model, description, rig);
  co_await dress(model->find("Humanoid")->ref(), std::move(description), std::move(loads));
  destroyUnlessTaken(model);
  co_return model;
}

Promise<Done> Avatars::apply(ObjectRef humanoid, AvatarDescription description) {
  std::vector<Load> loads = load(description);
  co_await laterFrame(_engine, "scene.apply");
  if (!humanoid || !humanoid->parent()) throw Failure("The figure is gone");
  co_await dress(std::move(humanoid), std::move(description), std::move(loads));
  co_return Done{};
}

const Avatars::Dressed* Avatars::dressed(const Object& figure) const {
  return const_cast<Avatars*>(this)->find(figure.find("Humanoid"));
}

Avatars::Dressed* Avatars::find(const Object* humanoid) {
  const auto found = std::ranges::find_if(
      _dressed, [&](const Dressed& dressed) { return humanoid && dressed.humanoid.get() == humanoid; });
  return found == _dressed.end() ? nullptr : &*found;
}

std::vector<Avatars::Load> Avatars::load(const AvatarDescription& description) {
  std::vector<Load> loads;
  Assets& assets = _engine.scene().assets;
  for (const auto& [property, ids] : description.assets) {
    for (const std::string_view id : split(ids, ",")) {
      if (!assets.thing(std::string(id))) loads.push_back({std::string(id), assets.loadThing(std::string(id))});
    }
  }
  return loads;
}

Promise<Done> Avatars::dress(ObjectRef humanoid, AvatarDescription description, std::vector<Load> loads) {
  std::erase_if(_dressed, [](const Dressed& dressed) { return !dressed.humanoid; });
  Dressed* dressed = find(humanoid.get());
  if (!dressed) dressed = &_dressed.emplace_back(Dressed{humanoid, {}});
  dressed->description = std::move(description);
  dressed->missing.clear();
  dressed->isWorthAnotherTry = false;
  const unsigned turn = dressed->turn = ++_lastTurn;
  refresh(*dressed);
  std::vector<Promise<Done>> arrivals;
  for (Load& load : loads) arrivals.push_back(putOn(humanoid, std::move(load), turn));
  for (const Promise<Done>& arrival : arrivals) co_await arrival;
  if (Dressed* const now = find(humanoid.get()); now && now->isDue) refresh(*now);
  co_return Done{};
}

Promise<Done> Avatars::putOn(ObjectRef humanoid, Load load, unsigned turn) {
  bool isMissing = false, isWorthAnotherTry = false;
  try {
    co_await load.thing;
  } catch (const Failure& failure) {
    if (_warnedOf.insert(load.id).second) _engine.warn(load.id + " can't be worn: " + failure.what());
    isMissing = true;
    isWorthAnotherTry = !isRefusal(failure);
  }
  Dressed* const dressed = find(humanoid.get());
  if (!dressed || dressed->turn != turn) co_return Done{};
  if (isMissing) dressed->missing.insert(load.id);
  if (isWorthAnotherTry) dressed->isWorthAnotherTry = true;
  if (std::exchange(dressed->isDue, true)) co_return Done{};
  engine::later([this, humanoid] {  // with all that arrives in this frame
    if (Dressed* const now = find(humanoid.get()); now && now->isDue) refresh(*now);
  });
  co_return Done{};
}

void Avatars::refresh(Dressed& dressed) {
  dressed.isDue = false;
  Object* const figure = dressed.humanoid ? dressed.humanoid->parent() : nullptr;
  if (!figure) return;
  Things worn;
  for (const auto& [property, list] : dressed.description.assets) {
    const std::vector<std::string_view> ids = split(list, ",");
    std::vector<Shared<Thing>>& now = worn[property];
    std::size_t awaited = 0;
    for (const std::string_view id : ids) {
      const Shared<Thing> thing = _engine.scene().assets.thing(std::string(id));
      if (thing) now.push_back(thing);
      if (!thing && !dressed.missing.contains(std::string(id))) ++awaited;
    }
    for (const Shared<Thing>& before : dressed.worn[property]) {
      if (awaited == 0) break;
      if (std::ranges::find(ids, before->id) != ids.end()) continue;
      now.push_back(before);
      --awaited;
    }
  }
  dressed.worn = std::move(worn);
  shapeFigure(*figure, dressed.description, rigOf(*figure), dressed.worn);
  _engine.scene().tracks.rebuild(*figure);
}

void Avatars::hold(Object& humanoid, Object& tool) {
  Object& figure = figureOf(humanoid);
  for (Object* const held : toolsOf(figure)) {
    if (held != &tool) held->destroy();
  }
  constexpr std::string_view GRIP = "RightGripAttachment";
  Object* const handle = tool.find("Handle") ? tool.find("Handle") : primaryOf(tool);
  if (handle && !handle->find(GRIP)) create(Kind::Attachment, {Name = std::string(GRIP)})->setParent(handle);
  tool.setParent(&figure);
  _engine.scene().tracks.rebuild(figure);
}

void Avatars::putAwayTools(Object& humanoid) {
  for (Object* const tool : toolsOf(figureOf(humanoid))) tool->setParent(nullptr);
}

}  // namespace engine
