/*
 * Accepts selection calls without keeping anything: get() gives an empty reference whatever was
 * set, and input, groups and time have no effect.
 */
#include "engine/Selection.h"

namespace engine {
struct Selection::State {};
Selection::Selection(Engine&) {}
Selection::~Selection() = default;
ObjectRef Selection::get() const { return {}; }
void Selection::set(ObjectRef) {}
void Selection::group(const std::string&, ObjectRef) {}
void Selection::ungroup(const std::string&) {}
void Selection::handle(const Input&) {}
void Selection::objectLeft(Object&) {}
void Selection::advance(double) {}
void Selection::settle() {}
}  // namespace engine
