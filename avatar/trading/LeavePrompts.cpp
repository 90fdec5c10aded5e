#include "avatar/trading/LeavePrompts.h"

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
#include "widgets/alerts/AlertDialog.h"

namespace avatar {

using namespace vuxel;

namespace {

// With a button that leads on, and one that doesn't.
Element question(const char* title, const char* body, const char* confirm, const Callback<void()>& onConfirm,
                 const Callback<void()>& onClose) {
  using widgets::AlertDialogProps;
  const auto act = [](const Callback<void()>& action) {
    return [action](const AlertDialogProps::Texts&, const AlertDialogProps::Checks&) {
      action();
      return false;
    };
  };
  return make<widgets::AlertDialog>(
      {.title = text(title),
       .bodyText = text(body),
       .buttons = {{{.text = text("Feature.Catalog.Action.Cancel"), .isSecondary = true, .onActivated = act({})},
                    {.text = text(confirm), .onActivated = act(onConfirm)}}},
       .onClose = onClose});
}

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
  if (runningEditor() == Editor::Redesigned)
    thunks::OpenCategory(store, stream, PageTable::Redesigned, placeOf(store.state(), props.asked->item));
  thunks::NavigateToRoute(store, makeRoute({{.name = AppPage::AvatarEditor}}));
  events::CatalogEvents::Customize(stream);
}

Element LeaveCatalogPrompt::render() {
  return question(
      "Feature.Catalog.Action.Customize", "Feature.Catalog.Label.ShopToAvatarPage", "Feature.Catalog.Action.Customize",
      [this] { leave(); }, [this] { dispatch(thunks::CloseCentralOverlay); });
}

Element PremiumSellOnlyPrompt::render() {
  return question(
      "Feature.Catalog.Heading.PremiumOnly", "Feature.Catalog.Label.SellPageUpsell", "Feature.Catalog.Action.Upgrade",
      [this] { dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PatronGuild}); },
      [this] { dispatch(thunks::CloseCentralOverlay); });
}

}  // namespace avatar
