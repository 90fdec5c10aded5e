/*
 * Declares the section that moves a game's translations between the cloud and CSV files. Its state
 * has two independent parts: the availability, set by checkAvailability, and the two busy flags,
 * set by the flow through the callbacks from steps().
 */
#pragma once

#include <cstdint>
#include <string>

#include "localization_tools/game_table/UploadDownloadFlow.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace localization_tools {

struct GameTableSectionProps {
  // Must be set before mounting, since didMount uses it without a test for null.
  engine::ToolWindow* window = nullptr;                // around this
  Callback<void(const std::string&)> setMessage = {};  // into the status ribbon
  bool operator==(const GameTableSectionProps&) const = default;
};

// UNDETERMINED lasts until the first check has answered; later answers switch between the other
// two.
enum class Availability : std::uint8_t { UNDETERMINED, AVAILABLE, NOT_AVAILABLE };

struct GameTableSectionState {
  Availability available = Availability::UNDETERMINED;
  bool nonInteractive = false;
  bool showProgressIndicator = false;
  bool operator==(const GameTableSectionState&) const = default;
};

// The buttons that bring a game's translations into a file and back. Needs the service GameTableMain.
class GameTableSection final : public vuxel::Component<GameTableSectionProps, GameTableSectionState> {
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderControls();
  vuxel::Element button(std::string label, std::string text, Promise<Done> (GameTableSection::*operation)());

  Promise<Done> checkAvailability();
  Promise<Done> download();
  Promise<Done> update();
  Promise<Done> replace();
  Promise<Done> upload(UploadDownloadFlow::ComputePatchFunc computePatch, std::string btnName);
  Promise<Done> confirm(Shared<PatchInfo> patchInfo);

  UploadDownloadFlow::Props steps();
  // Initialized before the members below, so steps() must not read them itself; its callbacks may,
  // once they are called.
  UploadDownloadFlow _flow{steps()};
  // Gives each check a turn, so that of several running at once only the latest sets the state.
  Newest _availability;
  const vuxel::Binding<double> _spinnerRotation{0};  // goes on where it stopped
};

}  // namespace localization_tools
