#include "avatar/frame/TokkaBalance.h"

#include "common/account/Tokka.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/configuration/Flags.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void TokkaBalance::mapState(const kelta::State& store, Props& props) {
  props.userId = store[slices::LocalUserId];
  if (const double* const balance = store[slices::UserTokka].find(props.userId)) props.balance = *balance;
  props.isTurned = orientationOf(store[slices::ScreenSize]) == DeviceOrientationMode::Landscape;
  props.page = getCurrentPage(store).name;
}

void TokkaBalance::didUpdate(const Props& previous, const NoState&) {
  const bool isDue = props.page == AppPage::Catalog || previous.page == AppPage::PurchaseTokka ||
                     (props.page == AppPage::AvatarEditor && !props.balance);
  if (props.userId != previous.userId || (isDue && props.page != previous.page)) fetch();
}

void TokkaBalance::fetch() {
  if (!props.userId.empty()) (void)thunks::ApiFetchEconomyCurrency(service<Session>());
}

Element TokkaBalance::render() {
  constexpr double GAP = 4, BESIDE = 8, ABOVE = 6, MARGIN = 12, TURNED_MARGIN = 30;
  const bool isOriginal = flags::GetFFlagUniAppUseOriginalTokkaIcon();
  const double icon = isOriginal ? 24 : 16;
  const std::string shown =
      props.balance ? NumberLocalization::abbreviate(*props.balance, localization().GetLocale()) : "-";
  const auto buy = [this] { dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PurchaseTokka}); };
  const Element sign =
      isOriginal ? ImageLabel({Size = icon, Image = "UniApp/icons/ic-TOKKA", ImageColor = theme().TextDefault})
                 : ImageLabel({Size = icon, Image = "UniApp/icons/common/tokka_color_small"});
  const Element number =
      TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), Text = shown, FitContent = Axis::XY});
  return ImageButton(
      {buttonFill(theme().BackgroundDefault), Size = {0, icon + 2 * ABOVE}, FitContent = Axis::X,
       At = {WHOLE - MARGIN, props.isTurned && !props.isBelowBar ? TURNED_MARGIN : MARGIN}, Activated = buy},
      {{"Border", ImageLabel({Size = WHOLE, buttonStroke(theme().Divider)})},
       {"Row", Row({Size = {0, WHOLE}, FitContent = Axis::X, Gap = GAP, Padding = {BESIDE, 0},
                    VerticalAlignment = Align::Center},
                   {{"Sign", sign}, {"Balance", number}})}});
}

}  // namespace avatar
