#include "shell/packages/PackageTile.h"

#include <algorithm>

#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/text/StringUtilities.h"
#include "shell/elements/Tile.h"
#include "shell/look/groupDigits.h"
#include "shell/pictures/Picture.h"

namespace shell {

using namespace vuxel;

namespace {

bool isOnSale(const AssetId& id) {
  const std::string ids = flags::XboxSaleAvatarPackageIds();
  const auto number = toNumber<std::int64_t>(id);
  return number && std::ranges::any_of(split(ids, ";"), [&](std::string_view one) {
           return toNumber<std::int64_t>(StringTrim(one)) == number;
         });
}

std::string priceOf(const Package& package) {
  if (!package.price) return {};
  return *package.price == 0 ? text("Shell.FreeWord") : "T$ " + groupDigits(std::to_string(*package.price));
}

Element label(const std::string& words, const Color& background, const Color& color) {
  if (words.empty()) return nothing;
  return TextLabel({look(type::LEAST, color), Text = words, BackgroundColor = background, Size = {0, 36},
                    FitContent = Axis::X, Padding = {14, 0}});
}

}  // namespace

Promise<Done> PackageTile::follow(bool isSelected) {
  constexpr double REST = 0.17;
  const auto turn = _selections.begin();
  if (isSelected) co_await wait(REST);
  if (turn.isCurrent()) setState(&PackageTileState::isLit, isSelected);
  co_return Done{};
}

Element PackageTile::render() {
  const Package& package = *props.package;
  const auto light =
      _light.to(props.isOwned || state.isLit ? 1 : 0).map([](double now) { return Color(now, now, now); });
  const Element labels =
      Column({Gap = 0, Size = {0, 72}, FitContent = Axis::X, HorizontalAlignment = Align::End, At = {WHOLE - 6, 6}},
             {{"Price", label(priceOf(package), colors::TEXT, colors::SELECTED_TEXT)},
              {"Sale", isOnSale(package.id) ? label(text("Shell.SaleWord"), colors::PLAY, colors::TEXT) : nothing}});
  return make<Tile>(
      {.caption = package.shortName(),
       .color = props.isOwned ? colors::OWNED_TILE : colors::TILE,
       .onPress = [this] { props.onPress(props.package->id); },
       .onSelect = [this](bool isSelected) { run(follow(isSelected)); },
       .attributes = props.attributes,
       .children = {{"Picture", make<Picture>({.picture = {PictureKind::Address, package.picture()},
                                               .image = {ImageColor = light}})},
                    {"Worn",
                     props.isWorn
                         ? ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/EquippedOverlay.png", Size = WHOLE})
                         : nothing},
                    {"Labels", props.isOwned ? nothing : labels}}});
}

}  // namespace shell
