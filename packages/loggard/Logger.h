#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "base/Enumeration.h"
#include "base/Json.h"
#include "base/Shared.h"
#include "base/Text.h"

namespace loggard {

ENUMERATION(Level, Error, Warning, Info, Debug, Trace);  // from most to least severe
std::optional<Level> fromString(std::string_view name);  // in any case

// Functions are asked at each message.
using Context = std::map<std::string, std::variant<std::string, std::function<std::string()>>>;

struct Sink {
  std::optional<Level> maxLevel = {};  // takes messages up to this level; none without one
  std::function<void(const std::string& message, const Context& context)> log = {};
};

// What "{}" stands for. Absent and false leave it standing.
class Argument {
 public:
  template <class T>
  Argument(const T& value) : text(write(value)) {}  // NOLINT
  std::optional<std::string> text;

 private:
  template <class T>
  static std::optional<std::string> write(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
      return value ? std::optional<std::string>("true") : std::nullopt;
    } else if constexpr (std::is_integral_v<T>) {
      return std::to_string(value);
    } else if constexpr (std::is_floating_point_v<T>) {
      return numberText(value);
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
      return std::string(std::string_view(value));
    } else if constexpr (std::is_same_v<T, Json>) {
      return value.dump();
    } else if constexpr (requires { value.has_value(); }) {
      return value.has_value() ? write(*value) : std::nullopt;
    } else {
      return std::string(toText(value));
    }
  }
};

// One of a tree of loggers; copies are one logger. A message reaches the sinks of its logger and of all ancestors that
// take its level, outermost first. "{}" takes the next argument, "{name}" the context's value, else the name itself.
class Logger {
 public:
  explicit Logger(std::string name = {});  // a root without sinks: every call costs one test
  Logger child(std::string name) const;
  void setParent(const Logger& parent) const;
  void addSink(Shared<Sink> sink) const;
  void setContext(Context context) const;  // own entries win; the texts of `prefix` add up, the outermost first

  template <class... Args>
  void error(std::string_view message, const Args&... args) const {
    log(Level::Error, message, args...);
  }
  template <class... Args>
  void warning(std::string_view message, const Args&... args) const {
    log(Level::Warning, message, args...);
  }
  template <class... Args>
  void info(std::string_view message, const Args&... args) const {
    log(Level::Info, message, args...);
  }
  template <class... Args>
  void debug(std::string_view message, const Args&... args) const {
    log(Level::Debug, message, args...);
  }
  template <class... Args>
  void trace(std::string_view message, const Args&... args) const {
    log(Level::Trace, message, args...);
  }

 private:
  struct Node;
  explicit Logger(std::shared_ptr<Node> node) : _node(std::move(node)) {}
  bool isTaken(Level level) const;
  void write(Level level, std::string_view message, const std::vector<Argument>& arguments) const;
  template <class... Args>
  void log(Level level, std::string_view message, const Args&... args) const {
    if (isTaken(level)) write(level, message, {Argument(args)...});
  }

  std::shared_ptr<Node> _node;
};

}  // namespace loggard
