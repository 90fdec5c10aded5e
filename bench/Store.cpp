#include <benchmark/benchmark.h>

#include <deque>
#include <string>

#include "packages/immo/Map.h"
#include "packages/kelta/Store.h"

namespace {

struct Count {
  static constexpr std::string_view type = "Count";
};
template <int N>
struct Other {
  static constexpr std::string_view type = "Other";
};

// An action that one of many slices answers.
void Dispatch(benchmark::State& state) {
  const kelta::Slice<int> counter{"Counter", 0, [](int count, const Count&) { return count + 1; }};
  std::deque<kelta::Slice<int>> others;
  std::vector<const kelta::AnySlice*> slices{&counter};
  for (int i = 1; i < state.range(0); ++i) {
    slices.push_back(&others.emplace_back("Other", i, [](int count, const Other<0>&) { return count; }));
  }
  kelta::Store store(slices);
  for (auto _ : state) store.dispatch(Count{});
  if (store.state()[counter] == 0) state.SkipWithError("nothing was counted");
}
BENCHMARK(Dispatch)->Arg(5)->Arg(65);

// One entry of a stored map changes.
void MapSet(benchmark::State& state) {
  std::vector<std::string> ids;
  immo::Map<std::string, std::shared_ptr<const int>> map;
  const auto record = std::make_shared<const int>(1);
  for (int i = 0; i < state.range(0); ++i) {
    ids.push_back(std::to_string(1000000007LL * i % 1000000000));
    map = map.set(ids.back(), record);
  }
  std::size_t next = 0;
  for (auto _ : state) {
    next = (next + 7919) % ids.size();
    map = map.set(ids[next], record);
  }
}
BENCHMARK(MapSet)->Arg(1000)->Arg(100000);

}  // namespace
