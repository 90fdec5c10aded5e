#pragma once

#include <string>
#include <vector>

#include "chat/discussions/slices.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ChannelScreenProps {
  ChannelId channelId = {};
  // From the store.
  std::string title = {};
  ChannelMessages messages = {};
  bool operator==(const ChannelScreenProps&) const = default;
};

struct ChannelScreenState {
  std::vector<std::string> unsent = {};  // goes out again at a tap
  int written = 0;                       // by the user: that brings them back to the end
  bool operator==(const ChannelScreenState&) const = default;
};

// What is written in a channel, and the line to write in it.
class ChannelScreen : public vuxel::Component<ChannelScreenProps, ChannelScreenState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  Promise<Done> post(std::string text);
  vuxel::Element renderUnsent(std::size_t index);

  vuxel::Binding<double> _width{0}, _below{0};  // of the messages, and the height of the line
};

}  // namespace chat
