#pragma once

#include "avatar/frame/NavigationFrame.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct EmotesViewProps {
  PagePlace place = {};
  double width = 0;
  // From the store.
  Shared<Emotes> emotes = {};
  int slot = 1;  // that is open
  bool operator==(const EmotesViewProps&) const = default;
};

// The eight places for emotes above the user's emotes. The figure plays the one in the open place, which gets the next
// emote that is tapped.
class EmotesView : public vuxel::Component<EmotesViewProps> {
 public:
  static constexpr double STRIP = 72;  // how high the places are
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderSlot(int number);
  void press(const Input& input);
  void release(const Input& input);

  int _finger = 0;  // that has hold of the places
  std::unique_ptr<Busy::Guard> _tabs;
};

}  // namespace avatar
