#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "base/Json.h"

class Engine;

namespace engine {

// The device's live values and the host's signals by name ("screen.viewport", "host.event"), for whoever plays the
// device.
class LiveNames {
 public:
  explicit LiveNames(Engine& engine);

  // They hold from the next frame on. A Failure for an unknown name or a value of another kind. Points and sizes are
  // [x, y], insets [left, top, right, bottom].
  void set(std::string_view name, const Json& to);
  void fire(std::string_view name, const Json::List& arguments);

 private:
  // What to do, or nothing for what cannot be read.
  using Change = std::function<void()>;

  Engine& _engine;
  std::map<std::string, std::function<Change(const Json&)>, std::less<>> _values;
  std::map<std::string, std::function<Change(const Json::List&)>, std::less<>> _signals;
};

}  // namespace engine
