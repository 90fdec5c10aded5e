#include "loading_screen/BlockAnimation.h"

#include "engine/Object.h"
#include "engine/motion/Tween.h"

namespace loading_screen {

namespace {

constexpr double blockSize = 10;
constexpr double yPosOffset = -3.5 * blockSize;
constexpr double tweenVelocity = 1500;  // in pixels a second

constexpr Length2 LEFT(-blockSize, yPosOffset);
constexpr Length2 MIDDLE(HALF - blockSize / 2, yPosOffset);
constexpr Length2 RIGHT(WHOLE, yPosOffset);

constexpr double getYOffset(double newSize) { return yPosOffset - newSize / 3; }

ObjectRef createBlock(Object& bottomBar) {
  const ObjectRef block =
      create(Kind::Frame, {Name = "Block", Size = blockSize, Position = LEFT, BackgroundColor = rgb(242, 243, 245)});
  block->setParent(&bottomBar);
  return block;
}

void move(const ObjectRef& block, const Length2& place, double seconds) {
  tween(block, {Position = place}, seconds, Easing::OutSine);
}

void resizeInMiddle(const ObjectRef& block, double size, double seconds) {
  tween(block, {Size = size, Position = {HALF - size / 2, getYOffset(size)}}, seconds, Easing::InOutSine);
}

}  // namespace

BlockAnimation::BlockAnimation(Object& bottomBar) : _tweenTime(bottomBar.get(SizeOnScreen).x / 2 / tweenVelocity) {
  for (ObjectRef& block : _blocks) block = createBlock(bottomBar);
  run(repeat());
}

Promise<Done> BlockAnimation::repeat() {
  for (;;) {
    co_await leftScreenEntrance();
    co_await rightScreenExit();
  }
}

// The first one grows with every one that runs into it.
Promise<Done> BlockAnimation::leftScreenEntrance() {
  for (const ObjectRef& block : _blocks) block->set(Size = blockSize, Position = LEFT);
  const ObjectRef& grown = _blocks.front();
  move(grown, MIDDLE, _tweenTime);
  co_await wait(_tweenTime);
  double size = blockSize;
  for (const ObjectRef& block : _blocks) {
    if (block != grown) {
      co_await wait(_tweenTime / 2);
      move(block, MIDDLE, _tweenTime);
    }
    resizeInMiddle(grown, size += blockSize / 2, 0.75 * _tweenTime);
  }
  co_await wait(2 * _tweenTime);
  co_return Done{};
}

// It shrinks with every one that leaves it, and goes last.
Promise<Done> BlockAnimation::rightScreenExit() {
  std::swap(_blocks.front(), _blocks.back());
  const ObjectRef& grown = _blocks.back();
  double size = grown->get(Size).x.offset;
  for (const ObjectRef& block : _blocks) {
    if (block == grown) break;
    move(block, RIGHT, _tweenTime);
    resizeInMiddle(grown, size -= blockSize / 2, 0.75 * _tweenTime);
    co_await wait(_tweenTime / 2);
  }
  tween(grown, {Size = blockSize, Position = RIGHT}, _tweenTime, Easing::InOutSine);
  co_await wait(1.1 * _tweenTime);
  co_return Done{};
}

}  // namespace loading_screen
