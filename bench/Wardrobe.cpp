#include <benchmark/benchmark.h>

#include "avatar/figure/Look.h"
#include "avatar/wardrobe/Saver.h"
#include "avatar/wardrobe/actions.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "packages/vuxel/Component.h"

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

}  // namespace
