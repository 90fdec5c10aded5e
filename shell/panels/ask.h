#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationContext.h"
#include "engine/Values.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Element.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"
#include "shell/panels/Message.h"
#include "shell/screens/ScreenRegistration.h"

namespace shell {

struct Words {  // a text of the table, in the language of whoever reads it, or one that somebody else has written
  Words() = default;
  Words(std::string textKey, TextArguments with = {}, std::string around = {}, std::string as = "message")  // NOLINT
      : key(std::move(textKey)), arguments(std::move(with)), within(std::move(around)), name(std::move(as)) {}
  Words(const char* textKey) : key(textKey) {}  // NOLINT
  static Words asTheyStand(std::string words) {
    Words made;
    made.given = std::move(words);
    return made;
  }
  std::string key;
  std::string given;  // in place of the table's
  TextArguments arguments;
  std::string within;  // another text around it
  std::string name;    // what it is called there
};

enum class PanelLook : std::uint8_t {
  Band,     // over the middle: a picture at the left, words and buttons at the right
  SideBar,  // at the right edge: a list of buttons, or a text without any
  Waiting,  // a shade with a spinner
};

struct PanelContent {
  Words title = {}, text = {};
  Words amount = {};  // under the title, large
  std::string amountIcon = {};
  Color amountColor = colors::TEXT;
  std::vector<Words> buttons = {};
  int firstButton = 0;  // selected at first
  double pause = 0.3;   // in seconds: a press answers only after so long without another
  std::string picture = {};
  Vector2 pictureSize = {416, 416};
  Color pictureGround = Color({}, 1);        // behind it, 576x642; at first there is none
  vuxel::Element details = {}, corner = {};  // of a band: between text and buttons, and below it at the left
  PanelLook look = PanelLook::Band;
  Level level = Level::Panel;
  std::optional<Sound> sound = Sound::OverlayOpen;
  const Message* message = nullptr;  // that it tells: counted
  analytics::Fields report = {{"WidgetName", "BaseOverlay"}};
};

// Opens a panel over the screen: the number of the pressed button. Nothing when the panel went without one, by B or by
// whatever closes screens.
//
//   if (co_await ask(store, {.title = "Shell.UnlinkTitle", .buttons = {"Shell.ConfirmWord"}}) == 0) ...
Promise<std::optional<int>> ask(kelta::Store& store, PanelContent content);

// A panel that only its opener closes, by letting this go. It has no buttons, and B does nothing.
[[nodiscard]] std::shared_ptr<void> showPanel(kelta::Store& store, PanelContent content);
[[nodiscard]] std::shared_ptr<void> showWaiting(kelta::Store& store);  // a shade with a spinner
// The same, or another panel, until the work has ended, in whatever way. False: somebody has left by B, and it goes on
// without them.
Promise<bool> waitFor(kelta::Store& store, Promise<Done> work, std::optional<PanelContent> panel = {});

// Lets the person fit the picture to the television: true once they have accepted it.
Promise<bool> adjustEdges(kelta::Store& store);

}  // namespace shell
