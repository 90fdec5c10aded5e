#pragma once

#include <cstddef>

#include "chat/records/Notices.h"

namespace chat {

constexpr std::size_t MAX_PARTICIPANT_COUNT = 5;  // of friends in a group, beside the local user

inline ToastModel tooManyPeople() {
  return {ToastIDs::TOO_MANY_PEOPLE, "Feature.Chat.Message.ToastText", {{"friendNum", MAX_PARTICIPANT_COUNT}}};
}

}  // namespace chat
