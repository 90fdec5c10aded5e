#include "host/Options.h"

#include <algorithm>
#include <filesystem>
#include <iostream>

#include "base/Error.h"
#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"
#include "common/configuration/Settings.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/web/Web.h"

namespace host {

const char* const OPTIONS_HELP =
    "  --size 375x812      the screen, in points\n"
    "  --scale 2           pixels for each point, 1 to 3\n"
    "  --platform ios      windows, mac, linux, ios, android, xboxone or uwp\n"
    "  --locale de-de      the language: a name in data/texts\n"
    "  --set NAME=VALUE    a setting of data/settings.tsv; may be repeated\n"
    "  --signed-out        nobody is signed in\n"
    "  --site ADDRESS      real services: https://www.DOMAIN/; on this machine http://www.NAME.localhost:PORT/\n"
    "  --drive             no window: lines of JSON on standard input, one answer to each\n";

namespace {

double readNumber(std::string_view text, const std::string& option, double low, double high) {
  const auto number = toNumber<double>(text);
  if (number && *number >= low && *number <= high) return *number;
  throw Failure(option + " cannot be \"" + std::string(text) + "\"");
}

Vector2 readSize(const std::string& text) {
  const std::size_t by = text.find('x');
  if (by == std::string::npos) throw Failure("--size needs WIDTHxHEIGHT");
  const std::string_view view = text;
  return {readNumber(view.substr(0, by), "--size", 1, 8192), readNumber(view.substr(by + 1), "--size", 1, 8192)};
}

std::vector<std::string> locales() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(dataFile("texts"))) names.push_back(file.path().stem());
  std::ranges::sort(names);
  return names;
}

void checkSetting(const std::string& name, const std::string& value) {
  const Table table = Table::read(dataFile("settings.tsv"));
  for (const Table::Row& row : table.rows()) {
    if (row["name"] != name) continue;
    const bool isFlag = row["kind"] == "bool", isNumber = row["kind"] == "int" || row["kind"] == "number";
    if ((isFlag && !engine::Settings::isOn(value) && lowered(value) != "false" && value != "0") ||
        (isNumber && !toNumber<double>(value)))
      throw Failure("The setting " + name + " needs " + (isFlag ? "true or false" : "a number"));
    if (row["read"] == "never") std::cerr << "Nothing reads the setting " << name << ".\n";
    return;
  }
  throw Failure("There is no setting \"" + name + "\": see data/settings.tsv");
}

}  // namespace

Options readOptions(const std::vector<std::string>& words) {
  Options options;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto value = [&]() -> const std::string& {
      if (i + 1 == words.size()) throw Failure(word + " needs a value");
      return words[++i];
    };
    if (word == "--help" || word == "-h") {
      options.wantsHelp = true;
    } else if (word == "--drive") {
      options.isDriven = true;
    } else if (word == "--signed-out") {
      options.isSignedOut = true;
    } else if (word == "--size") {
      options.size = readSize(value());
    } else if (word == "--scale") {
      options.scale = readNumber(value(), "--scale", 1, 3);
    } else if (word == "--platform") {
      options.platform = engine::platformFromText(value());
      if (!options.platform)
        throw Failure("There is no platform \"" + words[i] +
                      "\", but windows, mac, linux, ios, android, xboxone and uwp");
    } else if (word == "--locale") {
      options.locale = value();
      const std::vector<std::string> known = locales();
      if (std::ranges::find(known, *options.locale) == known.end())
        throw Failure("There is no language \"" + *options.locale + "\", but " + joined(known, ", "));
    } else if (word == "--site") {
      options.site = value();
    } else if (word == "--set") {
      const std::string& setting = value();
      const std::size_t equals = setting.find('=');
      if (equals == std::string::npos) throw Failure("--set needs NAME=VALUE");
      const std::string name = setting.substr(0, equals), given = setting.substr(equals + 1);
      checkSetting(name, given);
      options.settings[name] = given;
    } else if (word.starts_with('-') || !options.program.empty()) {
      throw Failure("Nothing is known of \"" + word + "\"");
    } else {
      options.program = word;
    }
  }
  return options;
}

Vector2 sizeFor(const Options& options) {
  const bool isMobile = engine::isMobile(options.platform.value_or(engine::Platform::Linux));
  return options.size.value_or(isMobile ? Vector2{375, 812} : Vector2{1280, 720});
}

void apply(const Options& options, Engine& engine) {
  constexpr double TABLET = 600;  // from here on a screen's shorter side is no phone's
  engine::Host& host = engine.host();
  const Vector2 size = sizeFor(options);
  host.device.kind = options.platform.value_or(engine::Platform::Linux);
  host.device.phone = engine::isMobile(host.device.kind) && std::min(size.x, size.y) < TABLET;
  host.device.tenFoot = options.platform == engine::Platform::XboxOne;
  for (const auto& [name, value] : options.settings) settings::set(name, value);
  if (options.locale) {
    host.locale.system = *options.locale;
    host.locale.current.set(*options.locale);
  }
  if (options.site) engine.web().setSiteAddress(*options.site);
}

}  // namespace host
