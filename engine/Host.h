#pragma once

#include <any>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "base/Signal.h"
#include "engine/Live.h"
#include "engine/Values.h"

class Engine;

// The device, the native host and the platform around a program. Whatever may fail throws; a test refuses it by name.
namespace engine {

struct Insets {
  double left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Insets&) const = default;
};

class Refusals {  // calls that fail, by name: "screen.statusBar", "device.platform"
 public:
  void refuse(std::string name, bool refused = true);
  void check(std::string_view name) const;  // throws Error("... is refused")

 private:
  std::set<std::string, std::less<>> _names;
};

class NativeHost {
 public:
  explicit NativeHost(Engine& engine) : _engine(engine) {}

  struct Broadcast {
    std::string payload;
    int type = 0;
  };
  void broadcast(std::string payload, int type);  // synchronous
  std::map<std::string, int> notificationTypes() const;  // by name; may lack one, may fail
  void setNotificationTypes(std::map<std::string, int> types) { _types = std::move(types); }
  void actionTaken(std::string kind);
  void actionEnabled(std::string kind);

  Live<std::string> theme{{}};  // any text, any case
  Signal<const std::string&, const std::string&, const std::string&> event;       // namespace, type, detail: outside text
  Signal<const std::string&, const std::string&, const std::string&, const std::string&> connection;  // hub, state, number, numbers
  Signal<const Broadcast&> broadcasted;
  Signal<const std::string&, const std::string&> action;  // "taken" or "enabled", kind

 private:
  Engine& _engine;
  std::map<std::string, int> _types;
};

class Browser {
 public:
  void send(const std::string& command);
  void close();
  void copyCookie();
  Signal<const std::string&, const std::string&> message;  // text, origin
  Signal<> closed, cookieCopied;
  Signal<const std::string&> sent;  // what the program did: a command, "close", "copyCookie"
};

class Screen {
 public:
  explicit Screen(Engine& engine);
  Live<Vector2> viewport{Vector2{1, 1}};  // at most 1 x 1 until real
  Live<Vector2> statusBar{{}}, bottomBar{{}}, rightBar{{}}, navigationBar{{}};
  Live<Insets> safeZone{{}}, inset{{}};
  Live<double> scale{1};  // 1 to 3
  Live<bool> blur{false};
  void setBlur(bool on) { blur.set(on); }

 private:
  std::vector<Connection> _connections;
};

class Keyboard {  // on screen
 public:
  Live<bool> visible{false};
  Live<double> top{0}, height{0}, duration{0};
};

class Storage {  // text by key; survives a restart
 public:
  explicit Storage(std::string file = {});  // without a file: for this run
  std::string get(const std::string& key) const;  // "" for none
  void set(const std::string& key, std::string value);
  void flush();
  Signal<const std::string&, const std::string&> changed;

 private:
  std::string _file;
  std::map<std::string, std::string> _values;
  bool _dirty = false;
};

class Memory {  // shared with the host, never written to disk
 public:
  std::optional<std::string> get(const std::string& key) const;
  void set(const std::string& key, std::string value);
  void remove(const std::string& key);  // calls nobody
  [[nodiscard]] Connection bind(const std::string& key, std::function<void(const std::string&)> call, bool now = false);
  void fire(const std::string& key);

 private:
  std::map<std::string, std::string> _values;
  std::map<std::string, std::shared_ptr<Signal<const std::string&>>> _bound;
};

class Settings {  // an undefined one reads false, 0, ""
 public:
  bool flag(std::string_view name) const;
  double number(std::string_view name) const;
  std::string text(std::string_view name) const;
  void define(const std::string& name, std::string value);  // keeps a value already set
  void set(const std::string& name, std::string value);     // from the host, or before the program starts
  std::optional<std::string> variation(std::string_view test) const;  // the user's in an A/B test
  void setVariation(const std::string& test, std::string variation);

 private:
  std::map<std::string, std::string, std::less<>> _values, _variations;
};

enum class Platform { Windows, Mac, Linux, IOS, Android, XboxOne, UWP, None };
std::string_view toText(Platform platform);
std::optional<Platform> platformFromText(std::string_view name);  // any case

class Device {
 public:
  explicit Device(const Refusals& refusals) : _refusals(refusals) {}
  Platform platform() const;  // may fail
  bool isPhone() const;
  bool isTenFoot() const { return tenFoot; }
  bool inTool() const { return tool; }
  const std::string& version() const { return clientVersion; }
  const std::string& userAgent() const { return agent; }

  // What the device is; set before the program starts.
  Platform kind = Platform::Linux;
  bool phone = false, tenFoot = false, tool = false;
  std::string clientVersion = "1.0.0", agent = "Kivora/1.0";

 private:
  const Refusals& _refusals;
};

struct LocalPlayer {
  std::string id = "0";  // "0": signed out
  std::string name;
  int membership = 0;
  bool under13 = false;
  bool operator==(const LocalPlayer&) const = default;
};

class Players {
 public:
  explicit Players(Engine& engine) : _engine(engine) {}
  Live<std::optional<LocalPlayer>> local{{}};
  Signal<const LocalPlayer&> added, removing;
  Signal<> membershipChanged;
  void arrive(LocalPlayer player);  // `added`, a full frame, then `local.changed`
  void leave();

 private:
  Engine& _engine;
};

class Locale {
 public:
  Live<std::string> current{"en-us"};
  Live<std::string> forced{{}};  // in play mode
  std::string system = "en-us";
};

class AnalyticsService {
 public:
  using Fields = std::map<std::string, std::string>;
  struct Entry {  // everything sent, in order
    std::string call;  // "counter", "event", "eventNow", ...
    std::string target, context, name;
    Fields fields;
    double value = 0;
  };
  void counter(const std::string& name, double amount);
  void statistic(const std::string& name, double value);
  void event(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void eventNow(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void eventLater(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void eventBatched(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void release(const std::string& target);  // sends the batch, which never goes by itself
  void heartbeatFields(Fields fields);
  void webEvent(const std::string& category, const std::string& action, const std::string& label, double value);
  void series(const std::string& name, Fields fields, double throttle);
  void measure(const std::string& feature, const std::string& name, double value);

  Signal<const Entry&> sent;

 private:
  std::map<std::string, std::vector<Entry>> _batches;
};

struct ProductInfo {
  std::string name, description, creator, productId;
};

class Content {
 public:
  explicit Content(Engine& engine);
  ~Content();
  struct Thumbnail {
    std::string address;
    bool isFinal = true;
  };
  Promise<Thumbnail> userThumbnail(std::string userId, std::string type, std::string size);  // may fail
  Promise<ProductInfo> productInfo(std::string placeId);                                     // may fail
  Promise<Done> preload(std::vector<std::string> addresses);  // ends after the attempt, whatever came of it
  int queuedLoads() const;

 private:
  Engine& _engine;
  int _loads = 0;
};

class Game {  // the one that is being loaded or played
 public:
  Live<std::string> placeId{"0"};  // "0" until known
  Live<std::string> universeId{"0"};
  Live<double> instances{0}, voxels{0}, bricks{0}, connectors{0};
  Live<std::string> error{{}};
  Live<bool> loaded{false};
  Live<bool> loadingScreenRemoved{false};
  Signal<> removeLoadingScreen;  // the game asks for it
};

class App {
 public:
  Signal<> focused, suspended, resumed;
  int qualityLevel = 1;
  bool throttled = false, olderInput = false;
};

// The device's time zone: "Europe/Berlin".
class Zone {
 public:
  Live<std::string> name{"UTC"};
  double offsetAt(double utc) const;        // seconds to add to get local time
  double offsetOfLocal(double local) const;  // the same, from a local reading
};

struct Host {
  explicit Host(Engine& engine);
  Refusals refusals;
  NativeHost native;
  Browser browser;
  Screen screen;
  Keyboard keyboard;
  Storage storage;
  Memory memory;
  Settings settings;
  Device device;
  Players players;
  Locale locale;
  AnalyticsService analytics;
  Content content;
  Game game;
  App app;
  Zone zone;
};

}  // namespace engine
