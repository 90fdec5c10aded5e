#pragma once

#include "packages/kelta/Store.h"
#include "packages/vuxel/Element.h"
#include "shell/games/Place.h"

namespace shell {

// A badge's picture; pressed, it tells of the badge. It fills what it stands in.
vuxel::Element badgeTile(kelta::Store& store, const PlaceBadge& badge);

}  // namespace shell
