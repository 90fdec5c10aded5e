#include "engine/host/Refusals.h"

#include "base/Error.h"

namespace engine {

void Refusals::refuse(std::string name, bool refused) {
  if (refused) {
    _names.insert(std::move(name));
  } else {
    _names.erase(name);
  }
}

void Refusals::check(std::string_view name) const {
  if (_names.contains(name)) throw Failure("The host refuses " + std::string(name));
}

}  // namespace engine
