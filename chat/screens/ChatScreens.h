#pragma once

#include <vector>

#include "chat/records/DialogType.h"
#include "chat/records/Route.h"
#include "engine/host/Screen.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ChatScreensProps {
  bool isVisible = false;  // the app's page with the chat is before the person
  // From the store.
  std::vector<Shared<Route>> stack = {};  // the screens on each other, from the lowest
  FormFactor formFactor = FormFactor::UNKNOWN;
  Vector2 screenSize = {};
  bool isPageOnTop = false, isPaused = true, tabBarVisible = true;
  bool operator==(const ChatScreensProps&) const = default;
};

struct ChatScreensState {      // of the slide under way
  Shared<Route> leaving = {};  // no longer on the stack
  bool isMoving = false, isBack = false;
  bool operator==(const ChatScreensState&) const = default;
};

// The whole chat. Its screens follow the routes in the store: a phone shows one at a time, and they slide over each
// other; a tablet has the conversations at the left and the open one at the right. The device's back button leads back.
class ChatScreens : public vuxel::Component<ChatScreensProps, ChatScreensState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override { tellWhatIsShown(); }
  void willUpdate(const Props& next) override;
  void didUpdate(const Props&, const ChatScreensState&) override { tellWhatIsShown(); }
  vuxel::Element render() override;

  struct Placed {
    Shared<Route> route;
    DialogType type = DialogType::Centered;
    bool isOnTop = true, isHidden = false;
  };
  std::vector<Placed> placed() const;
  vuxel::Element renderScreen(const Placed& screen, const Attributes& slide);
  void arrived();
  void tellWhatIsShown() const;  // to the store
  void goBack() const;
  void setCovered(bool isCovered);
  bool isSeen() const { return props.isVisible && props.isPageOnTop && !_isCovered; }

  bool _isCovered = false;         // by a game, or a page of the host
  vuxel::Binding<double> _way{1};  // of the foremost screen: 0 beside the phone, 1 in its place
  vello::Motor _motor{1, [this](double way) { _way.set(way); }, [this] { arrived(); }};
};

}  // namespace chat
