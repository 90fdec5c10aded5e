#pragma once

#include "chat/records/Conversation.h"
#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct MessageListProps {
  Shared<Conversation> conversation = {};
  Callback<void()> loadOlder = {};  // asked for as the reader comes near the oldest message; none: there are no more
  Callback<void(bool isAtEnd)> onMoved = {};
  vuxel::Element history = {};  // above the oldest message: that older ones are on their way
  // From the store.
  UserId localUserId = {};
  FormFactor formFactor = FormFactor::UNKNOWN;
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
  vuxel::Element render() override;
  void follow(const Object& frame);

  int _lastSent = 0;  // the `order` of the newest message that was on its way out
};

}  // namespace chat
