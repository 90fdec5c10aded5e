#pragma once

#include <optional>

#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct ScreenGuiWithBlurControlProps {
  int displayOrder = 0;
  bool isEnabled = true;
  vuxel::Children children = {};
  bool isAboveBlur = false;  // from the store
  bool operator==(const ScreenGuiWithBlurControlProps&) const = default;
};

// A screen layer that lies above the blur when the blur was asked for below it.
class ScreenGuiWithBlurControl : public vuxel::Component<ScreenGuiWithBlurControlProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

// What a page shows, in a layer of its own, or without an order in the one where it stands.
vuxel::Element pageLayer(std::optional<int> displayOrder, bool isVisible, vuxel::Children children);

struct ScreenGuiWrapProps {
  AppPage pageType = AppPage::None;
  bool isVisible = false;
  std::optional<int> displayOrder = 0;  // see `pageLayer`
  vuxel::Element page = {};
  bool operator==(const ScreenGuiWrapProps&) const = default;
};

// A page. The host hears when it comes into view.
class ScreenGuiWrap : public vuxel::Component<ScreenGuiWrapProps> {
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
};

}  // namespace widgets
