#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationContext.h"
#include "engine/Values.h"
#include "packages/kelta/Store.h"
#include "shell/screens/ScreenRegistration.h"

namespace shell {

struct Words {  // a text of the table, in the language of whoever reads it
  Words() = default;
  Words(std::string textKey, TextArguments with = {})
      : key(std::move(textKey)), arguments(std::move(with)) {}  // NOLINT
  Words(const char* textKey) : key(textKey) {}                  // NOLINT
  std::string key;
  TextArguments arguments;
};

// A panel over the screen: a picture at the left, words and buttons at the right.
struct PanelContent {
  Words title = {}, text = {};
  std::vector<Words> buttons = {};
  std::string picture = {};
  Vector2 pictureSize = {416, 416};
  Level level = Level::Panel;
  analytics::Fields report = {{"WidgetName", "BaseOverlay"}};
};

// The number of the pressed button. Nothing when the panel went without one, by B or by whatever closes screens.
Promise<std::optional<int>> ask(kelta::Store& store, PanelContent content);

}  // namespace shell
