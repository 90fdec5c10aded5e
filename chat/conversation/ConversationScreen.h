#pragma once

#include <string>

#include "chat/records/Conversation.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ConversationScreenProps {
  ConversationId conversationId = {};
  bool isOnTop = false;
  // From the store.
  Shared<Conversation> conversation = {};
  RetrievalStatus olderMessages = RetrievalStatus::NotStarted;
  bool operator==(const ConversationScreenProps&) const = default;
};

struct ConversationScreenState {
  bool showsGames = false;
  bool operator==(const ConversationScreenState&) const = default;
};

// One conversation: what was said, and a bar to say more. It counts as read while its end is before the person.
class ConversationScreen : public vuxel::Component<ConversationScreenProps, ConversationScreenState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override { follow(); }
  void didUpdate(const Props& previous, const ConversationScreenState&) override;
  vuxel::Element render() override;
  vuxel::Element renderMessages();
  vuxel::Element renderBelow();
  vuxel::Children renderButtons();

  void follow();
  void loadOlder() const;
  void markRead() const;
  void send(const std::string& text) const;
  void breakIce(const std::string& greeting) const;
  void tellTyping();
  void browseGames() const;
  void endTyping() const;
  void keepDraft(const std::string& text) const;

  const ObjectRef _screen = ObjectRef::slot();
  std::string _draft;
  const Callback<void()> _loadOlder = [this] { loadOlder(); };
  const Callback<void(bool)> _onMoved = [this](bool isAtEnd) {
    _isAtEnd = isAtEnd;
    markRead();
  };
  const vuxel::Binding<double> _below{0};  // the height of what stands below the messages
  bool _isAtEnd = true;
  double _lastTyping = -1;
};

}  // namespace chat
