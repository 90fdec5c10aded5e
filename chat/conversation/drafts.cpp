#include "chat/conversation/drafts.h"

#include "packages/kelta/handlers.h"

const kelta::Slice<immo::Map<ConversationId, std::string>> chat::slices::Drafts{
    "ChatDrafts", {}, kelta::putEntry(&chat::actions::SetDraft::conversationId, &chat::actions::SetDraft::text)};
