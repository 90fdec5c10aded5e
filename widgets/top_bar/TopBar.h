#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "common/navigation/Page.h"
#include "common/search/SearchStates.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct TopBarPlace {  // in the route
  AppPage rootPage = AppPage::None, page = AppPage::None;
  bool hasPageBelow = false;
  bool operator==(const TopBarPlace&) const = default;
};

struct TopBarProps {
  std::string titleText = {};               // "": the page's name
  std::optional<bool> showBackButton = {};  // nothing: while there is a page to go back to
  std::string backButtonImage = "UniApp/icons/navigation/pushBack";
  Callback<void()> onBackButtonActivated = {};
  bool showAvatarButton = false, showCatalogButton = false;                  // one of them at most
  bool showBuyTokka = false, showNotifications = false, showSearch = false;  // if the edition has them
  Constants::SearchTypes searchType = Constants::SearchTypes::Games;
  std::optional<std::string> keyword = {};  // whose results the page shows: the search stays open with it
  bool forceCompactMode = false;            // as on a phone, though there is more room
  int zIndex = 2;
  // From the store.
  TopBarPlace place = {};  // of the page on top
  bool isWide = false;     // there is room for the search beside the title
  double statusBarHeight = 0;
  int notificationCount = 0;
  bool operator==(const TopBarProps&) const = default;
};

struct TopBarState {
  bool isSearching = false;
  std::optional<double> messageHeight = {};  // of the site's message below the bar, once it is measured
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
  vuxel::Element renderBack();
  vuxel::Element renderTitle();
  vuxel::Element renderButton(std::string_view image, int order, void (TopBar::*press)(),
                              const vuxel::Element& badge = {});
  vuxel::Element renderButtons();
  vuxel::Element renderSearch();

  bool isCompact() const { return props.forceCompactMode || !props.isWide; }
  bool isForCatalog() const;
  bool hasSearch() const;
  bool hasNotifications() const;
  bool hasMessage() const;
  void reportHeight() const;
  void reportSearch(std::string_view act, const std::string* keyword = nullptr) const;

  void goBack();
  void open(PageInfo page);
  void buyTokka();
  void openNotifications();
  void openAvatarEditor();
  void openCatalog();
  void beginSearch();
  void cancelSearch();
  void search(const std::string& keyword);

  const ObjectRef _box = ObjectRef::slot();
  std::optional<TopBarPlace> _place;  // of its own page, also while that slides away or under another
  const Callback<void()> _cancel = [this] { cancelSearch(); };
  const Callback<void()> _leave = [this] { goBack(); };
  const Callback<void(const std::string&)> _search = [this](const std::string& keyword) { search(keyword); };
};

}  // namespace widgets
