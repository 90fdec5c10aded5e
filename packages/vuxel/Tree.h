#pragma once

#include <memory>
#include <string>

#include "packages/vuxel/Element.h"

namespace vuxel {

class Runtime;
struct Instance;

// Components inside an object that other code built.
class Tree {
 public:
  // Mounted when this returns; throws what `init` and `render` throw.
  Tree(Element element, ObjectRef parent, std::string name);
  ~Tree();  // unmounted when this returns
  Tree(const Tree&) = delete;
  Tree& operator=(const Tree&) = delete;
  void update(Element element);

 private:
  std::weak_ptr<Runtime> _runtime;  // gone with its engine
  Instance* _root = nullptr;
  const ObjectRef _parent;
  const std::string _name;
};

}  // namespace vuxel
