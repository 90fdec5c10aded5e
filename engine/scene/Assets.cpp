#include "engine/scene/Assets.h"

#include <algorithm>

#include "base/Json.h"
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

Movement movementOf(const Json& asset) {
  Movement movement;
  if (const auto duration = asset["duration"].number(); duration && *duration > 0) movement.duration = *duration;
  for (const auto& [solid, keys] : asset["turns"].members()) {
    std::vector<Movement::Key>& list = movement.keys[solid];
    for (const Json& key : keys.items()) list.push_back({key["time"].number().value_or(0), vectorOf(key["turn"])});
    std::stable_sort(list.begin(), list.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
  }
  return movement;
}

std::string addressOf(Engine& engine, const std::string& source) {
  constexpr std::string_view BY_ID = "kvrassetid://";
  if (!source.starts_with(BY_ID)) return source;
  return engine.web().siteAddress() + "asset/?id=" + encodeUri(source.substr(BY_ID.size()));
}

void collect(const Object& object, std::vector<std::string>& pictures, std::vector<std::string>& movements) {
  if (isImage(object.kind())) pictures.push_back(object.get(Image));
  if (object.kind() == Kind::Animation || object.kind() == Kind::Track) movements.push_back(object.get(Source));
  for (const Object* const child : object.children()) collect(*child, pictures, movements);
}

}  // namespace

Turns Movement::at(double time) const {
  Turns turns;
  for (const auto& [solid, list] : keys) {
    if (list.empty()) continue;
    const auto next = std::find_if(list.begin(), list.end(), [time](const Key& key) { return key.time > time; });
    if (next == list.begin() || next == list.end()) {
      turns[solid] = (next == list.end() ? list.back() : list.front()).turn;
      continue;
    }
    const Key& last = *(next - 1);
    turns[solid] = last.turn + (next->turn - last.turn) * ((time - last.time) / (next->time - last.time));
  }
  return turns;
}

Promise<ObjectRef> Assets::load(std::string assetId) {
  const Content::Loading loading(_engine.host().content);
  const std::string text = co_await _engine.web().getSite(addressOf(_engine, "kvrassetid://" + assetId));
  const Json asset = Json::parse(text);
  if (!asset.isRecord()) throw Failure("The asset is no object of the scene");
  const ObjectRef model = objectOf(asset);
  destroyUnlessTaken(model);
  co_return model;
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
  if (source.empty() || _movements.contains(source)) return Promise<Done>::resolve({});
  const auto known = _loading.find(source);
  if (known != _loading.end() && !known->second.isSettled()) return known->second;
  const Promise<Done> load = loadMovement(source);
  _loading.insert_or_assign(std::move(source), load);
  return load;
}

Promise<Done> Assets::loadMovement(std::string source) {
  const Content::Loading loading(_engine.host().content);
  try {
    const std::string text = co_await _engine.web().getSite(addressOf(_engine, source));
    _movements[source] = share(movementOf(Json::parse(text)));
  } catch (const Failure&) {  // the figure stands still; the next one asks again
  }
  co_return Done{};
}

Shared<Movement> Assets::movement(const std::string& source) const {
  const auto found = _movements.find(source);
  return found == _movements.end() ? nullptr : found->second;
}

void destroyUnlessTaken(ObjectRef model) {
  engine::later([model = std::move(model)] {
    constexpr unsigned OWN = 2;  // the object's and this one
    if (model && !model->parent() && model.copies() <= OWN) model->destroy();
  });
}

}  // namespace engine
