#include "shell/settings/slices.h"

#include "packages/kelta/handlers.h"
#include "shell/settings/actions.h"

namespace shell {

const kelta::Slice<GameplaySettings> slices::GameplaySettings{
    "GameplaySettings",
    {},
    kelta::put(&shell::GameplaySettings::isCrossPlayOn, &actions::SetCrossPlay::isOn),
    kelta::put(&shell::GameplaySettings::privileges, &actions::SetPrivileges::privileges)};

}  // namespace shell
