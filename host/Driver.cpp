#include "host/Driver.h"

#include <filesystem>
#include <istream>
#include <ostream>
#include <ranges>

#include "base/Named.h"
#include "base/Text.h"
#include "common/configuration/Settings.h"
#include "common/events/StorageKeys.h"
#include "engine/Rig.h"
#include "host/SceneReport.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace host {

namespace {

// KEY of "storage.KEY", asked for "storage.".
std::optional<std::string> keyIn(std::string_view store, std::string_view name) {
  return name.starts_with(store) ? std::optional(std::string(name.substr(store.size()))) : std::nullopt;
}

double number(const Json& arguments, std::string_view name) {
  const auto value = arguments[name].number();
  if (!value) throw Failure("\"" + std::string(name) + "\" needs a number");
  return *value;
}

std::string text(const Json& arguments, std::string_view name) {
  const auto value = arguments[name].text();
  if (!value) throw Failure("\"" + std::string(name) + "\" needs a text");
  return *value;
}

int whole(const Json& arguments, std::string_view name, int otherwise, int lowest, int highest) {
  const Json& value = arguments[name];
  if (value.isNull()) return otherwise;
  const auto found = value.integer();
  if (!found || *found < lowest || *found > highest) {
    throw Failure("\"" + std::string(name) + "\" needs a whole number from " + std::to_string(lowest) + " to " +
                  std::to_string(highest));
  }
  return static_cast<int>(*found);
}

int gamepad(const Json& arguments) { return whole(arguments, "gamepad", 1, 1, 8); }

KeyCode keyOf(std::string_view code) {
  const auto found = fromText<KeyCode>(code);
  if (!found) throw Failure("There is no key " + std::string(code));
  return *found;
}

KeyCode key(const Json& arguments, std::string_view name) { return keyOf(text(arguments, name)); }

double seconds(const Json& arguments) {
  constexpr double LONGEST = 24 * 60 * 60;
  const double value = number(arguments, "seconds");
  if (!(value >= 0 && value <= LONGEST)) throw Failure("\"seconds\" needs 0 to a day");
  return value;
}

// What lets somebody into an account is not for logs.
std::string withoutSecrets(const std::string& body) {
  try {
    Json record = Json::parse(body);
    bool hasSecret = false;
    for (const char* name : {"password", "ticket", "captchaToken"}) {
      if (!record.find(name)) continue;
      record.set(name, "(secret)");
      hasSecret = true;
    }
    return hasSecret ? record.dump() : body;
  } catch (const JsonError&) {
    return body;
  }
}

// Reports of crashes go to an address that holds their service's secret.
std::string withoutToken(std::string address) {
  constexpr std::string_view NAME = "token=";
  const std::size_t name = address.find(NAME);
  if (name == std::string::npos) return address;
  const std::size_t secret = name + NAME.size();
  return address.replace(secret, address.find('&', secret) - secret, "(secret)");
}

Json toJson(const engine::WebRequest& request) {
  Json headers = Json::record();
  for (const auto& [name, value] : request.headers) headers.set(name, value);
  return Json::record({{"method", request.method},
                       {"address", withoutToken(request.url)},
                       {"headers", headers},
                       {"body", withoutSecrets(request.body)},
                       {"timeout", request.timeout}});
}

Json toJson(const engine::NativeHost::Broadcast& broadcast) {
  return Json::record({{"payload", broadcast.payload}, {"type", broadcast.type}});
}

Json toJson(const engine::AnalyticsService::Entry& entry) {
  Json fields = Json::record();
  for (const auto& [name, value] : entry.fields) fields.set(name, value);
  return Json::record({{"call", entry.call},
                       {"target", entry.target},
                       {"context", entry.context},
                       {"name", entry.name},
                       {"fields", fields},
                       {"value", entry.value}});
}

Json toJson(const std::string& line) { return line; }

// What log-in hands to the host and back.
bool isSecret(const std::string& key) {
  return key == toText(MemStorageKeys::AuthenticatedCredentials) || key == toText(MemStorageKeys::AutoFillCredentials);
}

Json stored(engine::Host& host, std::string_view name) {
  if (const auto key = keyIn("storage.", name)) return host.storage.get(*key);
  const auto key = keyIn("memory.", name);
  if (!key) throw Failure("Only \"scene.figure\", \"storage.KEY\" and \"memory.KEY\" can be read");
  if (isSecret(*key)) throw Failure(*key + " is a secret");
  const auto value = host.memory.get(*key);
  return value ? Json(*value) : Json();
}

std::string bodyOf(const Json& arguments) {  // a text, or JSON
  const Json& body = arguments["body"];
  return body.isNull() ? std::string() : body.text().value_or(body.dump());
}

UserId personNamed(const std::string& name, const site::World& world) {
  const auto found = std::find_if(world.people.begin(), world.people.end(), [&](const auto& entry) {
    return entry.first == UserId(name) || entry.second.name == name;
  });
  if (found == world.people.end()) throw Failure("There is no " + name);
  return found->first;
}

template <class T>
Json::List toList(const std::vector<T>& entries) {
  Json::List list;
  for (const T& entry : entries) list.push_back(toJson(entry));
  return list;
}

}  // namespace

Driver::Driver(Rig& rig) : advance([&rig](double time) { rig.advance(time); }), _rig(rig) {
  Engine& engine = rig.engine();
  const auto hear = [this](const char* log, auto& signal, auto toEntry) {
    Json::List& entries = _heard[log];
    _logs[log] = [&entries] { return entries; };
    _connections.push_back(
        signal.connect([&entries, toEntry](const auto&... told) { entries.push_back(toEntry(told...)); }));
  };
  hear("lines", engine.printed, [](const std::string& line, bool isWarning) {
    return Json::record({{"text", line}, {"isWarning", isWarning}});
  });
  hear("actions", engine.host().native.action, [](const std::string& what, const std::string& kind) {
    return Json::record({{"what", what}, {"kind", kind}});
  });
  hear("browser", engine.host().browser.sent, [](const std::string& command) { return Json(command); });
  hear("commands", engine.input().command, [](const std::string& command) { return Json(command); });
  hear("sounds", engine.host().sounds.played, [](const std::shared_ptr<engine::Playing>& playing) {
    const engine::Sound& sound = playing->sound;
    return Json::record(
        {{"address", sound.address}, {"volume", sound.volume}, {"isLooped", sound.isLooped}, {"pitch", sound.pitch}});
  });
  _logs["console"] = [this] { return toList(theConsole().calls); };
  _logs["web"] = [&rig] { return toList(rig.requests()); };
  _logs["broadcasts"] = [&rig] { return toList(rig.broadcasts()); };
  _logs["analytics"] = [&rig] { return toList(rig.analytics()); };
  _logs["errors"] = [&rig] { return toList(rig.scriptErrors()); };
  rig.scriptErrors();  // they are read by commands
  rig.unexpectedRequests();

  _commands["advance"] = [this](const Json& arguments, Json& answer) {
    const double time = seconds(arguments);
    begin();
    advance(time);
    answer.set("time", _rig.engine().now());
  };
  _commands["dump"] = [this](const Json&, Json& answer) { answer.set("objects", dump()); };
  _commands["tap"] = [this](const Json& arguments, Json&) { _rig.tap(pointOf(arguments)); };
  _commands["drag"] = [this](const Json& arguments, Json&) {
    const Vector2 from = pointOf(arguments);
    _rig.drag(from, {number(arguments, "dx"), number(arguments, "dy")}, seconds(arguments));
  };
  _commands["type"] = [this](const Json& arguments, Json&) { _rig.type(text(arguments, "text")); };
  _commands["compose"] = [this](const Json& arguments, Json&) {
    _rig.engine().input().queueComposing(text(arguments, "text"));
  };
  _commands["key"] = [this](const Json& arguments, Json&) {
    const std::string codes = text(arguments, "code");
    std::vector<KeyCode> keys;
    for (const std::string_view code : split(codes, "+")) keys.push_back(keyOf(code));
    for (const KeyCode code : keys) _rig.key(code, true);
    for (const KeyCode code : keys | std::views::reverse) _rig.key(code, false);
  };
  _commands["back"] = [this](const Json&, Json&) { _rig.back(); };
  _commands["pad"] = [this](const Json& arguments, Json&) { _rig.pad(key(arguments, "button"), gamepad(arguments)); };
  _commands["stick"] = [this](const Json& arguments, Json&) {
    _rig.stick(whole(arguments, "side", 1, 1, 2), {number(arguments, "x"), number(arguments, "y")}, gamepad(arguments));
  };
  _commands["set"] = [this](const Json& arguments, Json&) { set(text(arguments, "value"), arguments["to"]); };
  _commands["get"] = [this](const Json& arguments, Json& answer) {
    const std::string value = text(arguments, "value");
    answer.set("value", value == "scene.figure" ? sceneReport(_rig.engine()) : stored(_rig.host(), value));
  };
  _commands["fire"] = [this](const Json& arguments, Json&) {
    const std::string signal = text(arguments, "signal");
    const Json::List& with = arguments["arguments"].items();
    const auto ofConsole = keyIn("console.", signal);
    ofConsole ? theConsole().fire(*ofConsole, with) : _rig.fire(signal, with);
  };
  _commands["answer"] = [this](const Json& arguments, Json&) { prepareAnswer(arguments); };
  _commands["request"] = [this](const Json& arguments, Json& answer) { requestAs(arguments, answer); };
  _commands["log"] = [this](const Json& arguments, Json& answer) {
    const std::string log = text(arguments, "of");
    const Json::List entries = findNamed(_logs, "log", log)();
    std::size_t& told = _told[log];
    answer.set("entries", Json::List(entries.begin() + static_cast<std::ptrdiff_t>(told), entries.end()));
    told = entries.size();
  };
  _commands["picture"] = [this](const Json& arguments, Json&) {
    _rig.picture(std::filesystem::absolute(text(arguments, "file")));
  };
}

std::string Driver::answer(std::string_view line) {
  try {
    const Json arguments = Json::parse(line);
    const Command& command = findNamed(_commands, "command", text(arguments, "do"));
    Json answer = Json::record({{"ok", true}});
    command(arguments, answer);
    return answer.dump();
  } catch (const std::exception& error) {
    return Json::record({{"ok", false}, {"error", error.what()}}).dump();
  }
}

void Driver::run(std::istream& lines, std::ostream& answers) {
  std::string line;
  while (std::getline(lines, line)) answers << answer(line) << std::endl;  // whoever waits for it reads it at once
}

// What was set and answered until now holds when the program starts.
void Driver::begin() {
  if (!start) return;
  _rig.step(0);
  std::exchange(start, {})();
  _rig.step(0);
}

Json Driver::dump() const {
  Json::List objects;
  for (const Rig::Shown& shown : _rig.dump()) {
    const Vector2 size = shown.rect.size();
    objects.push_back(Json::record({{"path", shown.path},
                                    {"kind", shown.kind},
                                    {"text", shown.text},
                                    {"isPlaceholder", shown.isPlaceholder},
                                    {"image", shown.image},
                                    {"x", shown.rect.min.x},
                                    {"y", shown.rect.min.y},
                                    {"width", size.x},
                                    {"height", size.y}}));
  }
  return objects;
}

// The frontmost object that shows a text or has a path; else the point.
Vector2 Driver::pointOf(const Json& arguments) const {
  const bool hasText = !arguments["text"].isNull();
  const bool hasPath = !arguments["path"].isNull();
  if (!hasText && !hasPath) return {number(arguments, "x"), number(arguments, "y")};
  const std::string wanted = text(arguments, hasText ? "text" : "path");
  if (wanted.empty()) throw Failure("An empty text names nothing");
  const std::vector<Rig::Shown> all = _rig.dump();
  const auto found = std::find_if(all.rbegin(), all.rend(), [&](const Rig::Shown& shown) {
    return hasText ? shown.text == wanted : shown.path == wanted || shown.path.ends_with("/" + wanted);
  });
  if (found == all.rend())
    throw Failure("Nothing on the screen " + std::string(hasText ? "shows \"" : "is \"") + wanted + "\"");
  return (found->seen.min + found->seen.max) * 0.5;
}

void Driver::set(const std::string& name, const Json& to) {
  const auto setting = keyIn("settings.", name);
  const auto stored = keyIn("storage.", name);
  const auto shared = keyIn("memory.", name);
  if (const auto ofSite = keyIn("site.", name)) return setSite(*ofSite, to);
  if (const auto ofConsole = keyIn("console.", name)) return theConsole().set(*ofConsole, to);
  if (!setting && !stored && !shared) return _rig.set(name, to);
  if (to.isNull()) throw Failure(name + " needs a value");
  const std::string value = to.text().value_or(to.dump());
  if (setting) return settings::set(*setting, value);
  _rig.engine().arrive([&host = _rig.host(), stored, shared, value] {
    stored ? host.storage.set(*stored, value) : host.memory.set(*shared, value);
  });
}

void Driver::prepareAnswer(const Json& arguments) {
  const auto failure = arguments["failure"].text();
  HttpReply reply;
  if (failure) {
    const auto problem = fromText<HttpProblem>(*failure);
    if (!problem || *problem == HttpProblem::OK) throw Failure("There is no failure " + *failure);
    reply = httpReply(*problem);
  } else {
    HttpHeaders headers;
    for (const auto& [name, value] : arguments["headers"].members()) headers[name] = value.id().value_or("");
    reply = httpReply(whole(arguments, "status", 200, 100, 599), bodyOf(arguments), std::move(headers));
  }
  const std::string method = arguments["method"].text().value_or("*");
  _rig.answer(method, text(arguments, "address"), {std::move(reply)}, whole(arguments, "times", 0, 0, 1'000'000));
}

void Driver::setSite(std::string_view name, const Json& to) {
  site::Site& site = standIn();
  const auto isConnected = to.boolean();
  const double delay = to.number().value_or(-1);
  if (name == "isConnected" && isConnected) {
    _rig.engine().arrive([&site, isConnected] { site.world.line.setOpen(*isConnected); });
  } else if (name == "delay" && delay >= 0) {
    site.delay = delay;
  } else {
    throw Failure("Of the site, \"site.delay\" can be set to seconds, and \"site.isConnected\" to true or false");
  }
}

site::Site& Driver::standIn() const {
  if (!site) throw Failure("Only the stand-in site can do this");
  return *site;
}

site::StandInConsole& Driver::theConsole() const {
  if (!console) throw Failure("Only a program for consoles has one around it");
  return *console;
}

void Driver::requestAs(const Json& arguments, Json& answer) {
  const std::string address = text(arguments, "address");
  const UserId person = personNamed(text(arguments, "person"), standIn().world);
  const auto answered = standIn().answerAs(person, {.method = arguments["method"].text().value_or("POST"),
                                                    .url = address,
                                                    .body = bodyOf(arguments),
                                                    .authenticated = true});
  if (!answered) throw Failure("Nobody answers " + address);
  answer.set("status", answered->reply.StatusCode);
  const std::string& body = answered->reply.Body;
  answer.set("body", body.empty() ? Json() : Json::parse(body));
}

}  // namespace host
