#include "app/frame/Pages.h"
#include "app/sign_in/DisclaimerLinks.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "common/account/EventStreamConstants.h"
#include "common/account/actions.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/buttons/GenericTextButton.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

struct LandingPageProps {
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const LandingPageProps&) const = default;
};

// Where whoever is not signed in begins.
class LandingPage : public Component<LandingPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

 private:
  void open(AppPage page, std::string_view button) {
    events::buttonClick(service<Analytics>().EventStream, words::Context::LandingScreen, button);
    dispatch(thunks::NavigateDown, PageInfo{.name = page});
  }
  void signUp() {
    dispatch(actions::SetSignUpUsername{});  // it may be somebody else's turn
    if (flags::UniAppEnableSinglePageSignUpDev()) return open(AppPage::SinglePageSignUp, words::Button::SignUp);
    if (flags::GetFFlagPrefetchCharacterInfoForSignUp())
      (void)dispatch(thunks::FetchSignUpBundles, service<Networking>());
    open(AppPage::Birthday, words::Button::SignUp);
  }

  Element render() override {
    const auto button = [](AppTheme::Button look, const char* key, Callback<void()> onActivated) {
      return make<widgets::GenericTextButton>({.themeSettings = look,
                                               .text = text(key),
                                               .onActivated = std::move(onActivated),
                                               .attributes = {Size = {WHOLE, 48}}});
    };
    const Element choices = Column(
        {Size = {WHOLE - 40, 0}, FitContent = Axis::Y, MaxSize = {360, 10000}, Gap = 20, Padding = {0, 0, 0, 36},
         HorizontalAlignment = Align::Center},
        {{"SignUp",
          button(widgets::SystemPrimaryButtonRetheme(), "Authentication.SignUp.Label.SignUp", [this] { signUp(); })},
         {"LogIn", button(widgets::SecondaryButtonRetheme(), "Authentication.Login.Action.LogInCapitalized",
                          [this] { open(AppPage::Login, words::Button::LogIn); })},
         {"Links", DisclaimerLinks()}});
    return make<LogoWithContentsLayout>(
        {.isAtBottom = props.formFactor == FormFactor::COMPACT, .contents = choices, .hasTopButton = false});
  }
};

const PageEntry LANDING(AppPage::Landing, [](const PageInfo&) { return InTheme("dark", make<LandingPage>({})); });

}  // namespace

}  // namespace app
