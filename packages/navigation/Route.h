#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "base/Shared.h"

namespace navigation {

// A value of any type that can be compared. It equals an equal one of the same type.
class Param {
 public:
  template <class T>
  requires(!std::is_same_v<T, Param>) Param(T value) : _kept(std::make_shared<Of<T>>(std::move(value))) {}  // NOLINT
  Param(const char* text) : Param(std::string(text)) {}                                                     // NOLINT

  template <class T>
  const T* as() const {  // null for another type
    const auto* const kept = dynamic_cast<const Of<T>*>(_kept.get());
    return kept ? &kept->value : nullptr;
  }
  bool operator==(const Param& other) const { return _kept == other._kept || _kept->equals(*other._kept); }

 private:
  struct Kept {
    virtual ~Kept() = default;
    virtual bool equals(const Kept& other) const = 0;
  };
  template <class T>
  struct Of final : Kept {
    explicit Of(T given) : value(std::move(given)) {}
    bool equals(const Kept& other) const override {
      const auto* const same = dynamic_cast<const Of*>(&other);
      return same && same->value == value;
    }
    const T value;
  };
  std::shared_ptr<const Kept> _kept;
};
using Params = std::map<std::string, Param, std::less<>>;

// Where a person stands: a screen, or a navigator with routes of its own. The same pointer means "unchanged".
struct Route {
  std::string routeName = {};
  Params params = {};
  std::vector<Shared<Route>> routes = {};  // of a stack, from the bottom; of a switch, all that it has
  int index = 0;                           // the active one, from 1; 0: this is a screen
  int key = 0;                             // no other route of its navigator has had it
  int lastKey = 0;                         // given to one of `routes`
};

const Route& activeScreen(const Route& route);  // the one that is shown

struct Place {
  std::string routeName;
  Params params = {};
};

// What leads from one route to the next. `Navigator.h` says what each does.
struct Action {
  enum class Kind { Push, Navigate, GoBack, Reset };
  Kind kind = Kind::GoBack;
  std::vector<Place> places = {};  // where to
};

}  // namespace navigation
