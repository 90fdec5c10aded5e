#pragma once

#include <map>
#include <string>

#include "chat/discussions/slices.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ChannelScreenProps {
  ChannelId channelId = {};
  // From the store.
  std::string title = {};
  ChannelMessages messages = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of fetching them
  bool operator==(const ChannelScreenProps&) const = default;
};

struct ChannelScreenState {
  int written = 0;                         // by the user: that brings them back to the end
  std::map<int, std::string> unsent = {};  // of those; goes out again at a tap
  bool operator==(const ChannelScreenState&) const = default;
};

// What is written in a channel, and the line to write in it.
class ChannelScreen : public vuxel::Component<ChannelScreenProps, ChannelScreenState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(fetch()); }
  vuxel::Element render() override;
  Promise<Done> fetch();
  Promise<Done> post(std::string text);
  vuxel::Element renderUnsent(int number);
  vuxel::Element renderMessages();

  vuxel::Binding<double> _width{0}, _below{0};  // of the messages, and the height of the line
};

}  // namespace chat
