#include "chat/records/Notices.h"

#include "chat/records/localId.h"
#include "common/time/DateTime.h"

namespace chat {

Alert newAlert(std::string titleKey, std::string messageKey, TextArguments messageArguments) {
  return {.id = newLocalId(),
          .createdAt = DateTime::now().GetUnixTimestamp(),
          .titleKey = std::move(titleKey),
          .messageKey = std::move(messageKey),
          .messageArguments = std::move(messageArguments)};
}

}  // namespace chat
