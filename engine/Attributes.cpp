/*
 * Keeps attribute values and handlers, and gives attributes and events their names as text. A bit
 * mask says which attributes are set, and their values lie in one list in the order of the bits,
 * so `set` and `erase` change both together. Copies share that list until `own` splits it off
 * before a change.
 */
#include "engine/Attributes.h"

#include <algorithm>
#include <span>

#include "engine/Object.h"

// `Stopped` is the last event, and an EventId has one byte for the attributes, the readings and
// the events together.
static_assert(static_cast<std::size_t>(EventNumber::Stopped) < 256);

std::string_view toText(AttributeId id) {
  static constexpr std::array NAMES = {
#define X(name, type) std::string_view(#name),
      ENGINE_ATTRIBUTES(X) ENGINE_READINGS(X)
#undef X
  };
  return id < AttributeId::Count ? NAMES[static_cast<std::size_t>(id)] : std::string_view();
}

std::string eventName(EventId event) {
  static constexpr std::array NAMES = {
#define X(name, ...) #name,
      ENGINE_EVENTS(X)
#undef X
  };
  if (event < ATTRIBUTE_COUNT) return "changed(" + std::string(toText(static_cast<AttributeId>(event))) + ")";
  // `First` is itself no event, hence the 1: `Activated` is ATTRIBUTE_COUNT + 1 and gets index 0.
  // A number outside the list makes `at` throw.
  return NAMES.at(event - static_cast<std::size_t>(EventNumber::First) - 1);
}

// Made once, and not in each file that describes an object.
Setting::~Setting() = default;
Attributes::Attributes() = default;
Attributes::Attributes(const Attributes& other) = default;
Attributes::Attributes(Attributes&& other) noexcept = default;
Attributes& Attributes::operator=(const Attributes& other) = default;
Attributes& Attributes::operator=(Attributes&& other) noexcept = default;
Attributes::~Attributes() = default;

Attributes::Values::List& Attributes::Values::own() {
  if (!_kept) {
    _kept = new Kept;
  } else if (_kept->copies > 1) {
    Kept* const copy = new Kept;
    // Reserved before the assignment, which keeps the capacity, so that one insertion afterwards
    // need not move the list.
    copy->list.reserve(_kept->list.size() + 1);
    copy->list = _kept->list;
    --std::exchange(_kept, copy)->copies;
  }
  return _kept->list;
}

bool Attributes::Values::operator==(const Values& other) const {
  if (_kept == other._kept) return true;
  // No list and an emptied one are equal, since erasing the last value leaves its list in place.
  return _kept && other._kept ? _kept->list == other._kept->list : empty() && other.empty();
}

Attributes::Attributes(std::initializer_list<Item> items) {
  if (items.size() > 0) _values.own().reserve(items.size());
  for (const Item& item : items) {
    if (item.attributes) {
      join(*item.attributes);
    } else if (item.handler) {
      add(std::move(*item.handler));
    } else {
      for (Setting& setting : std::span(item.settings, item.count)) add(setting.id, std::move(setting.value));
    }
  }
}

void Attributes::set(AttributeId id, Value&& value) {
  const auto [word, bit] = place(id);
  // The number of set bits below this one. With bits 2 and 9 set, bit 5 gets 1, so its value goes
  // between theirs.
  const std::size_t at = index(word, bit);
  _hasSources = _hasSources || std::holds_alternative<std::shared_ptr<ValueSource>>(value);
  Values::List& values = _values.own();
  if (_mask[word] & bit) {
    values[at] = std::move(value);
    return;
  }
  constexpr std::size_t USUAL = 6;
  if (values.capacity() == 0) values.reserve(USUAL);
  _mask[word] |= bit;
  values.insert(values.begin() + static_cast<std::ptrdiff_t>(at), std::move(value));
}

void Attributes::addRef(const ObjectRef& slot) {
  // The new value is complete before `set` runs, which may replace the list that `known` points
  // into.
  const Value* const known = find(AttributeId::Ref);
  set(AttributeId::Ref, known ? ObjectRef::both(std::get<ObjectRef>(*known), slot) : slot);
}

void Attributes::add(HandlerSetting handler) {
  // An event has at most one entry: a further handler is wrapped with the known one into a single
  // function that calls them in the order of adding.
  for (HandlerSetting& known : _handlers) {
    if (known.id != handler.id) continue;
    if (known.handler == handler.handler) return;
    known.handler = [event = handler.id, first = known.handler, second = std::move(handler.handler)](
                        Object& object, const void* packed) {
      guarded([&] { object.call(event, first, packed); });
      second(object, packed);
    };
    return;
  }
  _handlers.push_back(std::move(handler));
}

// Goes through `add` and not `set`, which fills both slots of a `Ref` and chains the handlers of
// one event. Other values of `later` replace those here.
void Attributes::join(const Attributes& later) {
  later.each([this](AttributeId id, const Value& value) { add(id, Value(value)); });
  for (const HandlerSetting& handler : later._handlers) add(handler);
}

void Attributes::assign(const Attributes& other) {
  _mask = other._mask;
  _hasSources = other._hasSources;
  _values = other._values;
}

bool Attributes::erase(AttributeId id) {
  const auto [word, bit] = place(id);
  // Checked before `own`, so that erasing what is not set copies no shared list.
  if (!(_mask[word] & bit)) return false;
  Values::List& values = _values.own();
  values.erase(values.begin() + static_cast<std::ptrdiff_t>(index(word, bit)));
  _mask[word] &= ~bit;
  return true;
}

bool Attributes::operator==(const Attributes& other) const {
  // The masks must match too, as the list does not say which attributes its values belong to.
  // `_hasSources` is left out because it stays true after a source is replaced. Handlers have to
  // match in order as well.
  if (_mask != other._mask || !(_values == other._values) || _handlers.size() != other._handlers.size()) return false;
  for (std::size_t i = 0; i < _handlers.size(); ++i) {
    if (_handlers[i].id != other._handlers[i].id || _handlers[i].handler != other._handlers[i].handler) return false;
  }
  return true;
}
