#pragma once

#include <memory>

#include "engine/Owner.h"

class Engine;

namespace host {

// Makes a program's sounds heard, if there is a device for them. Without one they take as long all the same.
class Speaker final : public Owner {
 public:
  Speaker(Engine& engine, bool isAudible);
  ~Speaker() override;

 private:
  struct Device;
  std::unique_ptr<Device> _device;
};

}  // namespace host
