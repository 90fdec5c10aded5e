#pragma once

#include "base/Arguments.h"

namespace app {

// Of the overlay that tells a member that the membership is now another one, and leads to it.
struct PremiumMigrationArguments : Arguments {
  double tokkaGranted = 0;
};

}  // namespace app
