#pragma once

#include <optional>

#include "chat/records/Notices.h"
#include "common/toasts/ToastMessage.h"
#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ChatNoticesProps {  // from the store
  Shared<Alert> alert = {};
  std::optional<ToastModel> toast = {};
  Shared<ToastMessage> appToast = {};
  Vector2 screenSize = {};
  engine::Insets inset = {};
  bool operator==(const ChatNoticesProps&) const = default;
};

// What the chat has to say, whatever page is shown: alerts in a layer above them, one after the other until each is
// confirmed, and short notices among the app's toasts.
class ChatNotices : public vuxel::Component<ChatNoticesProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { followToast(); }
  void didUpdate(const Props&, const vuxel::NoState&) override { followToast(); }
  vuxel::Element render() override;
  void followToast();

  Shared<ToastMessage> _shown;  // among the app's toasts, of the one with this id
  ToastIDs _shownId = ToastIDs::NETWORK_ERROR;
};

}  // namespace chat
