#include "app/sign_in/CaptchaPage.h"

#include "app/frame/Pages.h"
#include "app/host_pages/NativePageWrapper.h"
#include "app/sign_in/browserMessages.h"
#include "common/account/slices.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/http/Url.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/toasts/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

namespace {

engine::Browser& browser() { return engine::current().host().browser; }

struct CaptchaPageProps {
  Shared<CaptchaArguments> captcha = {};
  bool isVisible = false;
  std::optional<int> displayOrder = 0;
  bool isBackDisabled = false;  // from the store
  bool operator==(const CaptchaPageProps&) const = default;
};

struct CaptchaPageState {
  bool isShown = false;  // its web page has something to show
  bool operator==(const CaptchaPageState&) const = default;
};

std::string addressOf(const CaptchaArguments& captcha) {
  const bool isLogin = captcha.captchaType == "login", returnsToken = flags::UsingNewCaptchaApi();
  std::string address = Url().WWW_URL + (isLogin ? "captcha/app/login" : "captcha/app/signup");
  QueryParameters query;
  if (returnsToken) query.emplace_back("hybrid-return-token", "1");
  if (isLogin) {
    query.emplace_back("credentialsType", captcha.cvalueType);
    query.emplace_back("credentialsValue", captcha.cvalue);
  }
  return query.empty() ? address : address + "?" + makeQueryString(query);
}

// The site's captcha in the host's web view. Tells how it ended once it is gone.
class CaptchaPage : public Component<CaptchaPageProps, CaptchaPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.isBackDisabled = store[slices::Navigation].backNavigationDisableCounter > 0;
  }

 private:
  UserId user() const { return service<kelta::Store>().state()[slices::LocalUserId]; }
  void didMount() override {
    _askedBy = user();
    if (props.captcha->backNavigationDisabledWhileLoading) _loading.emplace(service<kelta::Store>());
    listen(browser().closed, [this] { leave(); });
    listen(browser().message,
           [this](const std::string& said, const std::string& origin) { hear(navigationAskedFor(said, origin)); });
    const double limit = flags::CaptchaTimeout();
    if (limit > 0) after(limit, [this] { giveUp(); });
    browser().send(
        Json::record({{"command", "open"}, {"url", addressOf(*props.captcha)}, {"visible", false}, {"modal", true}})
            .dump());
  }
  void didUpdate(const Props&, const CaptchaPageState& previous) override {
    if (state.isShown == previous.isShown) return;
    browser().send(
        Json::record(
            {{"command", "config"}, {"visible", state.isShown}, {"backNavigationDisabled", props.isBackDisabled}})
            .dump());
  }
  void willUnmount() override {
    _loading.reset();
    browser().close();
    if (!_isSolved && user() == _askedBy) {  // else the host has led somebody in or out
      dispatch(thunks::ShowToast, ToastMessage{.toastType = ToastType::NetworkingError,
                                               .toastMessage = "Authentication.Login.Response.SomethingWentWrong"});
    }
    props.captcha->captchaCallback(_isSolved, _solved);
  }

  void leave() {
    _loading.reset();
    dispatch(thunks::NavigateBackFromNativePageWrapper);
  }
  void count(const char* end) const {
    service<Analytics>().Diag.reportCounter(std::string("CaptchaPageBrowserServiceWrapper_") + end, 1);
  }
  void giveUp() {
    if (_hasAnswered) return;
    count("Timeout");
    leave();
  }

  void hear(const Json& params) {
    _loading.reset();
    if (!params.isRecord()) return;
    _hasAnswered = true;
    count("NotTimeout");
    const auto feature = params["feature"].text();
    if (feature == JavascriptHybrid::Feature::CaptchaShown) setState(&CaptchaPageState::isShown, true);
    if (feature != JavascriptHybrid::Feature::CaptchaSuccess) return;
    _isSolved = true;
    const auto token = params["captchaData"]["captchaToken"].text();
    const auto provider = params["captchaData"]["captchaProvider"].text();
    if (flags::UsingNewCaptchaApi() && token && provider) _solved = CaptchaData{*token, *provider};
    leave();
  }

  // The web view lies over the app, which it darkens.
  Element render() override {
    return make<NativePageWrapper>({.isVisible = props.isVisible && state.isShown, .displayOrder = props.displayOrder});
  }

  std::optional<BackNavigationLock> _loading;  // until the web page says something
  UserId _askedBy;                             // "" while nobody is signed in
  bool _hasAnswered = false, _isSolved = false;
  std::optional<CaptchaData> _solved;
};

// The host's own captcha, which tells nobody how it went.
class HostCaptchaPage : public Component<CaptchaPageProps> {
  void willUnmount() override { props.captcha->captchaCallback(false, std::nullopt); }
  Element render() override {
    const Json asked = Json::record({{"captchaType", props.captcha->captchaType},
                                     {"cvalueType", props.captcha->cvalueType},
                                     {"cvalue", props.captcha->cvalue},
                                     {"animated", true}});
    return make<NativePageWrapper>({.isVisible = props.isVisible,
                                    .displayOrder = props.displayOrder,
                                    .notificationType = NotificationType::OPEN_CAPTCHA_VIEW,
                                    .notificationData = asked.dump()});
  }
};

const PageEntry CAPTCHA_NATIVE(AppPage::CaptchaNative, [](const PageInfo& page, const NavigationProps& navigation) {
  const auto captcha = as<CaptchaArguments>(page.extraProps);
  if (!captcha) return nothing;
  CaptchaPageProps props{
      .captcha = captcha, .isVisible = navigation.isVisible, .displayOrder = navigation.displayOrder};
  return flags::UsingBrowserServiceCaptcha() ? make<CaptchaPage>(std::move(props))
                                             : make<HostCaptchaPage>(std::move(props));
});

}  // namespace

CaptchaCallback whileThere(Owner& page, CaptchaCallback heard) {
  const auto ended = std::make_shared<Signal<bool, const std::optional<CaptchaData>&>>();
  page.listen(*ended, std::move(heard));
  return [ended](bool success, const std::optional<CaptchaData>& solved) { ended->fire(success, solved); };
}

}  // namespace app
