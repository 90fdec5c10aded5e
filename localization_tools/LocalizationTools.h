#pragma once

#include <string>

#include "base/Shared.h"
#include "engine/host/ToolHost.h"
#include "localization_tools/test_language/LanguagesInfo.h"
#include "packages/vuxel/Component.h"

namespace localization_tools {

struct LocalizationToolsProps {
  engine::ToolWindow* window = nullptr;  // that this fills
  Shared<LanguagesInfo> allLanguagesInfo = {};
  bool operator==(const LocalizationToolsProps&) const = default;
};

struct LocalizationToolsState {
  std::string message;  // in the status ribbon
  bool operator==(const LocalizationToolsState&) const = default;
};

// The plug-in's window: its sections, and a ribbon that tells how their operations fare. Needs the service
// GameTableMain.
class LocalizationTools final : public vuxel::Component<LocalizationToolsProps, LocalizationToolsState> {
  vuxel::Element render() override;

  const Callback<void(const std::string&)> _setMessage = [this](const std::string& text) {
    setState(&LocalizationToolsState::message, text);
  };
};

}  // namespace localization_tools
