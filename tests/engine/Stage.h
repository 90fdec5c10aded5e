#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Input.h"

// An engine with a screen of 400 x 600, one layer on it, and hands to touch what stands there.
class Stage : public testing::Test {
 protected:
  using Log = std::vector<std::string>;

  Stage() {
    engine.host().screen.viewport.set({400, 600});
    layer->setParent(&engine.root());
  }

  // A box at `rect` of its parent, which is the layer unless given.
  ObjectRef add(Kind kind, Rect rect, const Attributes& attributes = {}, const ObjectRef& parent = {}) {
    const ObjectRef box = create(kind, {Position = Length2(0, rect.min.x, 0, rect.min.y),
                                        Size = Length2(0, rect.size().x, 0, rect.size().y), attributes});
    box->setParent(parent ? parent.get() : layer.get());
    return box;
  }

  void queue(InputKind kind, InputState state, Vector2 position, int id = 0) {
    engine.input().queue({.id = id, .kind = kind, .state = state, .position = position});
  }
  void press(Vector2 at, int id = 0) { queue(InputKind::Touch, InputState::Begin, at, id); }
  void move(Vector2 to, int id = 0) { queue(InputKind::Touch, InputState::Change, to, id); }
  void release(Vector2 at, int id = 0) { queue(InputKind::Touch, InputState::End, at, id); }
  void tap(Vector2 at) {
    press(at);
    release(at);
    engine.step(0);
  }
  void key(KeyCode code) {
    engine.input().queue({.kind = InputKind::Key, .state = InputState::Begin, .key = code});
    engine.input().queue({.kind = InputKind::Key, .state = InputState::End, .key = code});
    engine.step(0);
  }

  Log take() { return std::exchange(log, {}); }

  Log log;  // outlives the engine, whose end tells handlers too
  Engine engine;
  ObjectRef layer = create(Kind::ScreenLayer);
};
