#pragma once

#include <string>

#include "common/http/PerformFetch.h"
#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct AppPageWithNavigationBarProps {
  using Render = Callback<vuxel::Element(double innerPadding)>;  // the room that is kept free at both sides

  std::string title = {};
  std::string icon = {};  // of the way back, in place of the edition's
  RetrievalStatus dataStatus = RetrievalStatus::Done;
  Render renderContentOnLoading = {}, renderContentOnLoaded = {};
  Callback<Promise<Done>()> onRetry = {};
  double topBuffer = 0;                         // between the bar and the content
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const AppPageWithNavigationBarProps&) const = default;
};

// A whole page: a bar with its title and the way back, and content that scrolls below it once it is loaded.
class AppPageWithNavigationBar : public vuxel::Component<AppPageWithNavigationBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
