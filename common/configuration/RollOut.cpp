#include "common/configuration/RollOut.h"

#include "engine/Engine.h"
#include "engine/Host.h"

std::optional<std::int64_t> localUserId() {
  const auto& player = engine::current().host().players.local.get();
  std::int64_t id = 0;
  if (!player || std::from_chars(player->id.data(), player->id.data() + player->id.size(), id).ec != std::errc())
    return {};
  return id;
}

bool isLocalUserUnder13() {
  const auto& player = engine::current().host().players.local.get();
  return player && player->under13;
}

bool isLocalUserAdmitted(int shift, double percentage) {
  const auto id = localUserId();
  return id && isAdmitted(*id, shift, percentage);
}
