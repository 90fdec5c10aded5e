#include "engine/Attributes.h"

#include <algorithm>

static_assert(static_cast<std::size_t>(EventNumber::Stopped) < 256);

std::string_view toText(AttributeId id) {
  static constexpr std::array NAMES = {
#define X(name, type) std::string_view(#name),
      ENGINE_ATTRIBUTES(X) ENGINE_READINGS(X)
#undef X
  };
  return id < AttributeId::Count ? NAMES[static_cast<std::size_t>(id)] : std::string_view();
}

Attributes::Attributes(std::initializer_list<Item> items) {
  _values.reserve(items.size());
  for (const Item& item : items) {
    if (item.attributes) {
      join(*item.attributes);
    } else if (item.handler.handler) {
      set(std::move(item.handler));
    } else if (item.setting.id != AttributeId::Count) {
      set(std::move(item.setting));
    }
  }
}

void Attributes::set(AttributeId id, Value&& value) {
  const auto [word, bit] = place(id);
  const std::size_t at = index(word, bit);
  if (_mask[word] & bit) {
    _values[at] = std::move(value);
    return;
  }
  constexpr std::size_t USUAL = 6;
  if (_values.capacity() == 0) _values.reserve(USUAL);
  _mask[word] |= bit;
  _values.insert(_values.begin() + static_cast<std::ptrdiff_t>(at), std::move(value));
}

void Attributes::set(HandlerSetting handler) {
  for (HandlerSetting& known : _handlers) {
    if (known.id != handler.id) continue;
    known.handler = std::move(handler.handler);
    return;
  }
  _handlers.push_back(std::move(handler));
}

void Attributes::join(const Attributes& later) {
  later.each([this](AttributeId id, const Value& value) { set(id, value); });
  for (const HandlerSetting& handler : later._handlers) set(handler);
}

void Attributes::assign(const Attributes& other, std::string_view name) {
  static_assert(AttributeId::Name == AttributeId{0});
  const bool isNamed = other.find(AttributeId::Name) || name.empty();
  _mask = other._mask;
  _values.clear();
  _values.reserve(other._values.size() + 1);
  if (!isNamed) {
    _mask[0] |= 1;
    _values.emplace_back(std::string(name));
  }
  _values.insert(_values.end(), other._values.begin(), other._values.end());
}

bool Attributes::erase(AttributeId id) {
  const auto [word, bit] = place(id);
  if (!(_mask[word] & bit)) return false;
  _values.erase(_values.begin() + static_cast<std::ptrdiff_t>(index(word, bit)));
  _mask[word] &= ~bit;
  return true;
}

bool Attributes::hasSources() const {
  return std::any_of(_values.begin(), _values.end(),
                     [](const Value& value) { return std::holds_alternative<std::shared_ptr<ValueSource>>(value); });
}

bool Attributes::operator==(const Attributes& other) const {
  if (_mask != other._mask || _values != other._values || _handlers.size() != other._handlers.size()) return false;
  for (std::size_t i = 0; i < _handlers.size(); ++i) {
    if (_handlers[i].id != other._handlers[i].id || _handlers[i].handler != other._handlers[i].handler) return false;
  }
  return true;
}
