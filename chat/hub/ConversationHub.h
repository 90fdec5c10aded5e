#pragma once

#include <string>

#include "chat/records/Conversation.h"
#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ConversationHubProps {
  // From the store.
  bool isChatEnabled = true, isLoaded = false, hasConversations = false, hasFriends = false;
  FormFactor formFactor = FormFactor::UNKNOWN;
  ConversationId openConversation = {};
  bool operator==(const ConversationHubProps&) const = default;
};

struct ConversationHubState {
  bool isSearching = false;
  std::string searchText = {};
  bool operator==(const ConversationHubState&) const = default;
};

// Where the chat begins: all conversations, a search among them, and the way to a new one.
class ConversationHub : public vuxel::Component<ConversationHubProps, ConversationHubState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderContent();
  vuxel::Children renderButtons();
  void open(const Conversation& conversation);
  void closeSearch() {
    setState([](ConversationHubState& now) { now = {}; });
  }

  const Callback<void(const Shared<Conversation>&)> _open = [this](const Shared<Conversation>& conversation) {
    open(*conversation);
  };
};

}  // namespace chat
