#pragma once

#include "common/navigation/actions.h"
#include "packages/kelta/Store.h"

// Nobody goes back while it stands.
class BackNavigationLock {
 public:
  explicit BackNavigationLock(kelta::Store& store) : _store(store) {
    _store.dispatch(actions::SetBackNavigationDisabled{true});
  }
  ~BackNavigationLock() { _store.dispatch(actions::SetBackNavigationDisabled{false}); }
  BackNavigationLock(const BackNavigationLock&) = delete;
  BackNavigationLock& operator=(const BackNavigationLock&) = delete;

 private:
  kelta::Store& _store;
};
