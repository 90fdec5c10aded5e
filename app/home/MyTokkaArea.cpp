#include "app/home/MyTokkaArea.h"

#include "common/account/Tokka.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/slices.h"
#include "common/style/Colors.h"

namespace app {

using namespace vuxel;

void MyTokkaArea::mapState(const kelta::State& store, Props& props) {
  props.localUserId = store[slices::LocalUserId];
  if (const double* const balance = store[slices::UserTokka].find(props.localUserId)) props.balance = *balance;
  props.isOnHome = getCurrentPage(store).name == AppPage::Home;
}

void MyTokkaArea::didUpdate(const Props& previous, const NoState&) {
  if (props.localUserId != previous.localUserId || (props.isOnHome && !previous.isOnHome)) fetch();
}

void MyTokkaArea::fetch() const {
  if (!props.localUserId.empty()) (void)thunks::ApiFetchEconomyCurrency(service<Session>());
}

Element MyTokkaArea::render() {
  const std::string amount =
      props.balance ? NumberLocalization::localize(*props.balance, localization().GetLocale()) : "-";
  return Row({Size = {WHOLE, 60}, Gap = 10, HorizontalAlignment = Align::End, VerticalAlignment = Align::Center,
              props.attributes},
             {{"Icon", ImageLabel({Size = 26, Image = std::string(Constants::TokkaIcon())})},
              {"Amount", TextLabel({Font = FontFace{.weight = FontWeight::Bold}, TextSize = 28,
                                    TextColor = Colors::White, Text = amount, FitContent = Axis::XY})}});
}

}  // namespace app
