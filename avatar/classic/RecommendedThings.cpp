#include "avatar/classic/RecommendedThings.h"

#include "avatar/classic/ThingCard.h"
#include "avatar/wardrobe/cardPicture.h"
#include "avatar/wardrobe/thunks.h"
#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"

namespace avatar {

using namespace vuxel;

void RecommendedThings::mapState(const kelta::State& store, Props& props) {
  props.hasShop = !engine::current().host().device.isTenFoot();
  const auto kind = categoryAt(PageTable::Classic, props.place).assetType;
  if (!kind) return;
  props.items = store[slices::RecommendedItems].get(*kind);
  props.status = thunks::GetRecommendedItems.GetFetchingStatus(store, *kind);
}

void RecommendedThings::didMount() {
  const Category& category = categoryAt(PageTable::Classic, props.place);
  const bool isMissing = props.status == RetrievalStatus::NotStarted || props.status == RetrievalStatus::Failed;
  if (props.hasOwn && isMissing && category.assetType && !category.shopUrl.empty())
    run(thunks::GetRecommendedItems(service<Session>(), *category.assetType));
}

void RecommendedThings::open(const std::string& path) const {
  dispatch(thunks::NavigateDown, webPage(Url().WWW_URL + path, "CommonUI.Features.Label.Catalog"));
}

Element RecommendedThings::renderShopButton(const char* label, const Attributes& place) const {
  if (!props.hasShop) return nothing;
  const std::string& url = categoryAt(PageTable::Classic, props.place).shopUrl;
  const std::string path = url.empty() ? "catalog" : url.substr(1);
  const Element words = TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), Text = text(label),
                                   FitContent = Axis::XY, Padding = {12, 8}});
  return ImageButton({Size = 0, FitContent = Axis::XY, buttonStroke(theme().SecondaryDefault), place,
                      Activated = [this, path] { open(path); }},
                     {{"Words", words}});
}

Element RecommendedThings::render() {
  constexpr double MARGIN = 12, GAP = 8;
  if (!props.hasOwn) return renderShopButton("Feature.Avatar.Action.ShopInCatalog", {At = HALF});
  if (categoryAt(PageTable::Classic, props.place).shopUrl.empty()) return nothing;
  const double side = uikivo::makeCustomMetricsGetter(4, 84)(props.width - 2 * MARGIN, GAP).itemWidth;
  const auto card = [this](std::size_t index) {
    const ItemId item = props.items[index];
    const auto press = [this, item] { open("catalog/" + item.id); };
    return Child{item.text(), make<ThingCard>({.picture = cardPicture(item), .onActivated = press})};
  };
  const Element title = TextLabel({textLook(font().Header2, theme().TextEmphasis), Size = WHOLE,
                                   Text = text("Feature.Avatar.Heading.Recommended"), TextXAlignment = Align::Start});
  return Column({Padding = MARGIN, Gap = GAP},
                {{"Head", Frame({Size = {WHOLE, 32}},
                                {{"Title", title},
                                 {"Shop", renderShopButton("Feature.Avatar.Action.ShopNow", {At = {WHOLE, HALF}})}})},
                 {"Items", make<widgets::GridView>({.count = props.items.size(),
                                                    .renderItem = card,
                                                    .itemSize = {side, side},
                                                    .gap = {GAP, GAP},
                                                    .attributes = {HorizontalAlignment = Align::Start}})}});
}

}  // namespace avatar
