#include "packages/vuxel/Instance.h"

namespace vuxel {

Instance::Instance(Element what, const std::string* name, Instance* above)
    : element(std::move(what)), key(name), parent(above), depth(above ? above->depth + 1 : 0) {
  if (above) provider = above->element->type == Description::Type::Provider ? above : above->provider;
}

Instance::~Instance() {
  while (first) delete std::exchange(first, first->next);
}

void Instance::insert(Instance& child, Instance* before) {
  child.next = before;
  child.previous = before ? before->previous : last;
  (child.previous ? child.previous->next : first) = &child;
  (before ? before->previous : last) = &child;
}

void Instance::remove(Instance& child) {
  (child.previous ? child.previous->next : first) = child.next;
  (child.next ? child.next->previous : last) = child.previous;
  child.previous = child.next = nullptr;
}

}  // namespace vuxel
