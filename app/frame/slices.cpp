#include "app/frame/slices.h"

#include "app/frame/actions.h"
#include "packages/kelta/handlers.h"

namespace app {

const kelta::Slice<PageDataStatuses> slices::Startup{
    "Startup",
    {},
    kelta::put(&PageDataStatuses::HomePageDataStatus, &actions::SetHomePageDataStatus::status),
    kelta::put(&PageDataStatuses::GamesPageDataStatus, &actions::SetGamesPageDataStatus::status)};

}  // namespace app
