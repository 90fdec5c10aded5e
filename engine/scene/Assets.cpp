#include "engine/scene/Assets.h"

#include <algorithm>
#include <functional>

#include "base/Json.h"
#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "engine/web/Address.h"
#include "engine/web/Web.h"

namespace engine {

namespace {

Vector3 vectorOf(const Json& value, Vector3 otherwise = {}) {
  const Json::List& items = value.items();
  if (items.size() != 3) return otherwise;
  const auto number = [&](std::size_t i) { return items[i].number().value_or(0); };
  return {number(0), number(1), number(2)};
}

Kind kindOf(const Json& asset) {
  const std::string name = asset["kind"].text().value_or("");
  for (auto kind = static_cast<std::size_t>(Kind::Folder); kind < static_cast<std::size_t>(Kind::Count); ++kind) {
    if (toText(static_cast<Kind>(kind)) == name) return static_cast<Kind>(kind);
  }
  return Kind::Folder;
}

ObjectRef objectOf(const Json& asset) {
  const Kind kind = kindOf(asset);
  Transform pose = turned(vectorOf(asset["turn"]));
  pose.position = vectorOf(asset["position"]);
  Attributes attributes = {Pose = pose, Name = asset["name"].text().value_or(std::string(toText(kind)))};
  if (const Json& extent = asset["extent"]; extent.isList()) attributes.set(Extent = vectorOf(extent));
  if (const Json& tint = asset["tint"]; tint.isList()) {
    const Vector3 color = vectorOf(tint);
    attributes.set(Tint = rgb(color.x, color.y, color.z));
  }
  if (const auto transparency = asset["transparency"].number()) attributes.set(Transparency = *transparency);
  if (const auto source = asset["source"].text()) attributes.set(Source = *source);
  std::vector<ObjectRef> children;
  for (const Json& child : asset["children"].items()) children.push_back(objectOf(child));
  return create(kind, attributes, children);
}

constexpr std::string_view OWN_MOVEMENTS = "kvrmovement://";

// Behind a "#" an address may name another movement of the same thing: that of who looks around while standing.
Movement movementOf(const Json& asset, std::string_view other) {
  if (!asset["turns"].isRecord()) {
    const Thing thing = Thing::fromAsset("", asset);
    return engine::movementOf(other.empty() ? std::string_view(thing.kind) : other, thing.shape);
  }
  Movement movement;
  if (const auto duration = asset["duration"].number(); duration && *duration > 0) movement.duration = *duration;
  for (const auto& [solid, keys] : asset["turns"].members()) {
    std::vector<Movement::Key>& list = movement.keys[solid];
    for (const Json& key : keys.items()) list.push_back({key["time"].number().value_or(0), vectorOf(key["turn"]), {}});
    std::stable_sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
  }
  return movement;
}

constexpr std::string_view BY_ID = "kvrassetid://";

std::string addressOf(Engine& engine, std::string_view source) {
  if (!source.starts_with(BY_ID)) return std::string(source);
  return engine.web().siteAddress() + "asset/?id=" + encodeUri(source.substr(BY_ID.size()));
}

ObjectRef animation(std::string name, std::string source, double weight = 1) {
  const ObjectRef made = create(Kind::Animation, {Name = std::move(name), Source = std::move(source)});
  if (weight != 1) create(Kind::Value, {Name = "Weight", Number = weight})->setParent(made.get());
  return made;
}

ObjectRef folder(std::string name, const std::vector<ObjectRef>& children) {
  return create(Kind::Folder, {Name = std::move(name)}, children);
}

// The sets of one kind of movement; `source` gives the address of each of its variants.
std::vector<ObjectRef> setsOf(std::string_view kind, const std::function<std::string(std::string_view)>& source) {
  constexpr double USUAL = 9;
  const std::string name = lowered(kind.substr(0, kind.size() - std::string_view("Anim").size()));
  if (kind == "IdleAnim")
    return {folder(name,
                   {animation("Animation1", source(kind), USUAL), animation("Animation2", source("LookAroundAnim"))})};
  std::vector<ObjectRef> sets = {folder(name, {animation(std::string(kind), source(kind))})};
  if (kind == "SwimAnim") sets.push_back(folder("swimidle", {animation("SwimIdleAnim", source("SwimIdleAnim"))}));
  return sets;
}

ObjectRef modelOf(const Thing& thing) {
  const std::string address = std::string(BY_ID) + thing.id;
  const ObjectRef model = create(Kind::Model);
  if (thing.kind == "Emote") animation("EmoteAnim", address)->setParent(model.get());
  if (thing.kind.ends_with("Anim"))
    folder("R15Anim", setsOf(thing.kind,
                             [&](std::string_view kind) {
                               return kind == thing.kind ? address : address + "#" + std::string(kind);
                             }))
        ->setParent(model.get());
  return model;
}

void collect(const Object& object, std::vector<std::string>& pictures, std::vector<std::string>& movements) {
  if (isImage(object.kind())) pictures.push_back(object.get(Image));
  if (object.kind() == Kind::Animation || object.kind() == Kind::Track) movements.push_back(object.get(Source));
  for (const Object* const child : object.children()) collect(*child, pictures, movements);
}

}  // namespace

Promise<ObjectRef> Assets::load(std::string assetId) {
  const Content::Loading loading(_engine.host().content);
  const std::string text = co_await _engine.web().getSite(addressOf(_engine, "kvrassetid://" + assetId));
  const Json asset = Json::parse(text);
  if (!asset.isRecord()) throw Failure("The asset is no object of the scene");
  const ObjectRef model = asset["shape"].text() ? modelOf(Thing::fromAsset(assetId, asset)) : objectOf(asset);
  destroyUnlessTaken(model);
  co_return model;
}

Promise<Shared<Thing>> Assets::loadThing(std::string assetId) {
  if (const Shared<Thing> known = thing(assetId)) return Promise<Shared<Thing>>::resolve(known);
  const auto running = _fetching.find(assetId);
  if (running != _fetching.end() && !running->second.isSettled()) return running->second;
  const Promise<Shared<Thing>> load = fetchThing(assetId);
  _fetching.insert_or_assign(std::move(assetId), load);
  return load;
}

Promise<Shared<Thing>> Assets::fetchThing(std::string assetId) {
  const Content::Loading loading(_engine.host().content);
  const std::string text = co_await _engine.web().getSite(addressOf(_engine, std::string(BY_ID) + assetId));
  const Json asset = Json::parse(text);
  if (!asset["kind"].text()) throw Failure("The asset is nothing to wear");
  const Shared<Thing> thing = share(Thing::fromAsset(assetId, asset));
  _things[assetId] = thing;
  co_return thing;
}

Shared<Thing> Assets::thing(const std::string& assetId) const {
  const auto found = _things.find(assetId);
  return found == _things.end() ? nullptr : found->second;
}

Promise<Done> Assets::preload(std::vector<ObjectRef> objects) {
  std::vector<std::string> pictures;
  std::vector<std::string> movements;
  for (const ObjectRef& object : objects) {
    if (object) collect(*object, pictures, movements);
  }
  std::vector<Promise<Done>> loads = {_engine.host().content.preload(std::move(pictures))};
  for (std::string& source : movements) loads.push_back(preloadMovement(std::move(source)));
  for (const Promise<Done>& load : loads) co_await load;
  co_return Done{};
}

Promise<Done> Assets::preloadMovement(std::string source) {
  if (source.starts_with(OWN_MOVEMENTS) && !_movements.contains(source))
    _movements[source] = share(engine::movementOf(source.substr(OWN_MOVEMENTS.size()), ""));
  if (source.empty() || _movements.contains(source)) return Promise<Done>::resolve({});
  const auto known = _loading.find(source);
  if (known != _loading.end() && !known->second.isSettled()) return known->second;
  const Promise<Done> load = loadMovement(source);
  _loading.insert_or_assign(std::move(source), load);
  return load;
}

Promise<Done> Assets::loadMovement(std::string source) {
  const Content::Loading loading(_engine.host().content);
  const std::string address = source.substr(0, source.find('#'));
  const std::string other = source.substr(std::min(source.size(), address.size() + 1));
  try {
    const std::string text = co_await _engine.web().getSite(addressOf(_engine, address));
    _movements[source] = share(movementOf(Json::parse(text), other));
  } catch (const Failure&) {  // the figure stands still; the next one asks again
  }
  co_return Done{};
}

Shared<Movement> Assets::movement(const std::string& source) const {
  const auto found = _movements.find(source);
  return found == _movements.end() ? nullptr : found->second;
}

ObjectRef defaultAnimations() {
  const auto source = [](std::string_view kind) { return std::string(OWN_MOVEMENTS) + std::string(kind); };
  const ObjectRef all = folder("Animations", {animation("Tool", source("ToolAnim"))});
  for (const char* kind : {"ClimbAnim", "FallAnim", "IdleAnim", "JumpAnim", "RunAnim", "SwimAnim", "WalkAnim"}) {
    for (const ObjectRef& set : setsOf(kind, source)) set->setParent(all.get());
  }
  return all;
}

double weightOf(const Object& animation) {
  const Object* const weight = animation.find("Weight");
  return weight ? weight->get(Number) : 1;
}

void destroyUnlessTaken(ObjectRef model) {
  engine::later([model = std::move(model)] {
    constexpr unsigned OWN = 2;  // the object's and this one
    if (model && !model->parent() && model.copies() <= OWN) model->destroy();
  });
}

}  // namespace engine
