#include "host/GameLoading.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"

namespace host {

Promise<Done> loadGame(Engine& engine, std::string placeId) {
  constexpr double SECONDS = 9;
  engine::Game& game = engine.host().game;
  co_await wait(0.4);
  game.placeId.set(placeId);
  const double begun = engine.now();
  for (double done = 0; done < 1;) {
    co_await nextFrame();
    done = std::min((engine.now() - begun) / SECONDS, 1.0);
    const auto count = [](double whole, double part) { return std::floor(whole * std::clamp(part, 0.0, 1.0)); };
    game.instances.set(count(18'246, done * 1.6));  // the objects come first, what connects them last
    game.bricks.set(count(7'912, done * 1.3));
    game.voxels.set(count(24, done * 1.2 - 0.2));
    game.connectors.set(count(1'305, done * 2 - 1));
  }
  game.loaded.set(true);
  co_return Done{};
}

}  // namespace host
