#include "shell/look/sounds.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"

namespace shell {

std::shared_ptr<engine::Playing> play(Sound sound, double volume) {
  const bool isLooped = sound == Sound::BackgroundLoop;
  const std::string file = isLooped ? "KivoraMusic.ogg" : std::string(toText(sound)) + ".mp3";
  return engine::current().host().sounds.play(
      {.address = "kvrasset://sounds/ui/Shell/" + file, .volume = volume, .isLooped = isLooped});
}

SelectionSounds::SelectionSounds() {
  listen(engine::current().selection().changed, [this] {
    constexpr double VOLUME = 0.35;
    engine::Selection& selection = engine::current().selection();
    const ObjectRef before = std::exchange(_selected, selection.get());
    const Object& root = engine::current().root();
    const auto canHave = [&](const ObjectRef& box) { return box && selection.canHave(*box, root); };
    if (canHave(before) && canHave(_selected)) play(Sound::MoveSelection, VOLUME);
  });
}

}  // namespace shell
