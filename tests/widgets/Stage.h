#pragma once

#include <memory>
#include <string>
#include <vector>

#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Tree.h"

// A screen for widgets, with everything that they read. What `show` is given renders as a component does, so plain
// functions that give elements may be called in it.
class Stage {
 public:
  explicit Stage(std::vector<const kelta::AnySlice*> slices = {}, Rig::Options options = {})
      : rig(std::move(options)), store(std::move(slices)) {}

  void show(Callback<vuxel::Element()> render) {
    using namespace vuxel;
    const Element scene = ScreenLayer({}, {{"Scene", make<Scene>({.render = std::move(render)})}});
    const Element styled =
        AppStyleProvider({.themeName = themeName}, {{"Theme", ThemeProvider(themeName, {{"Layer", scene}})}});
    const Element served = Provide(&networking, {{"Texts", LocalizationProvider(localization, {{"Style", styled}})}});
    const Element all = Provide(&store, {{"Services", served}});
    if (_tree) {
      _tree->update(all);
    } else {
      _tree = std::make_unique<Tree>(all, rig.engine().root().ref(), "Stage");
    }
    rig.step(0);
  }

  std::string themeName = "light";
  Rig rig;
  kelta::Store store;
  Networking networking;
  Localization localization = Localization::mock();

 private:
  struct SceneProps {
    Callback<vuxel::Element()> render = {};
    bool operator==(const SceneProps&) const = default;
  };
  struct Scene : vuxel::Component<SceneProps> {
    vuxel::Element render() override { return props.render(); }
  };

  std::unique_ptr<vuxel::Tree> _tree;
};
