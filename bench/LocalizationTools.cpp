#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "bench/secondsWorked.h"
#include "engine/Background.h"
#include "engine/Rig.h"
#include "host/authoring_tool/Csv.h"
#include "localization_tools/game_table/GameTableMain.h"
#include "site/Site.h"

namespace {

using namespace localization_tools;
using Table = Shared<engine::LocalizationTable>;

std::string csvOf(int rows) {
  std::string csv = "Key,Source,Context,Example,en,es,de,fr,it,pt,ja,ko,zh-hans,zh-hant,ru,pl,id,tr,vi\r\n";
  for (int row = 0; row < rows; ++row) {
    const std::string number = std::to_string(row);
    csv += "Menu.Text." + number + ",The text number " + number + " of the game,Workspace/Menu," + "An example";
    for (int language = 0; language < 15; ++language) csv += ",\"Translation, number " + number + "\"";
    csv += "\r\n";
  }
  return csv;
}

// The way of a large table through the plug-in, in frames of a 60th of a second. What counts is how long the longest
// one took.
void LargeTable(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::duration<double> FRAME(1.0 / 60);
  const UniverseId GAME("3001");
  const std::string csv = csvOf(static_cast<int>(state.range(0)));
  const auto run = [&](Rig& rig, const char* name, const auto& work) {
    double longest = 0;
    const Clock::time_point start = Clock::now();
    for (bool isFirst = true; isFirst || !work.isSettled(); isFirst = false) {
      const Clock::time_point before = Clock::now();
      const double workedBefore = secondsWorked();
      rig.step(FRAME.count());
      longest = std::max(longest, secondsWorked() - workedBefore);
      std::this_thread::sleep_until(before + FRAME);
    }
    state.counters[std::string(name) + " ms"] = longest * 1000;
    state.counters[std::string(name) + " s"] = std::chrono::duration<double>(Clock::now() - start).count();
  };
  for (auto _ : state) {
    site::Site site;
    Rig rig({.site = site.responder()});
    engine::local<engine::BackgroundOptions>().isAwaited = false;
    GameTableMain tables(1001);
    const auto open = engine::inBackground([&csv] { return share(host::readCsv(csv)); });
    run(rig, "open", open);
    Table table;
    open.andThen([&](const Table& opened) { table = opened; });

    const auto compare = tables.ComputeReplacePatch(GAME, table);
    run(rig, "compare", compare);
    Shared<PatchInfo> patch;
    compare.andThen([&](const Shared<PatchInfo>& computed) { patch = computed; });

    const auto upload = tables.web.UploadPatch(GAME, patch);
    run(rig, "upload", upload);
    const auto again = tables.ComputeReplacePatch(GAME, table);  // now with as large a one
    run(rig, "compare again", again);
    const auto download = tables.web.DownloadGameTable(GAME);
    run(rig, "download", download);
  }
}
BENCHMARK(LargeTable)->Arg(10'000)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
