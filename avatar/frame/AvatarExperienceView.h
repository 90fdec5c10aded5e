#pragma once

#include "avatar/pages/slices.h"
#include "engine/host/Screen.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct AvatarExperienceViewProps {
  PageTable table = PageTable::Catalog;  // whose full views these are
  vuxel::Element topBar = {};
  vuxel::Element list = {};
  bool isDisabled = false;  // the list alone
  bool hasTabs = true;      // below the categories, where the open one has some
  // From the store.
  OpenPage page = {};
  Vector2 screen = {};
  engine::Insets inset = {};
  double bottomInset = 0;  // the device's, without the app's own bar
  double topBarHeight = 0;
  bool operator==(const AvatarExperienceViewProps&) const = default;
};

// A page that leaves room for the figure behind it: above its list, or on a turned screen beside it. Either of them can
// have all the room; the other one slides away.
class AvatarExperienceView : public vuxel::Component<AvatarExperienceViewProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);
  static double widthOfList(Vector2 screen, bool isDisabled = false);

 private:
  void init() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderScene();
  vuxel::Element renderFullViewButton();

  bool isUpright() const;
  Vector2 pageSize() const;
  double sceneLength() const;   // its height, or on a turned screen its width
  double buttonBottom() const;  // below the top bar
  void changeView() const;

  const vuxel::Binding<double> _scene{0}, _button{0};
  vello::Motor _sceneWay{0, [this](double length) { _scene.set(length); }};
  vello::Motor _buttonWay{0, [this](double bottom) { _button.set(bottom); }};
};

// Gives the figure its room back, in the upper right corner of a list that has all of it.
struct ExpandButtonProps {
  PageTable table = PageTable::Catalog;
  bool isShown = false;  // from the store
  bool operator==(const ExpandButtonProps&) const = default;
};

class ExpandButton : public vuxel::Component<ExpandButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace avatar
