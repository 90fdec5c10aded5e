#pragma once

#include "engine/host/ToolHost.h"
#include "packages/vuxel/Component.h"

namespace host {

struct ToolbarButtonProps {
  engine::ToolButton* button = nullptr;
  Callback<void(const std::string&)> explain = {};  // with its tooltip while the pointer is over it, else ""
  bool operator==(const ToolbarButtonProps&) const = default;
};

struct ToolbarButtonState {
  std::string icon;
  bool isEnabled = true, isActive = false, isHovered = false;
  bool operator==(const ToolbarButtonState&) const = default;
};

class ToolbarButton final : public vuxel::Component<ToolbarButtonProps, ToolbarButtonState> {
  void init() override;
  vuxel::Element render() override;
  void hover(bool isOver);
};

}  // namespace host
