#pragma once

#include "packages/vuxel/Tree.h"

class Engine;

namespace host {

// What a device itself lays over a program while somebody edits a text: the menu that cuts, copies and pastes, and on
// phones and tablets the grips of what is selected, and a keyboard.
class TextInputLayer {
 public:
  explicit TextInputLayer(Engine& engine);

 private:
  vuxel::Tree _tree;
};

}  // namespace host
