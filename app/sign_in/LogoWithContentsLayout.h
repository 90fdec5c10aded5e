#pragma once

#include "base/Callback.h"
#include "common/screen/ScreenShape.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace app {

struct LogoWithContentsLayoutProps {
  bool isAtBottom = false;  // where the contents stand below the logo
  vuxel::Element contents = {};
  bool hasTopButton = true, topButtonEnabled = true;
  Callback<void()> topButtonActivatedTracking = {};  // hears of every tap on it
  // From the store.
  FormFactor formFactor = FormFactor::UNKNOWN;
  double height = 0;  // between the device's bars
  double bottomInset = 0;
  int pagesAboveLanding = 0;
  bool operator==(const LogoWithContentsLayoutProps&) const = default;
};

struct LogoWithContentsLayoutState {
  double contentsHeight = 0;
  bool operator==(const LogoWithContentsLayoutState&) const = default;
};

// The page on which people sign in: the logo, and the contents below it, which scroll above the keyboard.
class LogoWithContentsLayout : public vuxel::Component<LogoWithContentsLayoutProps, LogoWithContentsLayoutState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  vuxel::Element render() override;
  vuxel::Element renderTopButton();

  vello::Animated _covered;  // by the keyboard, in screen units
};

// Scrolls what somebody types into to the top of its page, as far as that goes: the keyboard leaves little room. With a
// `page`, only if that is it.
inline constexpr double ABOVE_FOCUSED = 12;
void showFocused(double above = ABOVE_FOCUSED, const Object* page = nullptr);

// Covers the screen however it is turned.
vuxel::Element BackgroundFill(const char* image);

}  // namespace app
