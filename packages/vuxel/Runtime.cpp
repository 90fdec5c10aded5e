#include "packages/vuxel/Runtime.h"

#include <algorithm>
#include <bit>
#include <string_view>
#include <unordered_map>

#include "engine/Engine.h"
#include "engine/Local.h"

namespace vuxel {

namespace {

constexpr int MAX_ROUNDS = 20;  // in a frame

const Attributes& attributesOf(const Instance& at) {
  return static_cast<const ObjectDescription&>(*at.element).attributes;
}

bool holdsObject(const Instance& at) {  // those below stand in
  return at.element->type == Description::Type::Object || at.element->type == Description::Type::Portal;
}

bool canBecome(const Instance& at, const Element& wanted) {
  if (at.element->type != wanted->type || at.element->identity != wanted->identity) return false;
  return wanted->type != Description::Type::Portal ||
         static_cast<const PortalDescription&>(*wanted).parent.get() == at.object.get();
}

bool hasRepeatedKeys(const Children& children) {
  constexpr std::size_t FEW = 8;
  if (children.size() <= FEW) {
    for (auto child = children.begin(); child != children.end(); ++child) {
      const auto isSame = [child](const Child& other) { return other.element && other.key == child->key; };
      if (child->element && std::any_of(children.begin(), child, isSame)) return true;
    }
    return false;
  }
  std::vector<const Child*> places(std::bit_ceil(2 * children.size()), nullptr);
  for (const Child& child : children) {
    if (!child.element) continue;
    std::size_t at = std::hash<std::string>()(child.key) & (places.size() - 1);
    for (; places[at]; at = (at + 1) & (places.size() - 1)) {
      if (places[at]->key == child.key) return true;
    }
    places[at] = &child;
  }
  return false;
}

// Those that are something, and the last of their key.
template <class Visit>
void eachCounting(const Children& children, Visit visit) {
  if (!hasRepeatedKeys(children)) {
    for (const Child& child : children) {
      if (child.element) visit(child);
    }
    return;
  }
  std::unordered_map<std::string_view, const Child*> last;
  for (const Child& child : children) {
    if (child.element) last[child.key] = &child;
  }
  for (const Child& child : children) {
    if (child.element && last[child.key] == &child) visit(child);
  }
}

template <class Visit>
void eachBelow(Instance& at, Visit visit) {  // parents first; visit says whether to go on below
  for (Instance* child = at.first; child; child = child->next) {
    if (visit(*child)) eachBelow(*child, visit);
  }
}

// What a component does here may read what its `render` may, and its errors are its own.
template <class Hook>
void runHook(Instance& at, Hook hook) {  // hook(component, its description)
  ComponentBase& component = *at.component;
  const Rendering rendering(component);
  inNameOf([&] { return typeName(typeid(component)); },
           [&] { hook(component, static_cast<const ComponentDescription&>(*at.element)); });
}

using Source = std::shared_ptr<ValueSource>;

void writeAttribute(Instance& at, Object& object, AttributeId id, const Value& value, const Value* before) {
  const auto* const source = std::get_if<Source>(&value);
  const auto* const sourceBefore = before ? std::get_if<Source>(before) : nullptr;
  if (sourceBefore) std::erase_if(at.sources, [id](const auto& link) { return link.first == id; });
  if (!source) return object.write(id, value);

  Value present = (*source)->current();
  if (!sourceBefore || (*sourceBefore)->current() != present) object.write(id, std::move(present));
  at.sources.emplace_back(id, (*source)->changed.connect([&at, id, from = source->get()] {
    if (Object* const follower = at.object.get()) follower->write(id, from->current());
  }));
}

void resetAttribute(Instance& at, Object& object, AttributeId id, const Value& before) {
  if (std::holds_alternative<Source>(before)) {
    std::erase_if(at.sources, [id](const auto& link) { return link.first == id; });
  }
  id == AttributeId::Name ? object.write(id, at.name()) : object.reset(id);
}

}  // namespace

Runtime::Runtime() {
  Engine& engine = engine::current();
  engine.onUpdate = [this] { return update(); };
  _frameBegins = engine.onAnnounce.connect([this] { _rounds = 0; });
  _frameEnds = engine.ended.connect([this] {
    std::erase_if(_marked, [](const Instance* at) { return at->isGone; });
    const auto unmounted = std::exchange(_unmounted, {});
  });
}

Runtime::~Runtime() {  // the engine ends, and its objects after this
  for (const auto& tree : _trees) {
    tree->isGone = true;
    eachBelow(*tree, [](Instance& at) {
      if (at.element->type == Description::Type::Object && at.object) at.object->setHandlers(nullptr);
      return at.isGone = true;
    });
  }
  for (const auto& tree : _trees) {
    eachBelow(*tree, [](Instance& at) {
      if (at.component) at.component->end();
      return true;
    });
  }
}

Runtime& Runtime::current() { return engine::local<Runtime>(); }

template <class Work>
void Runtime::commit(Work work) {
  struct Committing {
    Runtime& runtime;
    Commit* const previous;
    ~Committing() { runtime._commit = previous; }
  };
  Commit changes;
  {
    const Committing committing{*this, std::exchange(_commit, &changes)};
    work();
    for (Instance* const at : changes.unsorted) {
      at->isUnsorted = false;
      Object* const object = at->object.get();
      if (at->isGone || !object) continue;
      std::vector<Object*> order;
      eachBelow(*at, [&order](const Instance& child) {
        if (child.element->type == Description::Type::Object && child.object) order.push_back(child.object.get());
        return !holdsObject(child);
      });
      object->sortChildren(order);
    }
  }
  // What a deeper instance has changed stands below or beside what a higher one has: it hears first.
  std::vector<Commit::Group>& groups = changes.groups;
  std::stable_sort(groups.begin(), groups.end(), [](const auto& a, const auto& b) { return a.depth > b.depth; });
  for (const Commit::Group& group : groups) {
    for (std::size_t i = group.begin; i < group.end; ++i) {
      Instance& at = *changes.components[i];
      if (at.isGone) continue;
      guarded([&] {
        runHook(at, [&](ComponentBase& component, const ComponentDescription& described) {
          std::exchange(at.isMounted, true) ? described.tellUpdated(component) : component.didMount();
        });
      });
    }
  }
}

Instance* Runtime::mountTree(Element portal) {
  static const std::string NO_NAME;
  if (!_isInRound) refreshStores();
  Instance* root = nullptr;
  commit([&] {
    root = mount(portal, &NO_NAME, nullptr, nullptr, nullptr);
    _trees.emplace_back(root);
    _commit->groups.push_back({0, 0, _commit->components.size()});
  });
  return root;
}

void Runtime::updateTree(Instance& root, Element portal) {
  std::erase_if(_wanted, [&](const auto& wanted) { return wanted.first == &root; });
  _wanted.emplace_back(&root, std::move(portal));
  if (_isInRound) return;
  refreshStores();
  runRound({});
}

void Runtime::unmountTree(Instance& root) {
  const auto owned = std::find_if(_trees.begin(), _trees.end(), [&](const auto& tree) { return tree.get() == &root; });
  owned->release();
  _trees.erase(owned);
  std::erase_if(_wanted, [&](const auto& wanted) { return wanted.first == &root; });
  unmount(root);
}

void Runtime::mark(Instance& at) {
  if (at.isMarked || at.isGone || !at.isStarted) return;
  at.isMarked = true;
  _marked.push_back(&at);
}

void Runtime::follow(kelta::Readers& readers) {
  for (const auto& known : _stores) {
    if (known.get() == &readers) return;
  }
  _stores.push_back(readers.shared_from_this());
  readers.refresh();
}

void Runtime::refreshStores() {
  std::erase_if(_stores, [](const auto& readers) { return readers.use_count() == 1; });
  for (const auto& readers : _stores) readers->refresh();
}

bool Runtime::update() {
  bool hasChanged = false;
  while (true) {
    refreshStores();
    if (_marked.empty() && _wanted.empty()) return hasChanged;
    if (_rounds >= MAX_ROUNDS) {
      if (_rounds++ == MAX_ROUNDS)
        engine::current().warn("Components did not come to rest within 20 rounds of a frame");
      return hasChanged;
    }
    ++_rounds;
    hasChanged = true;
    runRound(std::exchange(_marked, {}));
  }
}

void Runtime::runRound(const std::vector<Instance*>& marked) {
  commit([&] {
    struct Round {
      bool& flag;
      explicit Round(bool& on) : flag(on) { flag = true; }
      ~Round() { flag = false; }
    } const round(_isInRound);

    const auto group = [this](Instance& at, auto work) {
      const std::size_t begin = _commit->components.size();
      guarded(work);
      _commit->groups.push_back({at.depth, begin, _commit->components.size()});
    };
    for (const auto& [root, wanted] : std::exchange(_wanted, {})) {
      group(*root, [&, at = root, &element = wanted] { update(*at, element); });
    }
    const auto toLevel = [this](Instance& at) {
      if (at.depth >= _levels.size()) _levels.resize(at.depth + 1);
      _levels[at.depth].push_back(&at);
    };
    for (Instance* const at : marked) toLevel(*at);
    for (std::size_t depth = 0; depth < _levels.size(); ++depth) {
      for (std::size_t i = 0; i < _levels[depth].size(); ++i) {  // both may grow
        Instance& at = *_levels[depth][i];
        if (at.isMarked && !at.isGone) group(at, [&] { updateComponent(at, at.element); });
      }
      _levels[depth].clear();
    }
  });
}

// Mounting

Instance* Runtime::mount(const Element& element, const std::string* key, Instance* parent, Instance* before,
                         Object* host) {
  if (parent && parent->isGone) return nullptr;
  auto* const at = new Instance(element, key, parent);
  if (parent) parent->insert(*at, before);
  try {
    fill(*at, host);
  } catch (...) {
    unmount(*at);
    throw;
  }
  return at;
}

void Runtime::fill(Instance& at, Object* host) {
  switch (at.element->type) {
    case Description::Type::Object:
      fillObject(at);
      if (Object* const object = at.object.get()) object->setParent(host);
      return;
    case Description::Type::Component: return fillComponent(at, host);
    case Description::Type::Portal:
      at.object = static_cast<const PortalDescription&>(*at.element).parent->ref();
      return fillChildren(at, at.object.get());
    default: return fillChildren(at, host);
  }
}

void Runtime::fillObject(Instance& at) {
  const auto& described = static_cast<const ObjectDescription&>(*at.element);
  Object& object = *new Object(described.kind, engine::current());
  at.object = object.ref();
  object.setHandlers(&described.attributes.handlers());
  if (described.attributes.hasSources()) {
    object.setValues({}, at.name());
    described.attributes.each(
        [&](AttributeId id, const Value& value) { writeAttribute(at, object, id, value, nullptr); });
  } else {
    object.setValues(described.attributes, at.name());
  }
  fillChildren(at, &object);
}

void Runtime::fillComponent(Instance& at, Object* host) {
  at.component = static_cast<const ComponentDescription&>(*at.element).create();
  at.component->_instance = &at;
  Element shown;
  runHook(at, [&](ComponentBase& component, const ComponentDescription& described) {
    described.giveProps(component);
    component.init();
    at.isStarted = true;
    if (!at.isGone) shown = described.render(component);
  });
  if (shown) mount(shown, nullptr, &at, nullptr, host);
  _commit->components.push_back(&at);
}

void Runtime::fillChildren(Instance& at, Object* host) {
  eachCounting(at.element->children, [&](const Child& child) { mount(child.element, &child.key, &at, nullptr, host); });
}

// Below what stands already: an error stays with the new element, which is left out.
void Runtime::mountLate(const Element& element, const std::string* key, Instance& parent, Instance* before) {
  const Instance* at = &parent;
  while (!holdsObject(*at)) at = at->parent;
  Object* const host = at->object.get();
  if (!host) return;  // other code has destroyed it
  guarded([&] { mount(element, key, &parent, before, host); });
  markUnsorted(&parent);
}

void Runtime::markUnsorted(Instance* at) {
  while (!holdsObject(*at)) at = at->parent;
  if (!std::exchange(at->isUnsorted, true)) _commit->unsorted.push_back(at);
}

void Runtime::unmount(Instance& top) {
  const auto leave = [](Instance& at) {
    if (!std::exchange(at.isMounted, false)) return true;
    guarded([&] { runHook(at, [](ComponentBase& component, const auto&) { component.willUnmount(); }); });
    return true;
  };
  const auto markGone = [](Instance& at) { return at.isGone = true; };
  const auto end = [](Instance& at) {
    if (at.component) at.component->end();
    at.sources.clear();
    if (at.element->type == Description::Type::Object && at.object) at.object->destroy();
    return true;
  };
  if (top.isGone) return;
  leave(top);
  eachBelow(top, leave);
  if (top.isGone) return;  // one of them has ended the whole tree
  markGone(top);
  eachBelow(top, markGone);
  end(top);
  eachBelow(top, end);
  if (top.parent) top.parent->remove(top);
  _unmounted.emplace_back(&top);
}

// Updating

void Runtime::updateOrReplace(Instance& at, const Element& wanted) {
  if (canBecome(at, wanted)) return update(at, wanted);
  Instance& parent = *at.parent;
  Instance* const next = at.next;
  const std::string* const key = at.key;
  unmount(at);
  mountLate(wanted, key, parent, next);
}

void Runtime::update(Instance& at, const Element& wanted) {
  if (at.isGone || wanted == at.element) return;  // what is marked below has its turn later
  const Element before = std::exchange(at.element, wanted);
  switch (wanted->type) {
    case Description::Type::Object: return updateObject(at, static_cast<const ObjectDescription&>(*before));
    case Description::Type::Component: return updateComponent(at, before);
    case Description::Type::Provider:
      if (!static_cast<const ProviderDescription&>(*wanted).isSame(static_cast<const ProviderDescription&>(*before))) {
        markReaders(at, wanted->identity);
      }
      return updateChildren(at);
    default: return updateChildren(at);
  }
}

void Runtime::updateObject(Instance& at, const ObjectDescription& before) {
  Object* const object = at.object.get();
  if (!object) return;  // other code has destroyed it
  const Attributes& attributes = attributesOf(at);
  object->setHandlers(&attributes.handlers());
  attributes.each([&](AttributeId id, const Value& value) {
    const Value* const earlier = before.attributes.find(id);
    if (!earlier || *earlier != value) writeAttribute(at, *object, id, value, earlier);
  });
  before.attributes.each([&](AttributeId id, const Value& earlier) {
    if (!attributes.find(id)) resetAttribute(at, *object, id, earlier);
  });
  updateChildren(at);
}

void Runtime::updateComponent(Instance& at, const Element& before) {
  at.isMarked = false;
  const bool hasStoreChanged = std::exchange(at.hasStoreChanged, false);
  const bool mustRender = std::exchange(at.mustRender, false);
  bool isNew = false;
  Element shown;
  try {
    runHook(at, [&](ComponentBase& component, const ComponentDescription& described) {
      isNew = described.update(component, *before, hasStoreChanged, mustRender);
      if (isNew && !at.isGone) shown = described.render(component);
    });
    if (!isNew) return;
  } catch (...) {  // it keeps its last picture until it is asked again
    at.hasStoreChanged = at.mustRender = true;
    return EscapedErrors::report(std::current_exception());
  }
  if (at.first && shown) {
    updateOrReplace(*at.first, shown);
  } else if (at.first) {
    unmount(*at.first);
  } else if (shown) {
    mountLate(shown, nullptr, at, nullptr);
  }
  _commit->components.push_back(&at);
}

void Runtime::updateChildren(Instance& at) {
  const Children& children = at.element->children;
  Instance* next = at.first;
  const bool isSameList = std::all_of(children.begin(), children.end(), [&next](const Child& child) {
    if (!child.element) return true;
    if (!next || *next->key != child.key) return false;
    next = next->next;
    return true;
  });
  if (isSameList && !next) {
    next = at.first;
    for (const Child& child : children) {
      if (!child.element) continue;
      Instance& present = *std::exchange(next, next->next);
      present.key = &child.key;
      updateOrReplace(present, child.element);
    }
    return;
  }

  std::unordered_map<std::string_view, Instance*> present;
  for (Instance* child = at.first; child; child = child->next) present.emplace(*child->key, child);
  std::vector<std::pair<const Child*, Instance*>> wanted;
  eachCounting(children, [&](const Child& child) {
    const auto found = present.find(child.key);
    const bool stays = found != present.end() && canBecome(*found->second, child.element);
    wanted.emplace_back(&child, stays ? std::exchange(found->second, nullptr) : nullptr);
  });
  for (Instance* child = at.first; child;) {  // who goes hears nothing new
    Instance& old = *std::exchange(child, child->next);
    if (present[*old.key]) unmount(old);
  }
  for (const auto& [child, instance] : wanted) {
    if (!instance) continue;
    instance->key = &child->key;
    at.remove(*instance);
    at.insert(*instance, nullptr);
  }
  markUnsorted(&at);
  next = at.first;
  for (const auto& [child, instance] : wanted) {
    if (instance) {
      next = instance->next;
      update(*instance, child->element);
    } else {
      mountLate(child->element, &child->key, at, next);
    }
  }
}

void Runtime::markReaders(Instance& below, std::uintptr_t context) {
  eachBelow(below, [this, context](Instance& at) {
    if (at.component && (at.contextsRead & Instance::bitOf(context)) != 0) {
      at.mustRender = at.hasStoreChanged = true;
      if (!std::exchange(at.isMarked, true)) {
        if (at.depth >= _levels.size()) _levels.resize(at.depth + 1);
        _levels[at.depth].push_back(&at);
      }
    }
    return at.element->identity != context;
  });
}

}  // namespace vuxel
