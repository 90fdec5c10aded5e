#include "shell/account/StatusLabels.h"

#include "common/account/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/look/Look.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

void StatusLabels::mapState(const kelta::State& store, Props& props) {
  props.isUnder13.reset();
  if (!store[slices::LocalUserId].empty() && !isOpen(store, Screen::AvatarEditor))
    props.isUnder13 = store[slices::IsLocalUserUnder13];
}

Promise<Done> StatusLabels::askForSite() {
  const auto bridge = engine::current().host().console.bridge;
  if (bridge) setState(&StatusLabelsState::siteInfo, co_await bridge->siteInfo());
  co_return Done{};
}

Element StatusLabels::render() {
  const Vector2 safe = TITLE_SAFE.size();
  const auto label = [](const Type& type, const std::string& words, Length2 corner) {
    return TextLabel({look(type, colors::TEXT), Text = words, FitContent = Axis::XY, At = corner});
  };
  const std::string age = !props.isUnder13   ? ""
                          : *props.isUnder13 ? text("Shell.AccountUnder13Phrase")
                                             : text("Shell.AccountOver13Phrase");
  return Frame(
      {Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y}, Size = {safe.x, safe.y}},
      {{"AccountAge", label(type::LEAST, age, {WHOLE, 0})}, {"Site", label(type::TEXT, state.siteInfo, {0, WHOLE})}});
}

}  // namespace shell
