#include "shell/screens/opener.h"

#include "packages/vuxel/Component.h"
#include "shell/screens/actions.h"

namespace shell {

Callback<void()> opener(Route route) {
  return [store = vuxel::context<kelta::Store*>(), route = std::move(route)] {
    store->dispatch(actions::OpenScreen{route});
  };
}

}  // namespace shell
