#pragma once

#include <vector>

#include "chat/discussions/slices.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ChannelDetailsProps {
  ChannelId channelId = {};
  // From the store.
  std::optional<ChannelPlace> place = {};
  std::vector<Shared<User>> members = {};
  std::size_t strangerCount = 0;  // of members whom nobody here knows
  bool operator==(const ChannelDetailsProps&) const = default;
};

// A channel's name, and who can read it.
class ChannelDetails : public vuxel::Component<ChannelDetailsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
};

}  // namespace chat
