#pragma once

#include <exception>
#include <memory>
#include <string>
#include <vector>

#include "packages/vuxel/Instance.h"

namespace vuxel {

// Keeps the engine's objects in step with the elements of every tree. One an engine.
class Runtime : public std::enable_shared_from_this<Runtime> {
 public:
  Runtime();
  ~Runtime();
  static Runtime& current();

  Instance* mountTree(Element portal);
  void updateTree(Instance& root, Element portal);
  void unmountTree(Instance& root);

  void mark(Instance& instance);  // to be looked at in the next round
  void follow(kelta::Readers& readers);

 private:
  struct Commit {   // what is left to do when all stand
    struct Group {  // of what one marked instance has changed
      std::uint32_t depth;
      std::size_t begin, end;
    };
    std::vector<Instance*> components;  // mounted or updated, children first
    std::vector<Group> groups;
    std::vector<Instance*> unsorted;
  };

  bool update();  // rounds until none is marked
  void runRound(const std::vector<Instance*>& marked);
  void refreshStores();
  template <class Work>
  void commit(Work work);  // then tells the components

  Instance* mount(const Element& element, const std::string* key, Instance* parent, Instance* before, Object* host);
  void fill(Instance& at, Object* host);
  void fillObject(Instance& at);
  void fillComponent(Instance& at, Object* host);
  void fillChildren(Instance& at, Object* host);
  void mountLate(const Element& element, const std::string* key, Instance& parent, Instance* before);
  void unmount(Instance& at);

  void update(Instance& at, const Element& wanted);  // of the same kind
  void updateObject(Instance& at, const ObjectDescription& before);
  void updateComponent(Instance& at, const Element& before);
  void updateChildren(Instance& at);
  void updateOrReplace(Instance& at, const Element& wanted);
  void markReaders(Instance& below, std::uintptr_t context);
  void markUnsorted(Instance* at);

  std::vector<Instance*> _marked;                      // for the next round
  std::vector<std::vector<Instance*>> _levels;         // of the running one, by depth
  std::vector<std::pair<Instance*, Element>> _wanted;  // trees with a new element
  std::vector<std::shared_ptr<kelta::Readers>> _stores;
  std::vector<std::unique_ptr<Instance>> _trees;
  std::vector<std::unique_ptr<Instance>> _unmounted;  // until the frame ends
  Commit* _commit = nullptr;
  bool _isInRound = false;
  int _rounds = 0;  // in this frame
  Connection _frameBegins, _frameEnds;
};

}  // namespace vuxel
