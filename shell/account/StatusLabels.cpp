#include "shell/account/StatusLabels.h"

#include "common/account/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/look/Look.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

void StatusLabels::mapState(const kelta::State& store, Props& props) {
  const OpenScreens screens = store[slices::Screens];
  const bool isSeen = !screens.empty() && levelOf(*screens.front().route) == Level::Screen &&
                      !isOpen(store, Screen::AvatarEditor) && !isOpen(store, Screen::ScreenEdges);
  props.isUnder13.reset();
  if (isSeen && !store[slices::LocalUserId].empty()) props.isUnder13 = store[slices::IsLocalUserUnder13];
}

Promise<Done> StatusLabels::askForSite() {
  const auto bridge = engine::current().host().console.bridge;
  if (bridge) setState(&StatusLabelsState::siteInfo, co_await bridge->siteInfo());
  co_return Done{};
}

Element StatusLabels::render() {
  const Vector2 safe = TITLE_SAFE.size();
  const auto label = [](const std::string& words, const Attributes& place) {
    return TextLabel({look(type::LEAST, colors::TEXT), Text = words, FitContent = Axis::XY, place});
  };
  const std::string age = !props.isUnder13   ? ""
                          : *props.isUnder13 ? text("Shell.AccountUnder13Phrase")
                                             : text("Shell.AccountOver13Phrase");
  return Frame(
      {Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y}, Size = {safe.x, safe.y}},
      {{"AccountAge", label(age, {At = {WHOLE, 0}})},
       {"Site", label(state.siteInfo, {Position = {0, WHOLE + 4}})}});  // below what screens have in that corner
}

}  // namespace shell
