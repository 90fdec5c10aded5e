#pragma once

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
  SendingMessages sending = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of fetching them
  bool operator==(const ChannelScreenProps&) const = default;
};

// What is written in a channel, and the line to write in it.
class ChannelScreen : public vuxel::Component<ChannelScreenProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override { run(fetch()); }
  vuxel::Element render() override;
  Promise<Done> fetch();
  void post(const std::string& text);
  void keepDraft(const std::string& text) const;
  vuxel::Element renderSending(const Message& message);
  vuxel::Element renderMessages();

  std::string _draft;
  int _written = 0;  // by the person, since the screen came: that brings them back to the end
  vuxel::Binding<double> _width{0}, _below{0};  // of the messages, and the height of the line
};

}  // namespace chat
