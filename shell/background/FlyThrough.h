#pragma once

#include <array>
#include <optional>

#include "engine/Owner.h"
#include "shell/background/Zone.h"

namespace shell {

// The camera's way through three small worlds, a minute each, grey-blue and out of focus.
class FlyThrough final : public Owner {
 public:
  ~FlyThrough() override;

  void start();              // in the next world
  void stop();               // leaves the scene to somebody else
  bool followsStick = true;  // the right one turns the view a little

 private:
  Promise<Done> fly();
  Zone& enterNext();
  Transform glance(double seconds);

  std::array<std::optional<Zone>, 3> _zones;  // as they are first seen
  std::size_t _next = 0;
  ObjectRef _shown;
  Vector2 _glance;
  Newest _flights;
};

}  // namespace shell
