#pragma once

#include <optional>
#include <string>

#include "chat/records/Conversation.h"
#include "common/http/PerformFetch.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ConversationHubProps {
  bool isOnTop = false;
  // From the store.
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool isOpening = false;  // a conversation, which takes a while
  bool isChatEnabled = true, hasConversations = false;
  bool mayHaveFriends = false;  // also while the site cannot say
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
  void init() override;
  void didMount() override;
  void didUpdate(const Props& previous, const ConversationHubState&) override;
  void willUnmount() override { _page.reset(); }
  vuxel::Element render() override;
  vuxel::Element renderContent();
  vuxel::Element renderList();
  vuxel::Element renderLeading();
  vuxel::Children renderButtons();
  Promise<Done> load() const;
  void open(const Conversation& conversation);
  void closeSearch() {
    setState([](ConversationHubState& now) { now = {}; });
  }

  const Callback<void(const Shared<Conversation>&)> _open = [this](const Shared<Conversation>& conversation) {
    open(*conversation);
  };
  std::optional<BackNavigationLock> _page;  // the device's back button ends the search, and leaves nothing
};

}  // namespace chat
