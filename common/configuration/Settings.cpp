/*
 * Looks up named settings in the engine's store after checking name and kind against the
 * declaration table. The plain readers ask the store each time; those ending in AtStart keep the
 * first value they read in Declared, so a later set doesn't reach them. Declared's constructor
 * hands the table's defaults to the engine, and the readers go through Declared before they ask
 * the store.
 */
#include "common/configuration/Settings.h"

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"

namespace {

const Table& declarations() {
  static const Table TABLE = Table::read(dataFile("settings.tsv"));
  return TABLE;
}

// The kinds by name, and the defaults handed to the engine.
struct Declared {
  // Views, which rely on the table behind them being static.
  std::map<std::string_view, std::string_view> kinds;
  std::map<std::string, std::string, std::less<>> atStart;
  std::set<std::string, std::less<>> warned;

  Declared() {
    engine::Settings& values = engine::current().host().settings;
    for (const Table::Row& row : declarations().rows()) {
      kinds.emplace(row["name"], row["kind"]);
      // A/B tests get no default here: their values are variations, which set passes to
      // setVariation.
      if (row["kind"] != "variation") values.define(std::string(row["name"]), std::string(row["default"]));
    }
  }
};

engine::Settings& of(std::string_view name, std::initializer_list<std::string_view> kinds) {
  const auto& known = engine::local<Declared>().kinds;
  const auto found = known.find(name);
  if (found == known.end()) throw Error("No setting is called " + std::string(name));
  if (std::find(kinds.begin(), kinds.end(), found->second) == kinds.end()) {
    throw Error("The setting " + std::string(name) + " is of the kind " + std::string(found->second));
  }
  return engine::current().host().settings;
}

// Checks neither name nor kind, so callers run of() first.
std::string remembered(std::string_view name) {
  auto& values = engine::local<Declared>().atStart;
  const auto found = values.find(name);
  if (found != values.end()) return found->second;
  return values.emplace(name, engine::current().host().settings.text(name)).first->second;
}

double numberIn(std::string_view name, const std::string& value) {
  if (const auto number = toNumber<double>(value)) return *number;
  // An empty value gives 0 silently; any other value that is no number warns once per name,
  // however often the setting is read.
  if (!value.empty() && engine::local<Declared>().warned.emplace(name).second) {
    engine::current().warn("The setting " + std::string(name) + " is not a number");
  }
  return 0;
}

// Cuts toward zero: 2.9 gives 2 and -2.9 gives -2. The clamp comes first because lrint has no
// defined result for numbers that long can't hold.
long wholeOf(double number) { return std::lrint(std::trunc(std::clamp(number, -1e15, 1e15))); }

}  // namespace

namespace settings {

bool isDeclared(std::string_view name) {
  const std::vector<Table::Row>& rows = declarations().rows();
  return std::any_of(rows.begin(), rows.end(), [&](const Table::Row& row) { return row["name"] == name; });
}

bool flag(std::string_view name) { return of(name, {"bool"}).flag(name); }
double number(std::string_view name) { return numberIn(name, of(name, {"int", "number"}).text(name)); }
long integer(std::string_view name) { return wholeOf(number(name)); }
std::string text(std::string_view name) { return of(name, {"text"}).text(name); }

bool flagAtStart(std::string_view name) {
  of(name, {"bool"});
  return engine::Settings::isOn(remembered(name));
}

double numberAtStart(std::string_view name) {
  of(name, {"int", "number"});
  return numberIn(name, remembered(name));
}

long integerAtStart(std::string_view name) { return wholeOf(numberAtStart(name)); }

std::string textAtStart(std::string_view name) {
  of(name, {"text"});
  return remembered(name);
}

void set(const std::string& name, std::string value) {
  if (!isDeclared(name)) throw Failure("There is no setting \"" + name + "\": see data/settings.tsv");
  // isDeclared has passed, so at() finds the name: both rest on the same table.
  const bool isTest = engine::local<Declared>().kinds.at(name) == "variation";
  engine::Settings& values = engine::current().host().settings;
  isTest ? values.setVariation(name, std::move(value)) : values.set(name, std::move(value));
}

}  // namespace settings
