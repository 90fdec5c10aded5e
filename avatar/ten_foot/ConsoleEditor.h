#pragma once

#include "avatar/classic/slices.h"
#include "avatar/pages/slices.h"
#include "packages/uikivo/Style.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ConsoleEditorProps {
  bool isShown = false;    // the figure is there
  bool isFocused = false;  // and the gamepad
  Callback<void()> onClose = {};
  // From the store.
  Shot shot = {};
  PagePlace place = {};
  ClassicMenus::Level level = {};
  std::optional<RigType> figure = {};
  std::string warning = {};  // a text's key
  bool operator==(const ConsoleEditorProps&) const = default;
};

struct ConsoleEditorState {
  int visits = 0;  // of the things: each begins at the first of them
  bool operator==(const ConsoleEditorState&) const = default;
};

// The classic avatar editor on a television, by gamepad: from the categories A leads to the tabs, and from there to the
// things. B leads back, and out.
class ConsoleEditor : public vuxel::Component<ConsoleEditorProps, ConsoleEditorState> {
 public:
  ConsoleEditor();
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderCategories();
  vuxel::Element renderTabs();
  vuxel::Element renderPage();
  vuxel::Element renderHints();
  vuxel::Element renderWarning() const;

  bool isAt(ClassicMenus::Level level) const { return props.level == level && !props.shot.isFullView; }
  void open(PagePlace place) const;
  void enterPage();
  void goBack() const;
  void press(const Input& input) const;
  void changeFigure() const;
  void toggleFullView() const;

  const ObjectRef _category = ObjectRef::slot(), _tab = ObjectRef::slot();
  const uikivo::Style _style;       // of the pages
  vello::Animated _folded, _aside;  // the categories; all of it, for the full view
};

}  // namespace avatar
