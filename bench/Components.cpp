/*
 * Measures what store-connected components cost: mounting a list, changing one stored record, and
 * moving a keyed tile. Screen owns the engine, the store and the ids, and its list() describes the
 * elements that a Tree turns into objects below the layer. A record enters through dispatch,
 * reaches a tile through mapState, and is written to the objects in update(). The checks after the
 * loops end a run with an error if the measured work had no effect.
 */
#include <benchmark/benchmark.h>

#include <numeric>
#include <optional>

#include "base/Shared.h"
#include "engine/Engine.h"
#include "packages/immo/Map.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;

struct User {
  std::string id, name;
  bool isOnline = false;
};
struct AddUser {
  static constexpr std::string_view type = "AddPerson";
  Shared<User> user;
};
using UserMap = immo::Map<std::string, Shared<User>>;
const kelta::Slice<UserMap> Users{
    "People", {}, [](const UserMap& users, const AddUser& action) { return users.set(action.user->id, action.user); }};

struct TileProps {
  std::string userId = {};
  double size = 90;
  int layoutOrder = 0;
  Callback<void(const User&)> onActivated = {};
  Shared<User> user = {};  // from the store
  bool operator==(const TileProps&) const = default;
};

class Tile : public Component<TileProps> {  // four objects
 public:
  // The parent passes only an id and the record is looked up here, so a changed record needs no
  // new list. ChangeOne relies on this: it builds the list once.
  static void mapState(const kelta::State& state, Props& props) { props.user = state[Users].get(props.userId); }
  Element render() override {
    // The record is dereferenced without a test, so it must be stored before its tile mounts, as
    // Screen's constructor does. The button is 30 taller than the picture to hold the name: 90
    // wide and 120 high by default.
    return ImageButton({Size = Length2(0, props.size, 0, props.size + 30), LayoutOrder = props.layoutOrder,
                        Activated = [this] { props.onActivated(*props.user); }},
                       {{"Picture", ImageLabel({Size = Length2(0, props.size, 0, props.size), Image = "thumbnail"})},
                        {"Name", TextLabel({Position = Length2(0, 0, 0, props.size), Text = props.user->name})},
                        {"Badge", Frame({Size = Length2(0, 10, 0, 10), Visible = props.user->isOnline})}});
  }
};

struct Screen {
  Engine engine;
  kelta::Store store{{&Users}};
  ObjectRef layer = create(ScreenLayer);
  std::vector<std::string> ids;
  const Callback<void(const User&)> onActivated = [](const User&) {};

  explicit Screen(long count) {
    layer->setParent(&engine.root());
    for (long i = 0; i < count; ++i) {
      ids.push_back(std::to_string(10000 + i));
      rename(ids.back(), "User");
    }
  }
  void rename(const std::string& id, std::string name) { store.dispatch(AddUser{share(User{id, std::move(name)})}); }
  Element list(bool isNumbered = false) {
    Children tiles;
    tiles.reserve(ids.size());
    for (const std::string& id : ids) {
      // The count before the push is the tile's index: 0 for the first, 2 for the third.
      const int order = isNumbered ? static_cast<int>(tiles.size()) : 0;
      tiles.push_back({id, make<Tile>({.userId = id, .layoutOrder = order, .onActivated = onActivated})});
    }
    return Provide(&store, {{"List", Frame({Layout = Arrange::List}, std::move(tiles))}});
  }
  void update() {
    engine.onAnnounce.fireGuarded();
    engine.onUpdate();
  }
};

// Store-connected tiles of four objects each come to stand.
void Mount(benchmark::State& state) {
  Screen screen(state.range(0));
  std::optional<Tree> tree;
  for (auto _ : state) {
    tree.emplace(screen.list(), screen.layer, "Root");
    state.PauseTiming();
    // Without this, emplace would destroy the previous tree on the clock, and teardown would count
    // as mounting.
    tree.reset();
    screen.engine.step(0);
    state.ResumeTiming();
  }
}
BENCHMARK(Mount)->Arg(1000)->Unit(benchmark::kMicrosecond);

// One stored record changes: announcement, update, the object's text is written.
void ChangeOne(benchmark::State& state) {
  Screen screen(state.range(0));
  const Tree tree(screen.list(), screen.layer, "Root");
  // The middle tile: index 500 of 1000, id "10500".
  const std::string id = screen.ids[screen.ids.size() / 2];
  const Object& label = *screen.layer->find("List/" + id + "/Name");
  long number = 0;
  for (auto _ : state) {
    // The counter makes each name differ from the last, so there is something to write in every
    // round.
    screen.rename(id, std::to_string(++number));
    screen.update();
  }
  if (label.get(Text) != std::to_string(number)) state.SkipWithError("the text was not written");
}
BENCHMARK(ChangeOne)->Arg(10)->Arg(1000)->Unit(benchmark::kMicrosecond);

// The last of the keyed tiles becomes the first. With numbers every tile learns its new place.
void reorder(benchmark::State& state, bool isNumbered) {
  Screen screen(state.range(0));
  Tree tree(screen.list(isNumbered), screen.layer, "Root");
  for (auto _ : state) {
    std::rotate(screen.ids.begin(), screen.ids.end() - 1, screen.ids.end());
    // A rotation turns a, b, c into c, a, b. Unnumbered tiles keep equal props and only change
    // places, while numbered ones all get another layoutOrder.
    tree.update(screen.list(isNumbered));
  }
  const Object& first = *screen.layer->find("List")->children().front();
  if (first.get(Name) != screen.ids.front()) state.SkipWithError("the order is wrong");
}
void Reorder(benchmark::State& state) { reorder(state, false); }
void ReorderNumbered(benchmark::State& state) { reorder(state, true); }
BENCHMARK(Reorder)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ReorderNumbered)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
