#pragma once

#include <string>
#include <vector>

#include "chat/discussions/slices.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct DiscussionSectionProps {
  Shared<Discussion> discussion = {};
  // From the store.
  std::string icon = {};
  std::vector<Channel> channels = {};
  bool operator==(const DiscussionSectionProps&) const = default;
};

struct DiscussionSectionState {
  bool isCollapsed = false;
  bool operator==(const DiscussionSectionState&) const = default;
};

// A group and the channels of its discussion, which a tap on the group folds away.
class DiscussionSection : public vuxel::Component<DiscussionSectionProps, DiscussionSectionState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderHead();
  vuxel::Element renderChannel(const Channel& channel);

  vello::Animated _height;  // of the channels
};

}  // namespace chat
