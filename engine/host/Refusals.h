#pragma once

#include <set>
#include <string>
#include <string_view>

#include "engine/Live.h"

namespace engine {

// Host calls that fail just now, by name: "screen.statusBar", "device.platform".
class Refusals {
 public:
  void refuse(std::string name, bool refused = true);
  void check(std::string_view name) const;  // throws a Failure for a refused one

 private:
  std::set<std::string, std::less<>> _names;
};

// A live value whose writes by a program the host may refuse.
template <class T>
class HostValue : public Live<T> {
 public:
  HostValue(T value, const Refusals& refusals, std::string name)
      : Live<T>(std::move(value)), _refusals(refusals), _name(std::move(name)) {}
  void set(T value) {
    _refusals.check(_name);
    Live<T>::set(std::move(value));
  }

 private:
  const Refusals& _refusals;
  std::string _name;
};

}  // namespace engine
