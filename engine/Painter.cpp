/*
 * Keeps an empty bitmap of 0 by 0 as the screen; drawing and changes leave it so, and no object
 * counts as loaded.
 */
#include "engine/Painter.h"

namespace engine {
struct Painter::State {
  Bitmap screen;
};
void writePng(const Bitmap&, const std::string&) {}
Painter::Painter(Engine&) : _state(new State) {}
Painter::~Painter() = default;
void Painter::draw() {}
const Bitmap& Painter::screen() const { return _state->screen; }
void Painter::attributeChanged(Object&, AttributeId) {}
bool Painter::isLoaded(const Object&) const { return false; }
void Painter::invalidate() {}
void Painter::setEnabled(bool) {}
}  // namespace engine
