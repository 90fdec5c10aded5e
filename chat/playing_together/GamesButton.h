#pragma once

#include "chat/records/Conversation.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GamesButtonProps {
  Shared<Conversation> conversation = {};
  bool isOpen = false;  // the drawer: it hangs from this button
  Callback<void()> onActivated = {};
  PlaceId placeId = {};  // from the store
  bool operator==(const GamesButtonProps&) const = default;
};

// Opens and closes the GameDrawer. In the bar of a conversation it shows the drawer's first game; without one it is not
// there.
class GamesButton : public vuxel::Component<GamesButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  void activate() const;
};

}  // namespace chat
