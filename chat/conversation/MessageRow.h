#pragma once

#include "chat/conversation/Thread.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct MessagePart;

struct MessageRowProps {
  ThreadEntry entry = {};
  double bubbleWidth = 0;  // at the most
  bool isOwn = false;      // the local user's
  bool isGroup = false;
  bool operator==(const MessageRowProps&) const = default;
};

// One message: its text in a bubble, cut at links to games, which are cards.
class MessageRow : public vuxel::Component<MessageRowProps> {
  vuxel::Element render() override;
  vuxel::Element renderPart(const MessagePart& part, bool isFirst) const;
  vuxel::Element renderNotice() const;
  bool hasName() const { return props.isGroup && !props.isOwn && props.entry.isFirst; }
};

// Stands where the next message will, and as high, while somebody writes it: their first one, or one more.
vuxel::Element TypingBubble(const UserId& userId, bool isFirst);

}  // namespace chat
