#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"
#include "common/account/DevSub.h"
#include "engine/Values.h"
#include "packages/vuxel/Element.h"

namespace app {

struct DevSubGame {  // a game to which the user is or was subscribed
  UniverseId id = {};
  std::string name = {}, icon = {};
  std::vector<DevSub> devSubs = {};
  bool operator==(const DevSubGame&) const = default;
};

// The icon of a game in these lists: a grey square where there is none.
vuxel::Element DevSubGameIcon(const std::string& icon, const Attributes& attributes = {});

// One game's subscriptions: those that the user has, above all the ones that end, and then the old ones. The button of
// one that can be changed calls with its place on the screen.
vuxel::Element DevSubList(const DevSubGame& game, const Callback<void(const DevSub&, Rect)>& onDevSubActivated);

}  // namespace app
