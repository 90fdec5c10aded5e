#pragma once

#include <optional>
#include <string>

#include "common/events/NotificationType.h"
#include "packages/vuxel/Component.h"

namespace app {

struct NativePageWrapperProps {
  bool isVisible = false;
  std::optional<int> displayOrder = 0;                    // of its layer; none: it stands in one
  std::optional<NotificationType> notificationType = {};  // which screen; none: it is asked for in another way
  std::string notificationData = {};                      // what it shows
  bool operator==(const NativePageWrapperProps&) const = default;
};

// A page that is a screen of the host: asks for it whenever the page comes into view, and dims the app below it. The
// page goes when the app has the focus again.
class NativePageWrapper : public vuxel::Component<NativePageWrapperProps> {
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void ask() const;
};

}  // namespace app
