#pragma once

#include <string>
#include <vector>

#include "common/screen/ScreenShape.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace app {

struct SignUpLayoutProps {
  std::string titleTextKey = {};
  std::vector<std::string> paragraphTextKeys = {};
  bool showDisclaimerLinks = false;
  vuxel::Element widget = {};     // what the person fills in
  vuxel::Element character = {};  // beside or behind it
  bool disablePageInteraction = false;
  // From the store.
  FormFactor formFactor = FormFactor::UNKNOWN;
  Vector2 size = {};  // between the device's bars
  double bottomInset = 0;
  bool operator==(const SignUpLayoutProps&) const = default;
};

// A step of the sign-up: its question and its answer side by side with the character, or above and below it on a phone.
// All of it stands above the keyboard.
class SignUpLayout : public vuxel::Component<SignUpLayoutProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  struct Heights {
    double words = 0, widget = 0;
  };

  void init() override;
  vuxel::Element render() override;
  vuxel::Element renderStep(double hidden);  // by the keyboard
  vuxel::Element renderCharacter(double hidden) const;
  bool isSideways() const;
  double taken(const Heights& now) const;
  Attributes measure(double Heights::*height) const;

  vello::Animated _covered;  // by the keyboard, in screen units
  const vuxel::Binding<Heights> _heights{{}};
};

// The box that a step's widget lies in.
vuxel::Element SignUpPanel(vuxel::Children children);

inline constexpr double READABLE = 16;  // what somebody agrees to
vuxel::Element TitleAndParagraph(const std::string& titleTextKey, const std::vector<std::string>& paragraphTextKeys,
                                 bool isCompact, const Attributes& attributes = {}, double leastSize = READABLE);

struct AuthBackAndNextButtonProps {
  std::string nextButtonText = {};
  bool isNextDisabled = false, isNextLoading = false, isBackDisabled = false;
  Callback<void()> onNext = {};  // hears of every tap
  bool operator==(const AuthBackAndNextButtonProps&) const = default;
};

class AuthBackAndNextButton : public vuxel::Component<AuthBackAndNextButtonProps> {
  vuxel::Element render() override;
};

}  // namespace app
