#include "app/prompts/PremiumMigrationNotice.h"

#include "app/overlay/CentralOverlay.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/thunks.h"
#include "widgets/alerts/AlertWindow.h"

namespace app {

using namespace vuxel;

namespace {

struct PremiumMigrationNoticeProps {
  double tokkaGranted = 0;
  bool operator==(const PremiumMigrationNoticeProps&) const = default;
};

class PremiumMigrationNotice : public Component<PremiumMigrationNoticeProps> {
  Element render() override {
    const auto confirm = [this] {
      dispatch(thunks::CloseCentralOverlay);
      dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PatronGuild});
    };
    const char* const body = flags::IsTokkaHexIconEnabled() ? "Feature.PremiumMigration.Description.BodyV2"
                                                            : "Feature.PremiumMigration.Description.Body";
    return make<widgets::AlertWindow>({.titleText = text("Feature.PremiumMigration.Heading.Title"),
                                       .titleTextSize = 22,
                                       .messageText = text(body, {{"tokkaAmount", props.tokkaGranted}}),
                                       .messageTextAlignment = Align::Start,
                                       .confirmButtonText = text("CommonUI.Messages.Action.OK"),
                                       .onConfirm = confirm});
  }
};

const OverlayEntry PREMIUM_MIGRATION_NOTICE(OverlayType::PremiumMigrationNotice, Backdrop::DimmedProgram,
                                            [](const Shared<Arguments>& arguments) {
                                              const auto given = as<PremiumMigrationArguments>(arguments);
                                              return make<PremiumMigrationNotice>(
                                                  {.tokkaGranted = given ? given->tokkaGranted : 0});
                                            });

}  // namespace

}  // namespace app
