#pragma once

#include <vector>

#include "engine/Values.h"

class Object;

namespace engine {

// The reach of a box is a rectangle in its parent's content outside of which nothing of it is drawn or touched, nor of
// what is in it. Texts are not shaped for it, so it may be too large.

// The children that are shown, from back to front: all, or those that reach into a part of the parent's content.
std::vector<Object*> shownChildren(const Object& parent);
std::vector<Object*> shownChildren(const Object& parent, const Rect& area);

void reachChanged(Object& box);             // it, or something in it, may reach elsewhere
void shownChildrenChanged(Object& parent);  // others, or in another order

Rect cut(const Rect& a, const Rect& b);  // what lies in both; upside down for nothing

}  // namespace engine
