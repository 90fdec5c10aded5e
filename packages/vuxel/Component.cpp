#include "packages/vuxel/Component.h"

#include "packages/vuxel/Runtime.h"

namespace vuxel {

bool ComponentBase::isGone() const { return !_instance || _instance->isGone; }

void ComponentBase::stateSet() { Runtime::current().mark(*_instance); }

void ComponentBase::renderAgain() {
  if (isGone()) return;
  _instance->mustRender = true;
  Runtime::current().mark(*_instance);
}

void ComponentBase::stateChanged() {
  _instance->hasStoreChanged = true;
  Runtime::current().mark(*_instance);
}

void ComponentBase::readStore(const std::function<void(const kelta::State&)>& read) {
  kelta::Readers& readers = service<kelta::Store>().readers();
  Runtime::current().follow(readers);
  readers.read(*this, read);
}

const void* ComponentBase::findValue(std::uintptr_t id) const {
  _instance->contextsRead |= Instance::bitOf(id);
  for (const Instance* provider = _instance->provider; provider; provider = provider->provider) {
    if (provider->element->identity == id) return static_cast<const ProviderDescription&>(*provider->element).value();
  }
  return nullptr;
}

void ComponentBase::throwNoContext(const char* type) { throw Error(std::string("Nothing above provides ") + type); }

const ComponentBase& ComponentBase::rendering() {
  if (!Rendering::now) throw Error("No component renders now: a handler asks its own for context<T>()");
  return *Rendering::now;
}

}  // namespace vuxel
