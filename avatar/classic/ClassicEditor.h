#pragma once

#include "avatar/pages/Category.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ClassicEditorProps {  // from the store
  PagePlace place = {};
  bool isFullView = false, isMenuOpen = false;
  bool hasWarning = false;
  bool hasCatalogButton = false;  // in place of the switch between the two figures
  Vector2 screen = {};
  double topBarHeight = 0;
  bool operator==(const ClassicEditorProps&) const = default;
};

// The classic avatar editor: the figure above and the things below, or beside each other on a turned screen. The stage
// behind it shows the figure.
class ClassicEditor : public vuxel::Component<ClassicEditorProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderContent();
  vuxel::Element renderScene();
  vuxel::Element renderCatalogButton();
  vuxel::Element renderFullViewButton();

  bool isUpright() const;
  double width() const;
  Length2 half() const;
  Length2 middle(double away) const;
  void open(PagePlace place) const;
  void openCatalog() const;
  void closeMenu() const;

  vello::Animated _away{vello::Spring{2.1}};     // the panel, for the full view: as slowly as the camera
  vello::Animated _dimmed{vello::Spring{10.6}};  // what lies under the open menu
};

}  // namespace avatar
