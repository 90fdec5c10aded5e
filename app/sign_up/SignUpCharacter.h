#pragma once

#include "app/sign_up/Wave.h"
#include "base/Callback.h"
#include "base/Shared.h"
#include "common/Ids.h"
#include "engine/scene/Figure.h"
#include "packages/vuxel/Component.h"

namespace app {

struct SignUpCharacterProps {
  BundleId bundleId = {};
  bool isDimmed = false, isGreeting = true;
  Shared<AvatarDescription> description = {};  // from the store
  bool operator==(const SignUpCharacterProps&) const = default;
};

// One of the avatars that a new user can choose from, with its shadow. It waves to the one who has chosen it.
class SignUpCharacter : public vuxel::Component<SignUpCharacterProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void move(Object& figure, double seconds);

  Wave _wave;
  const Callback<void(Object&, double)> _move = [this](Object& figure, double seconds) { move(figure, seconds); };
};

struct SignUpSelectedCharacterWithNameProps {  // from the store
  std::string username = {};
  BundleId bundleId = {};
  bool operator==(const SignUpSelectedCharacterWithNameProps&) const = default;
};

// The one that was chosen, below the name that was.
class SignUpSelectedCharacterWithName : public vuxel::Component<SignUpSelectedCharacterWithNameProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
