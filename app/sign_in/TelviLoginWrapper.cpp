#include "app/frame/Pages.h"
#include "app/sign_in/browserMessages.h"
#include "app/sign_in/thunks.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/toasts/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/texts/IconText.h"

namespace app {

using namespace vuxel;

namespace {

struct TelviLoginWrapperState {
  bool showingBrowser = true, hasAuthenticated = false;
  bool operator==(const TelviLoginWrapperState&) const = default;
};

// People sign in by another app, in a window of the host's.
class TelviLoginWrapper : public Component<NoState, TelviLoginWrapperState> {
  static engine::Browser& browser() { return engine::current().host().browser; }

  void didMount() override {
    listen(browser().closed, [this] { setState(&TelviLoginWrapperState::showingBrowser, false); });
    listen(browser().message,
           [this](const std::string& said, const std::string& origin) { hear(navigationAskedFor(said, origin)); });
    listen(browser().cookieCopied, [this] { run(enter()); });
    open();
  }
  void open() {
    browser().send(Json::record({{"command", "openTelviLogin"}}).dump());
    setState(&TelviLoginWrapperState::showingBrowser, true);
  }
  Promise<Done> enter() {
    _copies.drop();
    const auto arrival = dispatch(thunks::ArriveByCookie, service<Networking>());
    if (!(co_await dispatch(thunks::FetchDataWithErrorToasts<Done>, arrival).outcome()).isSuccess()) offerAgain();
    co_return Done{};
  }
  void offerAgain() {
    setState([](TelviLoginWrapperState& now) { now.showingBrowser = now.hasAuthenticated = false; });
  }
  void hear(const Json& params) {
    constexpr double LONGEST_COPY = 15;
    const auto feature = params["feature"].text();
    if (feature != "login" && feature != "signUp") return;
    browser().copyCookie();
    browser().close();
    setState(&TelviLoginWrapperState::hasAuthenticated, true);
    after(LONGEST_COPY, [this, copy = _copies.begin()] {
      if (copy.isCurrent()) offerAgain();  // it has not come
    });
  }

  Element render() override {
    const auto& look = appTheme().TelviButton;
    const Element button = widgets::FitImageTextButton(
        {.text = text("Authentication.Login.Action.TelviLogin"),
         .minWidth = 50,
         .maxWidth = 280,
         .horizontalPadding = 30,
         .textAttributes = {Font = look.Text.Font, TextColor = look.Text.Color, TextSize = look.TextSize},
         .attributes = {buttonFill(look.Background), At = HALF, Activated = [this] { open(); }}});
    const bool isWaiting = state.showingBrowser || state.hasAuthenticated;
    return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault},
                 {{"Content", isWaiting ? make<widgets::LoadingBar>({}) : button}});
  }

  Newest _copies;  // of the cookie
};

const PageEntry TELVI_LOGIN_WRAPPER(AppPage::TelviLoginWrapper, [](const PageInfo&) {
  return flags::TelviLoginEnabled() ? make<TelviLoginWrapper>({}) : nothing;
});

}  // namespace

}  // namespace app
