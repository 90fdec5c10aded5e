#include "common/events/MouseIconOverrideService.h"

#include <algorithm>
#include <vector>

#include "base/Error.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Local.h"

namespace {

struct Override {
  std::string name;
  PointerOverride behavior;
};
using Overrides = std::vector<Override>;  // the last one counts

bool areStacked() { return flags::UseCursorOverrideManager(); }

auto find(Overrides& overrides, const std::string& name) {
  return std::find_if(overrides.begin(), overrides.end(), [&](const Override& one) { return one.name == name; });
}

void apply(PointerOverride behavior) { engine::current().input().pointerOverride.set(behavior); }

}  // namespace

void MouseIconOverrideService::push(const std::string& name, PointerOverride behavior) {
  if (areStacked()) {
    auto& overrides = engine::local<Overrides>();
    if (find(overrides, name) != overrides.end()) throw Error("Already a cursor override named " + name);
    overrides.push_back({name, behavior});
  }
  apply(behavior);
}

void MouseIconOverrideService::pop(const std::string& name) {
  auto& overrides = engine::local<Overrides>();
  if (areStacked()) {
    const auto found = find(overrides, name);
    if (found == overrides.end()) throw Error("No cursor override named " + name);
    overrides.erase(found);
  }
  apply(overrides.empty() ? PointerOverride::None : overrides.back().behavior);
}
