#include "engine/host/Settings.h"

#include "base/Text.h"

namespace engine {

const std::string* Settings::find(std::string_view name) const {
  const auto found = _values.find(name);
  return found == _values.end() ? nullptr : &found->second;
}

bool Settings::flag(std::string_view name) const {
  const std::string* const value = find(name);
  return value && isOn(*value);
}

bool Settings::isOn(std::string_view value) { return value == "1" || lowered(value) == "true"; }

std::string Settings::text(std::string_view name) const {
  const std::string* const value = find(name);
  return value ? *value : std::string();
}

void Settings::define(const std::string& name, std::string value) { _values.try_emplace(name, std::move(value)); }

void Settings::set(const std::string& name, std::string value) { _values[name] = std::move(value); }

std::optional<std::string> Settings::variation(std::string_view test) const {
  const auto found = _variations.find(test);
  return found == _variations.end() ? std::nullopt : std::optional(found->second);
}

void Settings::setVariation(const std::string& test, std::string variation) {
  _variations[test] = std::move(variation);
}

}  // namespace engine
