#include "app/frame/RootNavigator.h"

#include <algorithm>

#include "app/frame/Pages.h"
#include "common/configuration/Features.h"
#include "common/navigation/AppPageProperties.h"

namespace app {

using namespace vuxel;

namespace {

constexpr const char *TABS = "RootSwitchNavigator", *PAGE = "page", *ABOVE = "Above";
constexpr AppPage TAB_ORDER[] = {AppPage::Home, AppPage::Games, AppPage::AvatarEditor, AppPage::Chat, AppPage::More};

bool isTab(AppPage page) { return std::ranges::count(TAB_ORDER, page) > 0; }

// Through a page of the avatar one sees it below all pages, and only while it is on top: it can't slide, nor can what
// one opens there. The bar of a search stays where it is.
bool isThereAtOnce(AppPage page) {
  using enum AppPage;
  return page == AvatarEditor || page == Catalog || page == SearchPage || page == SellItemPage || page == ResellersPage;
}

std::pair<std::string, navigation::Destination> screenOf(AppPage name) {
  const auto render = [name](const navigation::Navigation& at) {
    const PageInfo page = at.getParam<PageInfo>(PAGE, {.name = name});
    return Provide(name, {{"Page", makePage(page, {.isVisible = at.isFocused(), .displayOrder = {}})}});
  };
  using enum navigation::Below;
  const bool isSheet = name == AppPage::ItemDetails || (name == AppPage::GameDetail && flags::UseGameDetailsPeekView());
  const navigation::Below below = isSheet ? InUse  // one opens the next thing there
                                  : AppPageProperties(name).renderUnderlyingPage ? Shaded
                                                                                 : Hidden;
  return {std::string(toText(name)),
          navigation::Screen{.render = render, .below = below, .moves = !isThereAtOnce(name)}};
}

std::vector<navigation::Place> placesOf(const Route& route, bool keepsTabs) {
  std::vector<navigation::Place> places;
  if (keepsTabs && !isTab(route->front().name)) places.push_back({TABS});
  for (const PageInfo& page : *route) {
    const bool isPlain = !isTab(page.name) && page == PageInfo{.name = page.name};  // as the first one is made
    const std::string name = (isTab(page.name) && !places.empty() ? ABOVE : "") + std::string(toText(page.name));
    places.push_back({name, isPlain ? navigation::Params() : navigation::Params{{PAGE, page}}});
  }
  return places;
}

}  // namespace

navigation::Navigator RootNavigator::makeNavigator() {
  const AppPage first = GetDefaultAppPage();
  navigation::Destinations tabs, pages;
  for (const AppPage tab : TAB_ORDER) {
    tabs.push_back(screenOf(tab));
    pages.push_back(screenOf(tab));  // where another page leads to it
    pages.back().first.insert(0, ABOVE);
  }
  const std::string firstTab(toText(isTab(first) ? first : AppPage::Home));
  pages.emplace_back(TABS, navigation::createSwitchNavigator(std::move(tabs), firstTab));
  for (const std::string_view name : NAMES<AppPage>) {
    if (const AppPage page = *fromText<AppPage>(name); !isTab(page)) pages.push_back(screenOf(page));
  }
  return navigation::createStackNavigator(std::move(pages),
                                          {.initialRouteName = isTab(first) ? TABS : std::string(toText(first)),
                                           .modal = true,
                                           .overlayTransparency = 0.3});
}

Element RootNavigator::render() {
  return make<navigation::AppContainer>(
      {.navigator = _navigator, .start = _start, .externalActions = &_actions, .wrap = _inLayer});
}

navigation::Action RootNavigator::reset() const {
  return {navigation::Action::Kind::Reset, placesOf(props.route, props.keepsTabs)};
}

}  // namespace app
