#pragma once

#include "chat/discussions/records.h"
#include "packages/navigation/AppContainer.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct DiscussionsEntrypointProps {
  bool isVisible = false;  // the app's page with the discussions is before the person
  bool operator==(const DiscussionsEntrypointProps&) const = default;
};

// All that the groups discuss: the list of their channels, and the screens that it leads to. The device's back button
// leads back among them, and from the first of them out.
class DiscussionsEntrypoint : public vuxel::Component<DiscussionsEntrypointProps> {
  void init() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;

  const navigation::Navigator _navigator = makeNavigator();
  Signal<const navigation::Action&> _actions;
  std::size_t _depth = 1;  // of the screens on each other
  ChannelId _channelId;    // of the one before the person

  static navigation::Navigator makeNavigator();
};

}  // namespace chat
