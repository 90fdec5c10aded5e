#include "engine/host/LiveNames.h"

#include "base/Named.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "engine/input/Selection.h"

namespace engine {

namespace {

// Each reads a value of its kind, or says no.
bool read(const Json& json, bool& value) {
  const auto found = json.boolean();
  value = found.value_or(false);
  return found.has_value();
}

bool read(const Json& json, double& value) {
  const auto found = json.number();
  value = found.value_or(0);
  return found.has_value();
}

bool read(const Json& json, std::string& value) {  // numbers too, for ids
  const auto found = json.id();
  value = found.value_or("");
  return found.has_value();
}

bool readAll(const Json& json, std::initializer_list<double*> values) {
  if (json.items().size() != values.size()) return false;
  auto item = json.items().begin();
  return std::all_of(values.begin(), values.end(), [&](double* value) { return read(*item++, *value); });
}

bool read(const Json& json, Vector2& value) { return readAll(json, {&value.x, &value.y}); }

bool read(const Json& json, Insets& value) {
  return readAll(json, {&value.left, &value.top, &value.right, &value.bottom});
}

bool read(const Json& json, std::set<int>& value) {
  for (const Json& item : json.items()) {
    const auto number = item.integer();
    if (!number) return false;
    value.insert(static_cast<int>(*number));
  }
  return json.isList();
}

bool read(const Json& json, LocalPlayer& value) {
  value.id = json["id"].id().value_or("0");
  value.name = json["name"].text().value_or("");
  value.membership = static_cast<int>(json["membership"].integer().value_or(0));
  value.under13 = json["under13"].boolean().value_or(false);
  return json.isRecord();
}

template <class T>
bool read(const Json& json, std::optional<T>& value) {
  return json.isNull() || read(json, value.emplace());
}

template <class T>
auto setterOf(Live<T>& live, bool (*isPossible)(const T&) = nullptr) {
  return [&live, isPossible](const Json& to) -> std::function<void()> {
    T value{};
    if (!read(to, value) || (isPossible && !isPossible(value))) return {};
    return [&live, value] { live.set(value); };
  };
}

bool isScreenSize(const Vector2& size) {
  constexpr double LARGEST = 8192;  // far beyond it a picture takes all memory
  return size.x >= 0 && size.y >= 0 && size.x <= LARGEST && size.y <= LARGEST;
}

bool isScreenScale(const double& scale) { return scale >= 1 && scale <= 3; }

template <class... Args>
auto firerOf(const Signal<Args...>& signal) {
  return [&signal](const Json::List& arguments) -> std::function<void()> {
    if (arguments.size() != sizeof...(Args)) return {};
    std::tuple<std::decay_t<Args>...> values;
    const bool areRead = std::apply(
        [&](auto&... value) {
          [[maybe_unused]] auto argument = arguments.begin();
          return (read(*argument++, value) && ...);
        },
        values);
    if (!areRead) return {};
    return [&signal, values] { std::apply([&](const auto&... value) { signal.fireGuarded(value...); }, values); };
  };
}

}  // namespace

LiveNames::LiveNames(Engine& engine) : _engine(engine) {
  Host& host = engine.host();
  _values = {
      {"host.theme", setterOf(host.native.theme)},
      {"screen.viewport", setterOf(host.screen.viewport, isScreenSize)},
      {"screen.statusBar", setterOf<Vector2>(host.screen.statusBar)},
      {"screen.bottomBar", setterOf<Vector2>(host.screen.bottomBar)},
      {"screen.rightBar", setterOf<Vector2>(host.screen.rightBar)},
      {"screen.navigationBar", setterOf<Vector2>(host.screen.navigationBar)},
      {"screen.overscan", setterOf<Vector2>(host.screen.overscan)},
      {"screen.safeZone", setterOf(host.screen.safeZone)},
      {"screen.inset", setterOf(host.screen.inset)},
      {"screen.scale", setterOf(host.screen.scale, isScreenScale)},
      {"keyboard.visible", setterOf(host.keyboard.visible)},
      {"keyboard.top", setterOf(host.keyboard.top)},
      {"keyboard.height", setterOf(host.keyboard.height)},
      {"keyboard.duration", setterOf(host.keyboard.duration)},
      {"player.local", setterOf(host.players.local)},
      {"locale.current", setterOf(host.locale.current)},
      {"locale.forced", setterOf(host.locale.forced)},
      {"zone", setterOf(host.zone.name)},
      {"game.placeId", setterOf(host.game.placeId)},
      {"game.universeId", setterOf(host.game.universeId)},
      {"game.instances", setterOf(host.game.instances)},
      {"game.voxels", setterOf(host.game.voxels)},
      {"game.bricks", setterOf(host.game.bricks)},
      {"game.connectors", setterOf(host.game.connectors)},
      {"game.error", setterOf(host.game.error)},
      {"game.loaded", setterOf(host.game.loaded)},
      {"game.loadingScreenRemoved", setterOf(host.game.loadingScreenRemoved)},
      {"input.gamepads", setterOf(engine.input().gamepads)},
      {"input.pointerShown", setterOf(engine.input().pointerShown)},
  };
  _signals = {
      {"host.event", firerOf(host.native.event)},
      {"host.connection", firerOf(host.native.connection)},
      {"browser.message", firerOf(host.browser.message)},
      {"browser.closed", firerOf(host.browser.closed)},
      {"browser.cookieCopied", firerOf(host.browser.cookieCopied)},
      {"player.added", firerOf(host.players.added)},
      {"player.removing", firerOf(host.players.removing)},
      {"player.membershipChanged", firerOf(host.players.membershipChanged)},
      {"game.removeLoadingScreen", firerOf(host.game.removeLoadingScreen)},
      {"app.focused", firerOf(host.app.focused)},
      {"app.suspended", firerOf(host.app.suspended)},
      {"app.resumed", firerOf(host.app.resumed)},
      {"selection.otherChanged", firerOf(engine.selection().otherChanged)},
  };
}

void LiveNames::set(std::string_view name, const Json& to) {
  auto change = findNamed(_values, "value", name)(to);
  if (!change) throw Failure(std::string(name) + " cannot be " + to.dump());
  _engine.arrive(std::move(change));
}

void LiveNames::fire(std::string_view name, const Json::List& arguments) {
  auto change = findNamed(_signals, "signal", name)(arguments);
  if (!change) throw Failure("These are not the arguments of " + std::string(name));
  _engine.arrive(std::move(change));
}

}  // namespace engine
