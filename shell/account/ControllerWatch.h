#pragma once

#include <memory>

#include "engine/Owner.h"
#include "packages/kelta/Store.h"

namespace shell {

// While the controller of whoever plays with one is gone, nothing can be done but bring it back.
class ControllerWatch final : public Owner {
 public:
  explicit ControllerWatch(kelta::Store& store);
  ~ControllerWatch() override = default;

  void checkUserConnected();  // for whoever needs the controller now

 private:
  void lost();
  kelta::Store& _store;
  std::shared_ptr<void> _panel;
};

}  // namespace shell
