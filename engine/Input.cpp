#include "engine/Input.h"

namespace engine {
struct InputService::State {};
InputService::InputService(Engine&) {}
InputService::~InputService() = default;
void InputService::queue(const Input&) {}
void InputService::queueText(std::string) {}
void InputService::queueReturnKey() {}
void InputService::queueBack() {}
void InputService::queueStatusBarTap() {}
bool InputService::held(KeyCode) const { return false; }
ObjectRef InputService::focusedBox() const { return {}; }
void InputService::focus(Object&) {}
void InputService::release() {}
ObjectRef InputService::objectAt(Vector2) const { return {}; }
void InputService::attributeChanged(Object&, AttributeId) {}
void InputService::objectLeft(Object&) {}
void InputService::advance(double) {}
}  // namespace engine
