#include "app/frame/Pages.h"
#include "app/overlay/CentralOverlay.h"
#include "avatar/trading/LeavePrompts.h"
#include "avatar/trading/Prompts.h"
#include "avatar/trading/ResellersPage.h"
#include "avatar/trading/SalePrompts.h"
#include "avatar/trading/SellPage.h"

namespace app {

using vuxel::make, vuxel::nothing, vuxel::Element;

namespace {

const PageEntry RESELLERS(AppPage::ResellersPage, [](const PageInfo& page) {
  const auto item = ItemId::fromText(page.detail);
  return item ? make<avatar::ResellersPage>({.item = AssetId(item->id)}) : nothing;
});
const PageEntry SELLING(AppPage::SellItemPage, [](const PageInfo& page) {
  const auto item = ItemId::fromText(page.detail);
  return item ? make<avatar::SellPage>({.item = AssetId(item->id)}) : nothing;
});

const OverlayEntry PURCHASE(OverlayType::PurchaseCatalogItem, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto offer = as<avatar::Offer>(arguments);
  return offer ? make<avatar::PurchasePrompt>({.offer = offer}) : nothing;
});
const OverlayEntry SHORTFALL(OverlayType::InsufficentTokkaPrompt, Backdrop::Dimmed,
                             [](const Shared<Arguments>&) { return make<avatar::ShortfallPrompt>({}); });
const OverlayEntry SALE(OverlayType::SellItemPrompt, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto copy = as<avatar::SaleArguments>(arguments);
  return copy ? make<avatar::SellPrompt>({.asked = copy}) : nothing;
});
const OverlayEntry END_OF_SALE(OverlayType::RemoveCurrentlySellingItemPrompt, Backdrop::Dimmed,
                               [](const Shared<Arguments>& arguments) {
                                 const auto copy = as<avatar::SaleArguments>(arguments);
                                 return copy ? make<avatar::TakeOffSalePrompt>({.asked = copy}) : nothing;
                               });
const OverlayEntry LEAVE(OverlayType::LeaveCatalogToAvatarPrompt, Backdrop::Dimmed,
                         [](const Shared<Arguments>& arguments) {
                           const auto asked = as<avatar::LeaveCatalogArguments>(arguments);
                           return asked ? make<avatar::LeaveCatalogPrompt>({.asked = asked}) : nothing;
                         });
const OverlayEntry MEMBERS_ONLY(OverlayType::PremiumSellOnlyPrompt, Backdrop::Dimmed,
                                [](const Shared<Arguments>&) { return make<avatar::PremiumSellOnlyPrompt>({}); });

}  // namespace

}  // namespace app
