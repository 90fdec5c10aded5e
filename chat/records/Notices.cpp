#include "chat/records/Notices.h"

#include "chat/records/localId.h"
#include "engine/Tasks.h"

namespace chat {

Alert newAlert(std::string titleKey, std::string messageKey, TextArguments messageArguments) {
  return {.id = newLocalId(),
          .createdAt = engine::wallTime(),
          .titleKey = std::move(titleKey),
          .messageKey = std::move(messageKey),
          .messageArguments = std::move(messageArguments)};
}

}  // namespace chat
