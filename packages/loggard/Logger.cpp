/*
 * Passes messages through a tree of loggers to sinks. `refresh()` merges a node's sinks and
 * context with those of its parent and then does the same for its children, so a log call needs no
 * climb. `isTaken()` tests one cached level, and `write()` fixes the context's texts, fills in the
 * braces and serves the sinks. A change to a node's parent, sinks or context must end in
 * `refresh()`, or its subtree keeps the old merge.
 */
#include "packages/loggard/Logger.h"

#include <algorithm>

#include "base/Error.h"

namespace loggard {

namespace {

constexpr std::string_view TROUBLE = "\nLOGGARD INTERNAL: ";

std::string textOf(const Context::mapped_type& value) {
  const auto* const ask = std::get_if<std::function<std::string()>>(&value);
  return ask ? (*ask)() : std::get<std::string>(value);
}

// Values go straight to the output and are not searched for braces again. With the argument 3 and
// `host` set to "db", "{} from {host}" gives "3 from db". A brace that is not closed ends the
// search and stays as written. `context` must hold plain strings, as `std::get` throws on a
// function.
std::string interpolate(std::string_view message, const std::vector<Argument>& arguments, const Context& context) {
  std::string out;
  std::size_t groups = 0;
  while (true) {
    const std::size_t open = message.find('{');
    const std::size_t close = open == std::string_view::npos ? open : message.find('}', open);
    if (close == std::string_view::npos) break;
    out += message.substr(0, open);
    const std::string name(message.substr(open + 1, close - open - 1));
    message.remove_prefix(close + 1);
    if (name.empty()) {
      // An absent argument still uses up its place: false and 5 turn "{} {}" into "{} 5".
      const std::size_t next = groups++;
      out += next < arguments.size() && arguments[next].text ? *arguments[next].text : "{}";
    } else {
      const auto found = context.find(name);
      out += found == context.end() ? name : std::get<std::string>(found->second);
    }
  }
  out += message;
  if (groups != arguments.size()) {
    out += TROUBLE;
    out += groups < arguments.size() ? "Too many arguments given for format string"
                                     : "Too few arguments given for format string";
  }
  return out;
}

}  // namespace

std::optional<Level> fromString(std::string_view name) {
  for (const std::string_view level : NAMES<Level>) {
    if (lowered(name) == lowered(level)) return fromText<Level>(level);
  }
  return std::nullopt;
}

struct Logger::Node {
  std::string name;
  // Strong upward and weak downward: a child keeps its ancestors alive, and no cycle forms.
  std::shared_ptr<Node> parent;
  std::vector<std::weak_ptr<Node>> children;
  std::vector<Shared<Sink>> sinks;  // its own
  Context context;

  // With those of the ancestors.
  std::vector<Shared<Sink>> allSinks;
  Context fullContext;
  std::optional<Level> highest;  // that any sink takes

  void refresh() {
    allSinks = parent ? parent->allSinks : std::vector<Shared<Sink>>();
    allSinks.insert(allSinks.end(), sinks.begin(), sinks.end());
    highest.reset();
    // An empty optional is below any level, so a sink without one does not raise this.
    for (const Shared<Sink>& sink : allSinks) highest = std::max(highest, sink->maxLevel);

    fullContext = context;
    if (parent) {
      const auto own = context.find("prefix");
      const auto outer = parent->fullContext.find("prefix");
      if (own != context.end() && outer != parent->fullContext.end()) {
        // Joined at each message, as either part may be a function. A parent's "app: " and an own
        // "net: " give "app: net: ".
        fullContext["prefix"] = [before = outer->second, after = own->second] {
          return textOf(before) + textOf(after);
        };
      }
      // `insert` skips keys that are present, which lets own entries and the joined prefix stand.
      fullContext.insert(parent->fullContext.begin(), parent->fullContext.end());
    }
    // Expired children go first, since `lock()` on one would give null.
    std::erase_if(children, [](const auto& child) { return child.expired(); });
    for (const auto& child : children) child.lock()->refresh();
  }
};

Logger::Logger(std::string name) : _node(std::make_shared<Node>()) { _node->name = std::move(name); }

Logger Logger::child(std::string name) const {
  Logger child(std::move(name));
  child.setParent(*this);
  return child;
}

void Logger::setParent(const Logger& parent) const {
  // Starts at the new parent itself, and throws before any link is changed.
  for (const Node* above = parent._node.get(); above; above = above->parent.get()) {
    if (above == _node.get()) throw Error("A logger cannot stand below itself");
  }
  if (_node->parent) {
    std::erase_if(_node->parent->children, [this](const auto& child) { return child.lock() == _node; });
  }
  _node->parent = parent._node;
  parent._node->children.push_back(_node);
  _node->refresh();
}

void Logger::addSink(Shared<Sink> sink) const {
  _node->sinks.push_back(std::move(sink));
  _node->refresh();
}

void Logger::setContext(Context context) const {
  _node->context = std::move(context);
  _node->refresh();
}

// With Info as the highest, Warning passes and Debug does not; with no highest the comparison is
// false.
bool Logger::isTaken(Level level) const { return _node->highest >= level; }

void Logger::write(Level level, std::string_view message, const std::vector<Argument>& arguments) const {
  Context context;
  // `emplace` does not overwrite, so a context entry called `level` or `rawMessage` wins over the
  // one set below.
  for (const auto& [key, value] : _node->fullContext) context.emplace(key, textOf(value));
  context.emplace("level", std::string(toText(level)));
  context.emplace("rawMessage", std::string(message));
  if (!_node->name.empty()) context.emplace("loggerName", _node->name);

  const auto prefix = context.find("prefix");
  // The prefix is joined before interpolation, so a "{}" in it takes the first argument.
  const std::string whole =
      (prefix == context.end() ? "" : std::get<std::string>(prefix->second)) + std::string(message);
  const std::string text = interpolate(whole, arguments, context);
  const auto sinks = _node->allSinks;  // a sink may add others
  for (const Shared<Sink>& sink : sinks) {
    if (sink->maxLevel >= level && sink->log) sink->log(text, context);
  }
}

}  // namespace loggard
