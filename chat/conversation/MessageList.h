#pragma once

#include <vector>

#include "chat/conversation/Thread.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct MessageListProps {
  Shared<Conversation> conversation = {};
  bool isOnTop = false;             // a tap on the device's status bar is for it
  Callback<void()> loadOlder = {};  // for a reader who comes near the oldest message
  Callback<void(bool isAtEnd)> onMoved = {};
  vuxel::Element history = {};  // above the oldest message: that older ones are on their way
  UserId localUserId = {};      // from the store
  bool operator==(const MessageListProps&) const = default;
};

struct MessageListState {
  double width = 0;
  bool operator==(const MessageListState&) const = default;
};

// The thread of a conversation. It stays at its end, or where the reader has scrolled to; what they send brings them
// back to the end.
class MessageList : public vuxel::Component<MessageListProps, MessageListState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void willUpdate(const Props& next) override;
  void didUpdate(const Props&, const MessageListState&) override { load(); }
  vuxel::Element render() override;
  vuxel::Children renderBlocks();
  void follow(const Object& frame);
  void showOlder();
  void beginBlock(const Thread& thread);
  void load();

  const ObjectRef _frame = ObjectRef::slot();

  // The thread is built in blocks, from its end, as the reader comes to them: the times at which they begin, the newest
  // first. So a long thread opens at once, and a new message touches only the last of them.
  std::vector<double> _blocks;
  bool _wantsOlder = true, _mustLoad = false;
  bool _hasAll = false;        // what the store holds, down to a gap
  bool _isComplete = false;    // nothing is older
  MessageId _gap, _closedGap;  // the newest within what is shown, and the one that was asked for
  int _lastSent = 0;           // the `order` of the newest message that was on its way out
};

}  // namespace chat
