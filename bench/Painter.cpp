#include "engine/Painter.h"

#include <benchmark/benchmark.h>

#include "engine/Rig.h"

namespace {

using enum Kind;

// A full-screen background that pans, a vignette over it, tilted banners and texts that change with every frame.
void loadingFrame(benchmark::State& state) {
  Rig rig({.viewport = {1920, 1080}, .draws = true});
  const Attributes plain = {BackgroundTransparency = 1};
  const auto text = [&](const std::string& words, double size, const UDim2& place) {
    return create(TextLabel, {plain, Text = words, TextSize = size, TextColor = Color{1, 1, 1},
                              Size = UDim2(0, 400, 0, size), Position = place});
  };
  const ObjectRef background = create(
      ImageLabel, {plain, Size = UDim2(1.5, 0, 1.5, 0), Image = "kvrasset://textures/loading/loadingTexture.png"});
  const ObjectRef counter = text("0", 14, UDim2(0.5, 0, 0.7, 0));
  const ObjectRef layer = create(
      ScreenLayer, {},
      {create(Frame, {Size = UDim2(1, 0, 1, 0), BackgroundColor = rgb(30, 30, 30), BorderSizePixel = 0}), background,
       create(ImageLabel, {plain, Size = UDim2(1, 0, 1, 0), Image = "kvrasset://textures/loading/loadingvignette.png"}),
       create(Frame,
              {Size = UDim2(0, 1000, 0, 220), Position = UDim2(0, -220, 0, -205), Rotation = -10,
               BackgroundColor = rgb(50, 50, 50)},
              {create(ImageLabel, {plain, Size = UDim2(0, 128, 0, 128), Position = UDim2(0, 260, 0, 80), Rotation = 2,
                                   Image = "kvrasset://textures/loading/kivoralogo.png"})}),
       create(Frame, {Size = UDim2(1, 0, 0, 300), Position = UDim2(0, 0, 1, -150), BackgroundColor = rgb(50, 50, 50)}),
       text("You're on your way to", 36, UDim2(0.75, 0, 1, -140)),
       text("Lighthouse Keepers", 48, UDim2(0.75, 0, 1, -100)), counter});
  layer->setParent(&rig.engine().root());
  rig.step();
  double moved = 0;
  for (auto _ : state) {
    moved += 0.8;
    background->set(Position = UDim2(-0.5, moved < 960 ? moved : moved = 0, 0, 0));
    counter->set(Text = std::to_string(static_cast<int>(moved * 100)));
    rig.step();
  }
}
BENCHMARK(loadingFrame)->Name("Frame/loading")->Unit(benchmark::kMillisecond);

}  // namespace
