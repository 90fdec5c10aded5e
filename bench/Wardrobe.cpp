#include <benchmark/benchmark.h>

#include <algorithm>

#include "avatar/classic/ClassicEditor.h"
#include "avatar/figure/Look.h"
#include "avatar/pages/slices.h"
#include "avatar/stage/AvatarStage.h"
#include "avatar/wardrobe/Saver.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "bench/secondsWorked.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"
#include "engine/scene/Scene.h"
#include "packages/vuxel/Component.h"
#include "site/Site.h"

namespace {

using namespace vuxel;

constexpr int TILES = 60;

struct TileProps {
  AssetId assetId = {};
  bool isWorn = false;  // from the store
  bool operator==(const TileProps&) const = default;
};

struct HeightProps {  // from the store
  double height = 1;
  bool operator==(const HeightProps&) const = default;
};

class Tile : public Component<TileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    const Shared<avatar::Avatar>& avatar = store[avatar::slices::Avatar];
    props.isWorn = avatar && avatar::isWorn(*avatar->worn, AssetType::Hat, props.assetId);
  }
  Element render() override {
    return Frame({Size = 100, BackgroundColor = props.isWorn ? rgb(0, 0, 0) : rgb(255, 255, 255)});
  }
};

class Height : public Component<HeightProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    const Shared<avatar::Avatar>& avatar = store[avatar::slices::Avatar];
    props.height = avatar ? avatar->scales->height : 1;
  }
  Element render() override {
    return Frame({Size = Length2(props.height - 0.5, 0, 0, 20), BackgroundColor = rgb(0, 0, 0)});
  }
};

// A slider of the avatar editor is dragged beside a grid of things.
void slider(benchmark::State& state) {
  Rig rig({.draws = true});
  rig.answer("POST", "*", 200, "{}");
  Children tiles;
  for (int i = 0; i < TILES; ++i) tiles.push_back({std::to_string(i), make<Tile>({.assetId = std::to_string(i)})});
  tiles.push_back({"Slider", make<Height>({})});
  Surroundings around(Frame({Size = WHOLE, Layout = Arrange::Grid}, std::move(tiles)));
  around.store.dispatch(actions::SetLocalUserId{"1"});
  around.session.begin("1");
  const avatar::Saver saver(around.session);
  const auto worn = share(avatar::Avatar{.userId = "1"});
  around.store.dispatch(avatar::actions::ReceivedAvatarData{worn, worn});
  rig.advance(1);
  double height = 1;
  for (auto _ : state) {
    height = height > 1.04 ? 0.9 : height + 0.001;
    around.store.dispatch(avatar::actions::SetAvatarScales{{.height = height}});
    benchmark::DoNotOptimize(avatar::lookOf(around.store.state()));
    rig.step();
  }
  const double shown = rig.find("Slider").get(Size).x.scale;
  if (std::abs(shown - (height - 0.5)) > 1e-9) state.SkipWithError("The slider has not followed");
}
BENCHMARK(slider)->Name("Wardrobe/slider")->Unit(benchmark::kMillisecond)->Iterations(600);

bool wearsTwoHats(engine::Scene& scene) {
  for (const Object* const model : scene.world().children()) {
    const engine::Avatars::Dressed* const figure = scene.avatars.dressed(*model);
    const auto hats = figure ? figure->worn.find("HatAccessory") : engine::Things::const_iterator();
    if (figure && hats != figure->worn.end() && hats->second.size() == 2) return true;
  }
  return false;
}

// What a person waits for after the tap on a hat that was worn before, at 60 frames a second.
void tap(benchmark::State& state) {
  constexpr double FRAME = 1.0 / 60;
  site::Site site;
  Rig rig({.viewport = {375, 812}, .scale = 3, .draws = true, .site = site.responder()});
  Surroundings around;
  around.store.dispatch(actions::SetLocalUserId{site.world.userId});
  around.store.dispatch(actions::SetScreenSize{{375, 812}});
  around.store.dispatch(avatar::actions::OpenCategory{avatar::PageTable::Classic, 2, 1});
  around.session.begin(site.world.userId);
  (void)avatar::thunks::GetAvatarData(around.session);
  rig.advance(1);
  const avatar::Shot shot = avatar::shotOf(around.store.state(), avatar::PageTable::Classic);
  around.show(Frame({Size = WHOLE}, {{"Stage", make<avatar::AvatarStage>({.shot = shot})},
                                     {"Editor", make<avatar::ClassicEditor>({})}}));
  rig.advance(3);
  const auto toggle = [&rig] { rig.tap(rig.find("Things/4/Item")); };
  toggle();
  rig.advance(3);
  for (auto _ : state) {
    toggle();
    rig.advance(3);
    double waited = 0;
    toggle();
    for (bool isWorn = false; !isWorn && waited < 1;) {
      const double begun = secondsWorked();
      rig.step(FRAME);
      isWorn = wearsTwoHats(rig.engine().scene());
      const double work = secondsWorked() - begun;
      waited += isWorn ? work : std::max(work, FRAME);
    }
    state.SetIterationTime(waited);
    rig.advance(3);
  }
  if (!wearsTwoHats(rig.engine().scene())) state.SkipWithError("The figure does not wear it");
}
BENCHMARK(tap)->Name("Wardrobe/tap")->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

}  // namespace
