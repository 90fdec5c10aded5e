#pragma once

#include "packages/immo/Map.h"

// Handlers for slices that only store what an action holds:
//   const kelta::Slice<bool> slices::TabBarVisible{"TabBarVisible", true,
//   kelta::put(&actions::SetTabBarVisible::isVisible)};
namespace kelta {

template <class Action, class T>
auto put(T Action::*field) {  // in place of the whole value
  return [field](const T&, const Action& action) { return action.*field; };
}

template <class T, class Part, class Action, class Given>
auto put(Part T::*part, Given Action::*field) {  // one field of the value
  return [part, field](const T& value, const Action& action) {
    T changed = value;
    changed.*part = action.*field;
    return changed;
  };
}

template <class Action, class Key, class T>
auto putEntry(Key Action::*key, T Action::*field) {  // one entry of a map
  return
      [key, field](const immo::Map<Key, T>& map, const Action& action) { return map.set(action.*key, action.*field); };
}

template <class Action, class Key, class T>
auto putEntries(immo::Map<Key, T> Action::*entries) {  // the given entries; others stay
  return [entries](const immo::Map<Key, T>& map, const Action& action) {
    return (action.*entries).empty() ? map : map.join(action.*entries);
  };
}

}  // namespace kelta
