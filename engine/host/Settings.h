#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// What the platform sets for its programs. An undefined one reads false, 0, "".
class Settings {
 public:
  bool flag(std::string_view name) const;
  std::string text(std::string_view name) const;
  static bool isOn(std::string_view value);                 // "true" in any case, or "1"
  void define(const std::string& name, std::string value);  // keeps a value already set
  void set(const std::string& name, std::string value);     // from the host, or before the program starts

  std::optional<std::string> variation(std::string_view test) const;  // the user's in an A/B test
  void setVariation(const std::string& test, std::string variation);

 private:
  const std::string* find(std::string_view name) const;

  std::map<std::string, std::string, std::less<>> _values, _variations;
};

}  // namespace engine
