#include "engine/Layouter.h"

#include "engine/Engine.h"
#include "engine/Object.h"

namespace engine {
struct Layouter::State {};
Layouter::Layouter(Engine&) {}
Layouter::~Layouter() = default;
void Layouter::attributeChanged(Object&, AttributeId) {}
void Layouter::textChanged(Object&) {}
void Layouter::childrenChanged(Object&) {}
void Layouter::objectLeft(Object&) {}
void Layouter::areaChanged() {}
void Layouter::update() {}
bool Layouter::report() { return false; }
Rect Layouter::area() const { return {}; }
std::vector<Object*> shownLayers(Engine&) { return {}; }
std::vector<Object*> shownChildren(const Object&) { return {}; }
}  // namespace engine
