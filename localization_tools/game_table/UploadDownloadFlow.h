#pragma once

#include <functional>
#include <optional>
#include <string>

#include "localization_tools/game_table/PatchInfo.h"
#include "localization_tools/game_table/WebTableInterface.h"

namespace localization_tools {

// How an operation failed: what the status ribbon shows, and what goes to the tool's output.
class ErrorInfo : public Failure {
 public:
  explicit ErrorInfo(const std::string& ribbonMessage, std::optional<std::string> warningMessage = {})
      : Failure(ribbonMessage.empty() ? "Unexpected error" : ribbonMessage),
        _warningMessage(std::move(warningMessage)) {}
  std::string getRibbonMessage() const { return what(); }
  std::string getWarningMessage() const { return _warningMessage.value_or("Unexpected error"); }
  bool hasWarningMessage() const { return _warningMessage.has_value(); }

 private:
  std::optional<std::string> _warningMessage;
};

// The creator's way from a button to the end of a download or an upload. One at a time: a second one rejects with
// "busy", any other failure is an ErrorInfo. Each step is told in the status ribbon.
class UploadDownloadFlow final : public TaskOwner {
 public:
  using Table = Shared<engine::LocalizationTable>;
  using ComputePatchFunc = std::function<Promise<Shared<PatchInfo>>(UniverseId, Table)>;

  struct Props {
    std::function<void(const std::string&)> setMessage;
    std::function<void(bool nonInteractive, bool showProgressIndicator)> updateBusyMode;
    std::function<Promise<Table>()> openCSV;
    std::function<Promise<Done>(Table)> saveCSV;
    std::function<Promise<Done>(Shared<PatchInfo>)> confirmUpload;  // rejects when the creator says no
    std::function<Promise<Done>(UniverseId, Shared<PatchInfo>)> uploadPatch;
    std::function<Promise<Table>(UniverseId)> downloadGameTable;
    std::function<void(UniverseId)> requestAssetGeneration;
  };
  explicit UploadDownloadFlow(Props props) : _props(std::move(props)) {}

  Promise<Table> OnDownload(UniverseId gameId);
  Promise<Shared<PatchInfo>> OnUpload(ComputePatchFunc computePatch, UniverseId gameId);

 private:
  struct BusyMode;
  static const BusyMode NOT_BUSY, GETTING_USER_INPUT, COMPUTING;
  void enter(const BusyMode& mode, const std::string& message);

  const Props _props;
  bool _busy = false;
};

}  // namespace localization_tools
