#pragma once

#include <optional>
#include <vector>

#include "common/http/PerformFetch.h"
#include "common/navigation/slices.h"
#include "packages/vuxel/Component.h"

namespace app {

struct AppRouterProps {
  std::vector<AppPage> alwaysRenderedPages = {};  // the tabs, which stay as they were left
  // From the store.
  NavigationState navigation = {};
  RetrievalStatus homeStatus = {}, friendsStatus = {}, gamesStatus = {}, chatStatus = {};
  UserId userId = {};  // empty until the host says whose app it is
  bool isLoggedIn = false, tabBarVisible = true;
  std::optional<int> currentBlurOrder = {};
  bool operator==(const AppRouterProps&) const = default;
};

// Puts the current page on the screen, with what shines through from below it. Pages that one can go back to stay as
// they were, unseen. The tab bar, the blur and the navigation lock follow.
class AppRouter : public vuxel::Component<AppRouterProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  struct Shown {
    std::string key;
    PageInfo page;
    bool isVisible = false;
    int displayOrder = 0;
  };

  void willUpdate(const Props& next) override;
  vuxel::Element render() override;
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;

  vuxel::Element renderLayers() const;
  vuxel::Element renderNavigator() const;  // the newer one, in place of the layers
  std::vector<Shown> pages() const;
  bool keepsTabs() const;  // mounted, wherever the user is
  void followPage();       // the tab bar and the blur
  void reportLoaded(const Props& previous);
  void reportPage() const;
  void loadPage(bool isNewlySeen) const;

  int _goneUsers = 0;
  bool _hasReportedFriends = false;
};

}  // namespace app
