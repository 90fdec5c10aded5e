#include "engine/host/Players.h"

#include "engine/Engine.h"

namespace engine {

void Players::arrive(LocalPlayer player) {
  _engine.arrive([this, player = std::move(player)] {
    _arriving = player;
    added.fireGuarded(player);
    _engine.arrive([this] {
      if (_arriving) local.set(std::exchange(_arriving, std::nullopt));
    });
  });
}

void Players::leave() {
  _engine.arrive([this] {
    const std::optional<LocalPlayer> player = _arriving ? std::exchange(_arriving, std::nullopt) : local.get();
    if (player && *player != LocalPlayer()) removing.fireGuarded(*player);
    local.set(LocalPlayer());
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
