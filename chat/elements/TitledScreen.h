#pragma once

#include <string>

#include "chat/records/DialogType.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct TitledScreenProps {
  std::string title = {};
  bool isGroup = false;  // a sign before the title says so
  bool hasBackButton = true;
  Callback<void()> onBack = {};  // without one the button leads back to the screen below
  vuxel::Element leading = {};   // in the place of that button
  vuxel::Children buttons = {};  // at the right end of the bar: `HeaderButton`, `HeaderTextButton`
  vuxel::Element bar = {};       // in place of all these
  vuxel::Element drawer = {};    // between the bar and the content, as high as it is
  vuxel::Element content = {};   // fills the rest
  Color background = {Color(), 1};
  // From the store.
  double statusBarHeight = 0;
  bool isConnected = true, isAndroid = false;
  bool operator==(const TitledScreenProps&) const = default;
};

// A screen of the chat: the bar with its title, the way back and its buttons, and the content below. While the
// connection is lost, a line under the bar says so.
class TitledScreen : public vuxel::Component<TitledScreenProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderBar(bool isWindow);
  void goBack() const;

  vello::Animated _notice;                  // how far it is open
  vuxel::Binding<double> _headerHeight{0};  // with all that is open below the bar
  vuxel::Binding<Vector2> _widths{{}};      // of the bar, and of its buttons
};

// What stands in the bar. The one that leads to more about the screen is smaller: it stands beside title and pictures.
vuxel::Element HeaderButton(const std::string& icon, Callback<void()> onActivated);
vuxel::Element InfoButton(Callback<void()> onActivated);
vuxel::Element HeaderTextButton(const std::string& text, bool isEnabled, Callback<void()> onActivated);

}  // namespace chat
