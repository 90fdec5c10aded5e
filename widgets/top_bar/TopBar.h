#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "common/navigation/AppPage.h"
#include "common/search/SearchStates.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct TopBarProps {
  std::string titleText = {};               // "": the page's name
  std::optional<bool> showBackButton = {};  // nothing: while there is a page to go back to
  Callback<void()> onBackButtonActivated = {};
  bool showBuyTokka = false, showNotifications = false, showSearch = false;  // if the edition has them
  Constants::SearchTypes searchType = Constants::SearchTypes::Games;
  // From the store.
  AppPage rootPage = AppPage::None, page = AppPage::None;
  bool hasPageBelow = false;
  bool isWide = false;  // the search stands open beside the title
  double statusBarHeight = 0;
  int notificationCount = 0;
  std::optional<std::string> siteMessage = {};
  bool operator==(const TopBarProps&) const = default;
};

struct TopBarState {
  bool isSearching = false;
  bool operator==(const TopBarState&) const = default;
};

// The bar over a page: its name, the way back, the search, and the way to notifications and to the currency. The
// store's `TopBar` says how high it is; the page begins below that.
class TopBar : public vuxel::Component<TopBarProps, TopBarState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { reportHeight(); }
  void didUpdate(const Props& previous, const TopBarState&) override;
  vuxel::Element render() override;
  vuxel::Element renderTitle();
  vuxel::Element renderButtons();
  vuxel::Element renderSearch(double width, bool isPhone);
  vuxel::Element renderSiteMessage();

  void reportHeight() const;
  void goBack();
  void search(const std::string& keyword);
  void open(AppPage page);

  const Callback<void()> _cancel = [this] { setState(&TopBarState::isSearching, false); };
  const Callback<void(const std::string&)> _search = [this](const std::string& keyword) { search(keyword); };
};

}  // namespace widgets
