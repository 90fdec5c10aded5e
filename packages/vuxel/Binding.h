#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "base/Error.h"
#include "engine/Attributes.h"

namespace vuxel {

// Stands wherever an attribute's value may. Copies are one binding.
template <class T>
class Binding {
 public:
  explicit Binding(T value) : _source(std::make_shared<Source>(std::move(value))) {}

  const T& get() const { return _source->value; }
  void set(T value) const {  // writes to the objects at once, without a render; an equal value too
    if (_source->isMapped) throw Error("A mapped binding follows another one");
    _source->put(std::move(value));
  }

  template <class F>
  auto map(F change) const {  // a binding that follows this one
    using Changed = std::remove_cvref_t<std::invoke_result_t<F&, const T&>>;
    Binding<Changed> mapped(change(get()));
    mapped._source->isMapped = true;
    mapped._source->following =
        _source->changed.connect([from = _source.get(), to = mapped._source.get(),
                                  change = std::move(change)]() mutable { to->put(change(from->value)); });
    mapped._source->followed = _source;
    return mapped;
  }

  const std::shared_ptr<ValueSource> source() const { return _source; }
  bool operator==(const Binding&) const = default;

 private:
  template <class>
  friend class Binding;

  struct Source final : ValueSource {
    explicit Source(T start) : value(std::move(start)) {}
    void put(T next) {
      value = std::move(next);
      changed.fireGuarded();
    }
    Value current() const override {
      if constexpr (AttributeType<T>) {
        return toValue(value);
      } else {
        throw Error("No attribute takes what this binding holds");
      }
    }

    T value;
    bool isMapped = false;
    std::shared_ptr<ValueSource> followed;
    Connection following;
  };

  std::shared_ptr<Source> _source;
};

}  // namespace vuxel
