#include "engine/host/Players.h"

#include "engine/Engine.h"

namespace engine {

void Players::arrive(LocalPlayer player) {
  _engine.arrive([this, player = std::move(player)] {
    added.fireGuarded(player);
    _engine.arrive([this, player] { local.set(player); });
  });
}

void Players::leave() {
  _engine.arrive([this] {
    if (const std::optional<LocalPlayer> player = local.get()) removing.fireGuarded(*player);
    local.set({});
  });
}

void Players::setMembership(int membership) {
  _engine.arrive([this, membership] {
    std::optional<LocalPlayer> player = local.get();
    if (!player || player->membership == membership) return;
    player->membership = membership;
    local.set(player);
    membershipChanged.fireGuarded();
  });
}

}  // namespace engine
