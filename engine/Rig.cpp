/*
 * Drives an engine by hand and records what it sends out. The constructor connects recorders to
 * the engine's signals and answers its web requests; steps then move time, and the accessors hand
 * out the lists gathered so far. To look at the screen, a walk over the laid-out tree makes a flat
 * list of visible boxes, which the searches by text and by point read from its end.
 */
#include "engine/Rig.h"

#include "base/Folders.h"
#include "engine/Background.h"
#include "engine/Scheduler.h"
#include "engine/host/LiveNames.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Reach.h"
#include "engine/painting/Painter.h"
#include "engine/web/WebScript.h"

struct Rig::State {
  explicit State(Options wanted) : options(std::move(wanted)) {}

  Options options;
  engine::WebScript script;
  std::vector<engine::WebRequest> requests;
  std::vector<std::string> unexpected, printed, warnings, errors, errorPlaces;
  std::vector<engine::AnalyticsService::Entry> analytics;
  std::vector<engine::NativeHost::Broadcast> broadcasts;
  bool areUnexpectedRead = false;
  bool areErrorsRead = false;
  std::vector<Connection> connections;
  std::unique_ptr<Engine> engine = std::make_unique<Engine>();  // goes first, while all that it tells is still there
  engine::LiveNames names{*engine};

  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request) {
    if (auto answer = script(request)) return answer;
    if (options.site) {
      if (auto answer = options.site(request)) return answer;
    }
    if (options.hasNetwork) return std::nullopt;
    const auto accept = request.headers.find("Accept");
    const bool isPicture = accept != request.headers.end() && accept->second == "image/*";  // one may always be missing
    if (!isPicture) unexpected.push_back(request.method + " " + request.url);
    return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
  }
};

Rig::Rig() : Rig(Options()) {}

// The recorders refer to the state, which sits on the heap and so keeps its address whatever
// happens to the rig. They connect before the options are applied, so what the settings set off is
// recorded too.
Rig::Rig(Options options) : _state(std::make_unique<State>(std::move(options))) {
  State& state = *_state;
  const auto keep = [&](Connection connection) { state.connections.push_back(std::move(connection)); };
  Engine& engine = *state.engine;
  keep(engine.printed.connect([&state](const std::string& line, bool isWarning) {
    (isWarning ? state.warnings : state.printed).push_back(line);
  }));
  keep(engine.scriptError.connect([&state](const std::string& message, const std::string& stack, const std::string&) {
    state.errors.push_back(message);
    state.errorPlaces.push_back(message + "\n" + stack);
  }));
  keep(engine.host().analytics.sent.connect([&state](const auto& entry) { state.analytics.push_back(entry); }));
  keep(engine.host().native.broadcasted.connect(
      [&state](const auto& broadcast) { state.broadcasts.push_back(broadcast); }));
  keep(engine.web().sent.connect([&state](const engine::WebRequest& request) { state.requests.push_back(request); }));
  engine.web().respond([&state](const engine::WebRequest& request) { return state.answer(request); });

  engine::local<engine::BackgroundOptions>().isAwaited = true;
  engine.painter().setEnabled(state.options.draws);
  for (const auto& [name, value] : state.options.settings) engine.host().settings.set(name, value);
  engine.host().screen.viewport.set(state.options.viewport);
  engine.host().screen.scale.set(state.options.scale);
}

// The engine ends before the lists are looked at, so what it still tells on its way out is
// reported too. Problems go to EscapedErrors, since a throw that leaves a destructor would end the
// program.
Rig::~Rig() {
  _state->engine.reset();
  const auto complain = [](const std::string& what, const std::vector<std::string>& list) {
    for (const std::string& item : list) EscapedErrors::report(std::make_exception_ptr(Error(what + item)));
  };
  if (!_state->areUnexpectedRead) complain("Unexpected request: ", _state->unexpected);
  if (!_state->areErrorsRead) complain("Script error: ", _state->errorPlaces);
}

Engine& Rig::engine() { return *_state->engine; }

engine::Host& Rig::host() { return engine().host(); }

void Rig::step(double dt) { engine().step(dt); }

void Rig::advance(double seconds, double dt) {
  const double end = engine().now() + seconds;
  // Sums of fractions are slightly off; this lets the last whole step through and keeps a tiny
  // leftover from becoming a step.
  constexpr double ROUNDING = 1e-9;
  while (engine().now() + dt < end + ROUNDING) step(dt);
  if (const double rest = end - engine().now(); rest > ROUNDING) step(rest);
}

// Steps by 0 seconds until two frames in a row leave nothing arriving and nothing due. A busy
// frame restarts the count: busy, idle, busy, idle, idle takes five. After 100 frames it returns
// even if work is left.
void Rig::settle() {
  int idle = 0;
  for (int frame = 0; frame < 100 && idle < 2; ++frame) {
    step(0);
    idle = engine().hasArrivals() || engine().scheduler().untilDue() <= 0 ? 0 : idle + 1;
  }
}

void Rig::setWallTime(double seconds) { engine().scheduler().setWallTime(seconds); }

void Rig::setZone(std::string name) { host().zone.name.set(std::move(name)); }

void Rig::seed(std::uint64_t seed) { engine().scheduler().seed(seed); }

void Rig::set(std::string_view value, const Json& to) { _state->names.set(value, to); }

void Rig::fire(std::string_view signal, const Json::List& arguments) { _state->names.fire(signal, arguments); }

void Rig::answer(std::string method, std::string pattern, std::vector<HttpReply> replies, int times) {
  _state->script.answer(std::move(method), std::move(pattern), std::move(replies), times);
}

void Rig::answer(std::string method, std::string pattern, int status, std::string body) {
  answer(std::move(method), std::move(pattern), {httpReply(status, std::move(body))});
}

void Rig::fail(std::string method, std::string pattern, HttpProblem problem) {
  answer(std::move(method), std::move(pattern), {httpReply(problem)});
}

std::function<void()> Rig::hold(std::string method, std::string pattern, HttpReply reply) {
  return _state->script.hold(std::move(method), std::move(pattern), std::move(reply));
}

const std::vector<engine::WebRequest>& Rig::requests() const { return _state->requests; }

// One call keeps the whole list, later entries included, out of the destructor's report.
const std::vector<std::string>& Rig::unexpectedRequests() const {
  _state->areUnexpectedRead = true;
  return _state->unexpected;
}

namespace {

// The path may start at any depth. A match far down in the first child wins over one just below
// the second.
Object* findAnywhere(const Object& from, std::string_view path) {
  if (Object* const found = from.find(path)) return found;
  for (const Object* child : from.children()) {
    if (Object* const found = findAnywhere(*child, path)) return found;
  }
  return nullptr;
}

struct View {  // from laid-out places to the picture
  double scale = 1;
  Vector2 offset;
  Rect clip;
  Rect of(const Rect& rect) const { return {offset + rect.min * scale, offset + rect.max * scale}; }
};

class Dump {
 public:
  std::vector<Rig::Shown> shown;

  void addChildren(const Object& parent, const View& view, const std::string& path) {
    for (Object* const child : engine::shownChildren(parent)) add(*child, view, path);
  }

 private:
  // View and path are copies, so what this box changes in them reaches its descendants but not its
  // siblings.
  void add(Object& box, View view, std::string path) {
    path += "/" + box.get(Name);
    const double scale = box.get(Scale);
    // Keeps the anchor in place while the rest scales around it: with an anchor at 100, an outer
    // scale of 1 and an own scale of 0.5, the offset grows by 50, and 50 + 100 * 0.5 is 100 again.
    // It needs the outer scale, so it comes before the multiplication.
    view.offset = view.offset + engine::anchorOf(box) * (view.scale * (1 - scale));
    view.scale *= scale;

    const Vector2 corner = engine::positionOf(box);
    const Rect rect = view.of({corner, corner + box.placement.size});
    const Rect seen = engine::cut(rect, view.clip);
    // A box without a visible area is left out, but its children are still visited: unless it
    // clips, they can reach beyond it.
    if (seen.size().x > 0 && seen.size().y > 0) {
      shown.push_back({box.ref(), path, std::string(toText(box.kind())), textOf(box),
                       isImage(box.kind()) ? box.get(Image) : std::string(),
                       box.kind() == Kind::TextBox && box.get(Text).empty(), rect, seen});
    }
    if (box.get(ClipsDescendants)) view.clip = seen;
    addChildren(box, view, path);
  }

  // What was typed into a password box comes back empty. With nothing typed there is nothing to
  // hide, and ShownText is given.
  static std::string textOf(const Object& box) {
    if (!isText(box.kind())) return {};
    const bool isSecret =
        box.kind() == Kind::TextBox && box.get(TextInputType) == TextInput::Password && !box.get(Text).empty();
    if (isSecret) return {};
    return box.get(ShownText);
  }
};

}  // namespace

Object& Rig::find(std::string_view path) const {
  Object* const found = findAnywhere(_state->engine->root(), path);
  if (!found) throw Failure("There is no object " + std::string(path));
  return *found;
}

ObjectRef Rig::findText(std::string_view text) const {
  const std::vector<Shown> all = dump();
  const auto found = std::find_if(all.rbegin(), all.rend(), [&](const Shown& item) { return item.text == text; });
  return found == all.rend() ? ObjectRef() : found->object;
}

// Tests the visible part, so a point on a clipped-away piece misses the box. Where boxes overlap
// the last one listed wins, a child before its parent.
ObjectRef Rig::objectAt(Vector2 point) const {
  const std::vector<Shown> all = dump();
  const auto found =
      std::find_if(all.rbegin(), all.rend(), [&](const Shown& item) { return item.seen.contains(point); });
  return found == all.rend() ? ObjectRef() : found->object;
}

std::vector<Rig::Shown> Rig::dump() const {
  Engine& engine = *_state->engine;
  engine.layouter().update();
  const Rect area = engine.layouter().area();
  const Vector2 viewport = engine.host().screen.viewport.get();
  Dump dump;
  for (const Object* layer : engine::shownLayers(engine)) {
    // The clip is the viewport measured from the area's corner: an area that starts at y 36 in a
    // viewport 600 high gives -36 to 564.
    dump.addChildren(*layer, {.clip = {Vector2() - area.min, viewport - area.min}}, layer->get(Name));
  }
  return std::move(dump.shown);
}

const std::vector<std::string>& Rig::printed() const { return _state->printed; }

const std::vector<std::string>& Rig::warnings() const { return _state->warnings; }

const std::vector<std::string>& Rig::scriptErrors() const {
  _state->areErrorsRead = true;
  return _state->errors;
}

const std::vector<engine::AnalyticsService::Entry>& Rig::analytics() const { return _state->analytics; }

const std::vector<engine::NativeHost::Broadcast>& Rig::broadcasts() const { return _state->broadcasts; }

void Rig::picture(const std::filesystem::path& file) {
  const std::filesystem::path folder = builtFile("pictures");
  // Only a relative file gets its folders made, subfolders included.
  if (file.is_relative()) std::filesystem::create_directories((folder / file).parent_path());
  engine::writePng(engine().painter().screen(), folder / file);  // an absolute one stays as it is
}
