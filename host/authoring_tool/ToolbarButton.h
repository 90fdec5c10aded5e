#pragma once

#include "engine/host/ToolHost.h"
#include "packages/vuxel/Pointer.h"

namespace host {

struct ToolbarButtonProps {
  engine::ToolButton* button = nullptr;
  Callback<void(const std::string&)> explain = {};  // with its tooltip while the pointer is over it, else ""
  bool operator==(const ToolbarButtonProps&) const = default;
};

class ToolbarButton final : public vuxel::Component<ToolbarButtonProps> {
  void init() override;
  vuxel::Element render() override;

  vuxel::Pointer _pointer{*this};
};

}  // namespace host
