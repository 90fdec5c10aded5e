#include "avatar/catalog/ItemMenu.h"

#include "avatar/pages/slices.h"
#include "common/account/slices.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Features.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/slices.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/menus/ContextualListMenu.h"

namespace avatar {

using namespace vuxel;

void ItemMenu::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  if (const bool* const isFavorited = store[slices::CatalogFavorites].find(props.item))
    props.isFavorited = *isFavorited;
  props.isInEditor = tableOnTop(store) == runningTable();
}

void ItemMenu::open(const Object& button) {
  if (!props.isFavorited) (void)thunks::GetFavorite(service<Session>(), props.item);
  setState(&ItemMenuState::button, widgets::anchorAt(button));
}

void ItemMenu::favorite() const {
  if (props.isFavorited) (void)thunks::SetFavorite(service<Session>(), props.item, !*props.isFavorited);
}

void ItemMenu::sell() {
  close();
  const kelta::State state = service<kelta::Store>().state();
  const Shared<User> user = state[slices::Users].get(state[slices::LocalUserId]);
  const bool isMember = !user || user->membership != 0;
  if (flags::IsUniCatalogPremiumUpsellModalEnabled() && !isMember)
    return dispatch(actions::SetCentralOverlay{OverlayType::PremiumSellOnlyPrompt});
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::SellItemPage, .detail = props.item.text()});
}

Element ItemMenu::render() {
  return ImageButton({Size = WHOLE, buttonStroke(theme().SecondaryDefault),
                      Activated = [this](Object& button, const Input&) { open(button); }},
                     {{"Icon", ImageLabel({Size = 37, At = HALF, Image = "UniApp/icons/GameDetails/more",
                                           ImageColor = theme().IconEmphasis})},
                      {"Menu", state.button ? renderMenu() : nothing}});
}

Element ItemMenu::renderMenu() {
  constexpr const char* PLATFORM = "1";
  const bool isFavorited = props.isFavorited == true;
  const bool canBeReported = props.item.type == ItemType::Asset && props.known && props.known->creator.id != PLATFORM;
  std::vector<widgets::PickerItem> items;
  if (props.known && props.known->isOwned && !props.isInEditor) {
    items.push_back({text("Feature.Catalog.Action.Customize"), "UniApp/icons/menu/avatar_on", [this] {
                       close();
                       dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::AvatarEditor});
                     }});
  }
  items.push_back({text(isFavorited ? "Feature.Catalog.Action.RemoveFavorite" : "Feature.Catalog.Action.Favorite"),
                   isFavorited ? "UniApp/icons/actions_favoriteOn" : "UniApp/icons/actions_favoriteOff",
                   [this] { favorite(); }});
  if (props.known && props.known->isOwned && props.known->isResellable())
    items.push_back({text("Feature.Catalog.Action.Sell"), "UniApp/icons/menu/menu_shop", [this] { sell(); }});
  if (canBeReported) {
    items.push_back({text("Feature.Catalog.Action.Report"), "UniApp/icons/GameDetails/feedback", [this] {
                       close();
                       dispatch(thunks::NavigateDown, webPage(ItemUrlPatterns::report(AssetId(props.item.id)),
                                                              "Feature.Catalog.Action.Report"));
                     }});
  }
  return make<widgets::ContextualListMenu>(
      {.items = std::move(items), .anchor = *state.button, .onCancel = [this] { close(); }});
}

}  // namespace avatar
