#include "avatar/trading/LeavePrompts.h"

#include "avatar/frame/Question.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/wardrobe/EditorRules.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/thunks.h"

namespace avatar {

using namespace vuxel;

namespace {

// Where the redesigned editor lists it; the category that is open there if it does not.
PagePlace placeOf(const kelta::State& state, const ItemId& id) {
  const Shared<CatalogItem> item = state[slices::CatalogItems].get(id);
  std::optional<PagePlace> place;
  if (id.type == ItemType::Bundle) {
    const bool isSorted = flags::IsUniCatalogRedirectOwnedBundleToCorrectCategoryEnabled();
    const std::optional<BundleType> type = !isSorted ? BundleType::BodyParts : item ? item->bundleType : std::nullopt;
    if (type) place = placeOf(PageTable::Redesigned, *type);
  } else if (item && item->assetType) {
    place = placeOf(PageTable::Redesigned, *item->assetType);
  }
  return place.value_or(PagePlace{openPlace(state, PageTable::Redesigned).category, 0});
}

}  // namespace

void LeaveCatalogPrompt::leave() const {
  kelta::Store& store = service<kelta::Store>();
  events::Stream stream = service<Analytics>().EventStream;
  thunks::CloseCentralOverlay(store);
  if (runningEditor() == Editor::Redesigned)
    thunks::OpenCategory(store, stream, PageTable::Redesigned, placeOf(store.state(), props.asked->item));
  thunks::NavigateToRoute(store, makeRoute({{.name = AppPage::AvatarEditor}}));
  events::CatalogEvents::Customize(stream);
}

Element LeaveCatalogPrompt::render() {
  return make<Question>({.title = text("Feature.Catalog.Action.Customize"),
                         .message = text("Feature.Catalog.Label.ShopToAvatarPage"),
                         .confirm = text("Feature.Catalog.Action.Customize"),
                         .onConfirm = [this] { leave(); }});
}

Element PremiumSellOnlyPrompt::render() {
  const auto upgrade = [this] {
    dispatch(thunks::CloseCentralOverlay);
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PatronGuild});
  };
  return make<Question>({.title = text("Feature.Catalog.Heading.PremiumOnly"),
                         .message = text("Feature.Catalog.Label.SellPageUpsell"),
                         .confirm = text("Feature.Catalog.Action.Upgrade"),
                         .onConfirm = upgrade});
}

}  // namespace avatar
