/*
 * Reads the current engine's local player on each call; without one, or with an id that doesn't
 * convert to a number, admission is refused even at 100 percent.
 */
#include "common/configuration/RollOut.h"

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"

std::optional<std::int64_t> localUserId() {
  const auto& player = engine::current().host().players.local.get();
  return player ? toNumber<std::int64_t>(player->id) : std::nullopt;
}

bool isLocalUserUnder13() {
  const auto& player = engine::current().host().players.local.get();
  return player && player->under13;
}

bool isLocalUserAdmitted(int shift, double percentage) {
  const auto id = localUserId();
  return id && isAdmitted(*id, shift, percentage);
}
