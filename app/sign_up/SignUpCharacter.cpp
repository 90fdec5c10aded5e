#include "app/sign_up/SignUpCharacter.h"

#include <algorithm>

#include "common/account/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/figures/HumanoidViewportFrame.h"

namespace app {

using namespace vuxel;

void SignUpCharacter::mapState(const kelta::State& store, Props& props) {
  const SignUpInfo& info = store[slices::SignUpInfo];
  const auto bundle = std::ranges::find(info.SignUpBundles, props.bundleId, &SignUpBundle::bundleId);
  if (bundle == info.SignUpBundles.end()) return;
  const auto found = info.HumanoidDescriptionProperties.find(bundle->userOutfitId);
  if (found != info.HumanoidDescriptionProperties.end()) props.description = found->second;
}

void SignUpCharacter::move(Object& figure, double seconds) {
  _wave.move(figure, seconds);
  if (!props.isGreeting && _wave.isResting()) renderAgain();  // and stands still from now on
}

Element SignUpCharacter::render() {
  const Color light = props.isDimmed ? rgb(90, 90, 90) : rgb(180, 180, 180);
  const Element figure = make<widgets::HumanoidViewportFrame>(
      {.humanoidDescription = props.description,
       .move = props.isGreeting || !_wave.isResting() ? _move : Callback<void(Object&, double)>(),
       .cameraTurn = {-15, 15, 2},
       .topOffsetScale = 0.15,
       .bottomOffsetScale = 0.15,
       .attributes = {LightDirection = {-40, -20, 60}, LightColor = light}});
  return Frame({Size = WHOLE},
               {{"Shadow", ImageLabel({Size = {0.6 * WHOLE, 0.18 * WHOLE}, At = {HALF, WHOLE},
                                       Image = "kvrasset://textures/ui/UniApp/graphic/Auth/CharacterShadow.png"})},
                {"Figure", figure}});
}

void SignUpSelectedCharacterWithName::mapState(const kelta::State& store, Props& props) {
  props.username = store[slices::SignUpInfo].SignUpUsername;
  props.bundleId = store[slices::SignUpInfo].SignUpSelectedBundleId;
}

Element SignUpSelectedCharacterWithName::render() {
  const Element name = TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), Text = props.username,
                                  Size = {WHOLE, 20}, TextEllipsis = true});
  return Frame({Size = WHOLE}, {{"Character", make<SignUpCharacter>({.bundleId = props.bundleId})}, {"Name", name}});
}

}  // namespace app
