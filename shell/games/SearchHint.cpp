#include "shell/games/SearchHint.h"

#include "common/localization/LocalizationProvider.h"
#include "common/text/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/elements/ButtonHint.h"

namespace shell {

Promise<Done> SearchHint::ask(std::string title) {
  const auto bridge = engine::current().host().console.bridge;
  if (!bridge) co_return Done{};
  const std::string typed = co_await bridge->keyboard({.title = std::move(title), .text = props.words});
  const std::string words = TextUtility::SpaceNormalize(typed);
  if (!words.empty() && words != props.words) props.onSearch(words);
  co_return Done{};
}

vuxel::Element SearchHint::render() {
  return vuxel::make<ButtonHint>({.text = text("Shell.SearchWord"),
                                  .onPress = [this, title = text("Shell.SearchGamesPhrase")] { run(ask(title)); },
                                  .attributes = props.attributes});
}

}  // namespace shell
