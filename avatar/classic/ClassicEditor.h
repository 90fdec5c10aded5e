#pragma once

#include "avatar/pages/Category.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ClassicEditorProps {  // from the store
  PagePlace place = {};
  Shared<Avatar> avatar = {};
  bool isFullView = false;
  std::string warning = {};  // a text's key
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
  vuxel::Element render() override;
  vuxel::Element renderCategories();
  vuxel::Element renderTabs();
  vuxel::Element renderContent(double width);
  vuxel::Element renderTypeSwitch();
  vuxel::Element renderWarning() const;
  void open(PagePlace place) const;
};

}  // namespace avatar
