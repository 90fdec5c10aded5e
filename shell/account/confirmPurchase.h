#pragma once

#include <string>

#include "base/Promise.h"
#include "engine/Values.h"
#include "packages/kelta/Store.h"

namespace shell {

struct Purchase {
  std::string productId = "Unknown";
  std::string name = {};   // may be missing
  int cost = 0;            // in Tokka; 0: it is free
  std::string price = {};  // or in money, as the console's store writes it: "$4.99"
  std::string picture = {};
  Vector2 pictureSize = {420, 420};
  Color pictureGround = Color({}, 1);
};

// The last question before somebody pays.
Promise<bool> confirmPurchase(kelta::Store& store, Purchase purchase);

// Tells what can be spent here, and what can't.
Promise<Done> explainBalances(kelta::Store& store);

}  // namespace shell
