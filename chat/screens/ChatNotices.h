#pragma once

#include <optional>

#include "chat/records/Notices.h"
#include "common/navigation/BackNavigationLock.h"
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
  void init() override;
  void didMount() override { follow(); }
  void didUpdate(const Props&, const vuxel::NoState&) override { follow(); }
  void willUnmount() override { _page.reset(); }
  vuxel::Element render() override;
  void follow();
  void followToast();
  void confirm() const;

  std::optional<BackNavigationLock> _page;  // the device's back button confirms an alert, and leaves nothing

  Shared<ToastMessage> _shown;  // among the app's toasts, of the one with this id
  ToastIDs _shownId = ToastIDs::NETWORK_ERROR;
};

}  // namespace chat
