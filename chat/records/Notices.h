#pragma once

#include <string>

#include "base/Enumeration.h"
#include "chat/records/OrderedMap.h"
#include "common/localization/LocalizationContext.h"

namespace chat {

// A question or bad news that one has to confirm. Made by newAlert.
struct Alert {
  std::string id = {};
  double createdAt = 0;  // seconds, with fraction: two may come in one
  std::string titleKey = {}, messageKey = {};
  TextArguments messageArguments = {};
  bool operator==(const Alert&) const = default;
};
Alert newAlert(std::string titleKey, std::string messageKey, TextArguments messageArguments = {});
using Alerts = OrderedMap<Alert, &Alert::createdAt>;  // the oldest is shown

ENUMERATION(ToastIDs, TOO_MANY_PEOPLE, GROUP_NAME_MODERATED, MESSAGE_WAS_MODERATED, REMOVED_FROM_CONVERSATION,
            PIN_GAME_FAILED, PIN_PINNED_GAME, UNPIN_GAME_FAILED, GAME_NOT_SHAREABLE, NETWORK_ERROR);

struct ToastModel {  // one with the same id is not shown again while it is on the screen
  ToastIDs id = ToastIDs::NETWORK_ERROR;
  std::string messageKey = {};
  TextArguments messageArguments = {};
  double top = 0;  // as ToastMessage has it
  bool operator==(const ToastModel&) const = default;
};
inline ToastModel networkError() { return {ToastIDs::NETWORK_ERROR, "Feature.Chat.Response.NetworkError"}; }

}  // namespace chat
