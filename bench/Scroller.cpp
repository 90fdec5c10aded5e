#include "packages/scroller/Scroller.h"

#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;

Element thread(long count) {
  Children rows;
  for (long i = 0; i < count; ++i) {
    const std::string id = std::to_string(i);
    rows.push_back({id, TextLabel({Size = Length2(1, 0, 0, 0), FitContent = Axis::Y, TextWrap = true,
                                   Text = "Message " + id + ", which takes two lines or even more on a phone"})});
  }
  return make<scroller::Scroller>({.items = std::move(rows), .padding = 16});
}

// One more message joins a long thread, and the reader, who stands at its end, sees it.
void Append(benchmark::State& state) {
  Engine engine;
  engine.host().screen.viewport.set({375, 667});
  const ObjectRef layer = create(ScreenLayer);
  layer->setParent(&engine.root());
  long count = state.range(0);
  Tree tree(thread(count), layer, "Thread");
  engine.step(0);
  for (auto _ : state) {
    tree.update(thread(++count));
    engine.step(1.0 / 60);
  }
}
BENCHMARK(Append)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
