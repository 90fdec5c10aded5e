#pragma once

#include <string>
#include <string_view>

#include "common/Ids.h"
#include "common/SharedNames.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

SHARED_NAMES(chat)

namespace chat {

namespace actions {
struct SetDraft {
  static constexpr std::string_view type = "SetDraft";
  ConversationId conversationId;
  std::string text;
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<immo::Map<ConversationId, std::string>> Drafts;  // what was written and not yet sent
}

}  // namespace chat
