#pragma once

#include <memory>
#include <string>

#include "engine/Live.h"

namespace engine {

class Locale {
 public:
  Live<std::string> current{"en-us"};
  Live<std::string> forced{{}};  // in play mode
  std::string system = "en-us";
};

// The device's time zone.
class Zone {
 public:
  Zone();
  ~Zone();
  Live<std::string> name{"UTC"};             // "Europe/Berlin"; an unknown one counts as UTC
  double offsetAt(double utc) const;         // seconds to add to get local time
  double offsetOfLocal(double local) const;  // the same, from a local reading

 private:
  double offset(double time, bool isLocal) const;

  struct Rules;
  mutable std::unique_ptr<Rules> _rules;
};

std::string systemZone();  // of this machine

}  // namespace engine
