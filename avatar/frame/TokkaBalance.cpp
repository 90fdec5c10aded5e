#include "avatar/frame/TokkaBalance.h"

#include "common/account/Tokka.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void TokkaBalance::mapState(const kelta::State& store, Props& props) {
  props.userId = store[slices::LocalUserId];
  if (const double* const balance = store[slices::UserTokka].find(props.userId)) props.balance = *balance;
  props.isCatalogOnTop = getCurrentPage(store).name == AppPage::Catalog;
}

void TokkaBalance::didUpdate(const Props& previous, const NoState&) {
  if (props.userId != previous.userId || (props.isCatalogOnTop && !previous.isCatalogOnTop)) fetch();
}

void TokkaBalance::fetch() {
  if (!props.userId.empty()) (void)dispatch(thunks::ApiFetchEconomyCurrency, service<Networking>(), props.userId);
}

Element TokkaBalance::render() {
  constexpr double ICON = 16, GAP = 4, PADDING = 10;
  const std::string shown =
      props.balance ? NumberLocalization::abbreviate(*props.balance, localization().GetLocale()) : "-";
  const auto buy = [this] { dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PurchaseTokka}); };
  return ImageButton({buttonFill(theme().BackgroundDefault), Size = {0, ICON + 12}, FitContent = Axis::X,
                      At = {WHOLE - 12, 12}, Layout = Arrange::List, FillDirection = Axis::X, Gap = GAP,
                      Padding = {PADDING, 0}, VerticalAlignment = Align::Center, Activated = buy},
                     {{"Sign", ImageLabel({Size = ICON, Image = "UniApp/icons/common/tokka_color_small"})},
                      {"Balance", TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), Text = shown,
                                             FitContent = Axis::XY})}});
}

}  // namespace avatar
