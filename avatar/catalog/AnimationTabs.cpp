#include "avatar/catalog/AnimationTabs.h"

#include <algorithm>

#include "avatar/pages/Category.h"
#include "avatar/wardrobe/actions.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void AnimationTabs::mapState(const kelta::State& store, Props& props) {
  const Shared<CatalogItem> bundle = store[slices::CatalogItems].get(props.bundle);
  if (!bundle || !bundle->content) return;
  std::map<AssetType, AssetId> animations;
  for (const ItemId& part : *bundle->content) {
    if (part.type != ItemType::Asset) continue;
    const Shared<CatalogItem> asset = store[slices::CatalogItems].get(part);
    if (asset && asset->assetType)
      animations.emplace(*asset->assetType, part.id);
    else
      props.unknown.emplace_back(part.id);
  }
  const auto place = placeOf(PageTable::Redesigned, BundleType::AvatarAnimations);
  if (!props.unknown.empty() || !place) return;
  for (const Category& tab : categoryAt(PageTable::Redesigned, *place).tabs) {
    const auto found = tab.assetType ? animations.find(*tab.assetType) : animations.end();
    if (found != animations.end()) props.previews.push_back({tab.title, found->second});
  }
}

void AnimationTabs::begin(const Props& previous) {
  for (const AssetId& asset : props.unknown) {
    if (std::ranges::find(previous.unknown, asset) == previous.unknown.end())
      (void)thunks::FetchItemData(service<Session>(), asset);
  }
  if (previous.previews.empty() && !props.previews.empty()) run(play());
}

void AnimationTabs::didUpdate(const Props& previous, const AnimationTabsState&) { begin(previous); }
void AnimationTabs::willUnmount() { dispatch(actions::SetAnimationPreview{}); }

void AnimationTabs::show(std::size_t index) {
  setState(&AnimationTabsState::shown, index);
  dispatch(actions::SetAnimationPreview{props.previews[index].animation});
}

Promise<Done> AnimationTabs::play() {
  constexpr double PREVIEW_TIME = 2;
  for (std::size_t index = 0; !props.previews.empty(); ++index) {
    show(index % props.previews.size());
    co_await wait(PREVIEW_TIME);
  }
  co_return Done{};
}

Element AnimationTabs::render() {
  constexpr double BARS = 14, BAR = 6, LABEL = 20, GAP = 4, BORDER = 2;  // of the selected card below
  if (state.shown >= props.previews.size()) return nothing;
  const Length width = (1 / static_cast<double>(props.previews.size())) * WHOLE;
  const Color& ink = theme().IconEmphasis;
  Children bars;
  for (std::size_t i = 0; i < props.previews.size(); ++i) {
    const Element bar =
        Frame({Size = {WHOLE - GAP, BAR}, At = HALF, BackgroundColor = Color(ink, i == state.shown ? 0 : 0.75)});
    bars.push_back({std::to_string(i), Frame({Size = {width, WHOLE}}, {{"Bar", bar}})});
  }
  const Element label = TextLabel({fittingLook(font().SubHeader1, theme().TextEmphasis), MinTextSize = 10,
                                   Text = text(props.previews[state.shown].title), Size = {WHOLE - 2 * GAP, LABEL},
                                   Position = {GAP, BARS}, TextXAlignment = Align::Start});
  return Frame({Position = BORDER, Size = {WHOLE - 2 * BORDER, BARS + LABEL},
                BackgroundColor = Color(theme().BackgroundDefault, 0.3)},
               {{"Bars", Row({Size = {WHOLE, BARS}}, std::move(bars))}, {"Label", label}});
}

}  // namespace avatar
