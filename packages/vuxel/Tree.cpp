#include "packages/vuxel/Tree.h"

#include "packages/vuxel/Runtime.h"

namespace vuxel {

Tree::Tree(Element element, ObjectRef parent, std::string name)
    : _runtime(Runtime::current().weak_from_this()), _parent(std::move(parent)), _name(std::move(name)) {
  _root = Runtime::current().mountTree(Portal(_parent, {{_name, std::move(element)}}));
}

void Tree::update(Element element) {
  const auto runtime = _runtime.lock();
  if (runtime && _root) runtime->updateTree(*_root, Portal(_parent, {{_name, std::move(element)}}));
}

Tree::~Tree() {
  Instance& root = *std::exchange(_root, nullptr);  // who unmounts may still ask for updates
  if (const auto runtime = _runtime.lock()) runtime->unmountTree(root);
}

}  // namespace vuxel
