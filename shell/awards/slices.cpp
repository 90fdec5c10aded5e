#include "shell/awards/slices.h"

#include "shell/awards/actions.h"

namespace shell {

const kelta::Slice<std::set<std::string>> slices::Awards{
    "Awards", {}, [](std::set<std::string> held, const actions::HoldAward& action) {
      held.insert(action.name);
      return held;
    }};

bool allGamesUnlocked(const kelta::State& store) { return store[slices::Awards].contains("AwardSampler"); }

}  // namespace shell
