#include "packages/vuxel/WhileSeen.h"

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/layout/Layouter.h"

namespace vuxel {

WhileSeen::WhileSeen(std::function<void(double seconds)> move)
    : _move(std::move(move)), _looking(engine::current().heartbeat.connect([this](double) { look(); })) {}

void WhileSeen::look() {
  const bool isSeen = _box && engine::isShown(*_box);
  if (std::exchange(_isMoving, isSeen) == isSeen) return;
  _moving = isSeen ? engine::current().renderStep.connect(_move) : Connection();
}

}  // namespace vuxel
