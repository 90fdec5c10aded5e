#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/Rig.h"
#include "engine/input/Input.h"
#include "engine/painting/Painter.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/SelectionList.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;

Child tile(int index) {
  const std::string name = std::to_string(index);
  return {name,
          ImageButton({Size = WHOLE, BackgroundColor = rgb(39, 69, 82)},
                      {{"Name", TextLabel({Text = name, TextSize = 28, TextColor = Color(1, 1, 1), Size = WHOLE})}})};
}

// The selection goes down through 10,000 tiles, seven in a row, while the list scrolls: one frame.
void run(benchmark::State& state) {
  Rig rig({.viewport = {1920, 1080}, .draws = true});
  const Element list = make<gamepad::SelectionList>(
      {.count = 10000, .item = tile, .cell = {220, 220}, .gap = {25, 25}, .follow = gamepad::Follow::Ahead});
  const Tree tree(ScreenLayer({}, {{"Section", make<gamepad::Section>({.children = {{"List", list}}})}}),
                  rig.engine().root().ref(), "Screen");
  rig.advance(0.1);
  int frame = 0;
  for (auto _ : state) {
    constexpr int FRAMES = 7;  // between two moves of a held button
    if (frame++ % FRAMES == 0) rig.pad(frame / FRAMES % 2800 < 1400 ? KeyCode::DPadDown : KeyCode::DPadUp);
    rig.step();
  }
}
BENCHMARK(run)->Name("SelectionList/10000")->Unit(benchmark::kMillisecond);

}  // namespace
