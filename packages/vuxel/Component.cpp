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

void ComponentBase::StoreReader::stateChanged() {
  component._instance->hasStoreChanged = true;
  Runtime::current().mark(*component._instance);
}

void ComponentBase::readStore(const std::function<void(const kelta::State&)>& read) {
  kelta::Readers& readers = service<kelta::Store>().readers();
  Runtime::current().follow(readers);
  readers.read(_storeReader, read);
}

const void* ComponentBase::findValue(std::uintptr_t id) const {
  _instance->contextsRead |= Instance::bitOf(id);
  for (const Instance* provider = _instance->provider; provider; provider = provider->provider) {
    if (provider->element->identity == id) return static_cast<const ProviderDescription&>(*provider->element).value();
  }
  return nullptr;
}

void ComponentBase::throwNoContext(const std::type_info& type) const {
  std::string wanted = typeName(type);
  if (wanted.ends_with('*')) wanted = "the service " + wanted.substr(0, wanted.size() - 1);
  throw Error("Nothing above " + typeName(typeid(*this)) + " provides " + wanted);
}

void ComponentBase::end() {
  endWork();
  _storeReader.forget();
}

const ComponentBase& ComponentBase::rendering() {
  if (!Rendering::now) throw Error("No component renders now: a handler asks its own for context<T>()");
  return *Rendering::now;
}

}  // namespace vuxel
