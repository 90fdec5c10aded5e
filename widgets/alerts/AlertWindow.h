#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace widgets {

constexpr double ALERT_TITLE_SIZE = 25;

struct AlertWindowProps {
  double containerWidth = 10000;  // as if what it stands in were no wider
  std::string titleText = {};
  double titleTextSize = ALERT_TITLE_SIZE;
  std::string messageText = {};
  Align messageTextAlignment = Align::Center;
  vuxel::Element content = {};  // in place of the message
  std::string confirmButtonText = {};
  Callback<void()> onConfirm = {};
  bool canConfirm = true;     // off: the button looks disabled and does nothing
  bool isConfirming = false;  // what was confirmed is under way: the button waits, too
  bool hasCancelButton = false;
  std::string cancelButtonText = {};  // without one it says that it cancels
  Callback<void()> onCancel = {};
  Vector2 screen = {};  // from the store
  bool operator==(const AlertWindowProps&) const = default;
};

// A question or a message in the middle of what it stands in. Its owner darkens what lies behind, and takes it away.
// What is too long for the room that a keyboard leaves scrolls, so that the buttons can always be reached.
class AlertWindow : public vuxel::Component<AlertWindowProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  vuxel::Element render() override;
  vuxel::Element renderButtons();
  double maximumWidth() const;
};

// What it is about, with a line below.
vuxel::Element AlertTitle(const std::string& words, double textSize = ALERT_TITLE_SIZE);

}  // namespace widgets
