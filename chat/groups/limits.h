#pragma once

#include <cstddef>

#include "chat/records/Notices.h"
#include "common/configuration/Features.h"

namespace chat {

// Of friends in a group, beside the local user: when it begins, and when others join it later.
constexpr std::size_t MAX_PARTICIPANT_COUNT = 5;
inline std::size_t maxCountToJoin() { return flags::isVuxelChatDetailsEnabled() ? 4 : MAX_PARTICIPANT_COUNT; }

inline ToastModel tooManyPeople(std::size_t maxCount) {
  return {ToastIDs::TOO_MANY_PEOPLE, "Feature.Chat.Message.ToastText", {{"friendNum", maxCount}}};
}

}  // namespace chat
