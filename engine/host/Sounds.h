#pragma once

#include <memory>
#include <string>

#include "base/Signal.h"
#include "engine/Live.h"
#include "engine/Owner.h"

namespace engine {

struct Sound {
  std::string address;
  double volume = 1;  // 0 to 1
  bool isLooped = false;
  double pitch = 1;
  bool operator==(const Sound&) const = default;
};

// A sound that has been started. It sounds to its end though nobody keeps this.
struct Playing final : Owner {
  explicit Playing(Sound started) : sound(std::move(started)), volume(sound.volume) {}
  ~Playing() override = default;
  const Sound sound;
  Live<double> volume;
  Live<bool> isOn{true};  // false ends it
  Signal<> looped;        // after each run of a looped one
};

class Sounds {
 public:
  std::shared_ptr<Playing> play(Sound sound) const {
    const auto playing = std::make_shared<Playing>(std::move(sound));
    played.fireGuarded(playing);
    return playing;
  }
  Signal<const std::shared_ptr<Playing>&> played;  // whoever makes it heard, or only notes it
};

}  // namespace engine
