#include "chat/records/switches.h"

#include "common/configuration/RollOut.h"
#include "common/configuration/Settings.h"

namespace chat {

bool isUniChatAliasesEnabled() {
  if (!settings::flagAtStart("EnableContactsApiServiceV2")) return false;
  const auto userId = localUserId();
  return settings::flag("UniChatAliasesV5") ||
         (userId && ThrottleUserId(settings::number("UniChatAliasesRolloutV5"), *userId));
}

}  // namespace chat
