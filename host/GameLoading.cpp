#include "host/GameLoading.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "common/style/Colors.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Input.h"
#include "loading_screen/LoadingScript.h"

namespace host {

namespace {

const std::string PLACE = "2001";

// Stands for the game itself, which is there once the loading screen has gone.
ObjectRef createGame() {
  const ObjectRef note =
      create(Kind::TextLabel, {Text = "Here the game runs.\nEscape ends it.", TextSize = 16, TextColor = Colors::White,
                               BackgroundColor = Color(Colors::Black, 0.3), Size = {WHOLE, 80}, At = HALF});
  return create(
      Kind::ScreenLayer, {Name = "Game"},
      {create(Kind::ImageLabel, {Name = "World", Size = WHOLE, BackgroundColor = Color(), ScaleType = PictureFit::Crop,
                                 Image = "kvrthumb://type=GameIcon&w=960&h=540&id=" + PLACE}),
       note});
}

// The platform's part: the place becomes known, its parts are counted, it is loaded.
Promise<Done> load(engine::Game& game) {
  constexpr double SECONDS = 9;
  co_await wait(0.4);
  game.placeId.set(PLACE);
  const double begun = engine::now();
  for (double done = 0; done < 1;) {
    co_await nextFrame();
    done = std::min((engine::now() - begun) / SECONDS, 1.0);
    const auto count = [](double whole, double part) { return std::floor(whole * std::clamp(part, 0.0, 1.0)); };
    game.instances.set(count(18'246, done * 1.6));  // the objects come first, what connects them last
    game.bricks.set(count(7'912, done * 1.3));
    game.voxels.set(count(24, done * 1.2 - 0.2));
    game.connectors.set(count(1'305, done * 2 - 1));
  }
  createGame()->setParent(&engine::current().root());
  game.loaded.set(true);
  co_return Done{};
}

struct Running : Owner {
  explicit Running(engine::InputService& from) : input(from) {
    input.takesBack = [this] {
      input.command.fire("Exit");
      return true;
    };
  }
  ~Running() { input.takesBack = nullptr; }

  engine::InputService& input;
  loading_screen::LoadingScript loadingScreen;
};

}  // namespace

std::shared_ptr<void> startGameLoading(Engine& engine) {
  const auto running = std::make_shared<Running>(engine.input());
  running->run(load(engine.host().game));
  return running;
}

}  // namespace host
