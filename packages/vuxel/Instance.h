#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Pooled.h"
#include "packages/vuxel/Component.h"

namespace vuxel {

// One mounted element. Its children are linked in the order in which they stand.
struct Instance final : Pooled {
  Instance(Element what, const std::string* name, Instance* above);
  ~Instance();
  Instance(const Instance&) = delete;
  Instance& operator=(const Instance&) = delete;

  Element element;
  const std::string* key;  // in the parent's description; null: the parent's own
  Instance* parent;
  Instance* provider = nullptr;  // the nearest above
  Instance* first = nullptr;
  Instance* last = nullptr;
  Instance* previous = nullptr;
  Instance* next = nullptr;

  ObjectRef object;
  std::vector<std::pair<AttributeId, Connection>> sources;  // that the object's attributes follow
  std::unique_ptr<ComponentBase> component;
  std::uint64_t contextsRead = 0;  // a bit for each
  static constexpr std::uint64_t bitOf(std::uintptr_t context) { return std::uint64_t{1} << (context % 64); }

  std::uint32_t depth;
  bool isStarted = false;  // its component is past `init`
  bool isMounted = false;  // its component has been told so
  bool isGone = false;
  bool isMarked = false;         // to be looked at in a round
  bool hasStoreChanged = false;  // what its component read there
  bool mustRender = false;       // whatever its props say
  bool isUnsorted = false;       // objects have joined its object last that stand elsewhere

  const std::string& name() const { return key ? *key : parent->name(); }
  void insert(Instance& child, Instance* before);  // null: as the last
  void remove(Instance& child);
};

// Whose hooks and `render` run now.
struct Rendering {
  explicit Rendering(const ComponentBase& component) : previous(std::exchange(now, &component)) {}
  ~Rendering() { now = previous; }
  static inline thread_local const ComponentBase* now = nullptr;
  const ComponentBase* const previous;
};

}  // namespace vuxel
