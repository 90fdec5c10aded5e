#pragma once

#include <optional>
#include <string>

#include "base/Signal.h"
#include "engine/Live.h"

class Engine;

namespace engine {

struct LocalPlayer {
  std::string id = "0";  // "0": signed out
  std::string name;
  int membership = 0;
  bool under13 = false;
  bool operator==(const LocalPlayer&) const = default;
};

class Players {
 public:
  explicit Players(Engine& engine) : _engine(engine) {}

  Live<std::optional<LocalPlayer>> local{LocalPlayer()};  // none: not known
  Signal<const LocalPlayer&> added, removing;
  Signal<> membershipChanged;

  // Host events, told from the next frame on.
  void arrive(LocalPlayer player);  // `added`, a full frame, then `local` has it
  void leave();                     // `removing`, then `local` is signed out
  void setMembership(int membership);

 private:
  Engine& _engine;
  std::optional<LocalPlayer> _arriving;  // added, and in `local` from the next frame on
};

}  // namespace engine
