#pragma once

#include "avatar/pages/Category.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct EditorPageProps {  // from the store
  PagePlace place = {};
  Vector2 screen = {};
  bool operator==(const EditorPageProps&) const = default;
};

// The redesigned avatar editor: the figure above, and the open category below, or beside each other on a turned screen.
class EditorPage : public vuxel::Component<EditorPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void open(PagePlace place) const;
};

}  // namespace avatar
