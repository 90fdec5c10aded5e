#pragma once

#include "packages/vuxel/Component.h"

namespace app {

struct UnreadChatWidgetProps {
  int unreadCount = 0;  // of conversations; from the store
  bool operator==(const UnreadChatWidgetProps&) const = default;
};

// A card that counts what one has not read, and leads to the chat.
class UnreadChatWidget : public vuxel::Component<UnreadChatWidgetProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
