#include "app/frame/Pages.h"
#include "app/more/MoreList.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

namespace {

struct SettingsPageProps {
  int accountBadge = 0;  // from the store
  bool operator==(const SettingsPageProps&) const = default;
};

class SettingsPage : public Component<SettingsPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.accountBadge = store[slices::NotificationBadgeCounts].MorePageSettings;
  }

 private:
  Element render() override {
    MoreItems items = GetItemsInPage(AppPage::Settings).front();
    items.front().badgeCount = props.accountBadge;  // of the account's own tab
    return make<MorePageFrame>({.children = {{"Items", MoreList(items)}}});
  }
};

class AboutPage : public Component<NoState> {
  Element render() override {
    const bool isShort = flags::GetFFlagUniAppMorePagePolicyFix() && policy().getAboutPageType() != "About";
    const auto line = [](std::string shown, int order) {
      return TextLabel({textLook(font().Footer, theme().TextDefault), Text = std::move(shown), LayoutOrder = order,
                        Size = {WHOLE, 0}, FitContent = Axis::Y, TextWrap = true, Padding = {20, 0}});
    };
    const std::string version = engine::current().host().device.version();
    return make<MorePageFrame>(
        {.children = {
             {"Items", MoreList(GetItemsInPage(isShort ? AppPage::QxmAbout : AppPage::About).front())},
             {"Version", line(text("CommonUI.Features.Label.VersionWithNumber", {{"versionNumber", version}}), 2)}}});
  }
};

class TradesPage : public Component<NoState> {
  Element render() override {
    const Element welcome = TextLabel(
        {textLook(font().Body, theme().TextDefault), Text = "Welcome to the Trades page.", Size = {WHOLE, 64}});
    return make<MorePageFrame>({.children = {{"Welcome", welcome}}});
  }
};

const PageEntry ENTRIES[] = {{AppPage::Settings, [](const PageInfo&) { return make<SettingsPage>({}); }},
                             {AppPage::About, [](const PageInfo&) { return make<AboutPage>({}); }},
                             {AppPage::Trades, [](const PageInfo&) { return make<TradesPage>({}); }}};

}  // namespace

}  // namespace app
