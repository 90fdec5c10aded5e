#pragma once

#include "engine/Rig.h"

// A page as the app's home shows it: friends, and sorts of games, each row scrolling across and all of them down.
struct HomePage {
  static constexpr int FRIENDS = 200, SORTS = 12, GAMES = 40;

  explicit HomePage(double width);  // of the screen

  ObjectRef page;  // as large as the screen, in no layer yet
  ObjectRef list;  // scrolls down
};

// Each address gives its own picture of 150 x 150 pixels.
engine::WebResponder pictures();
