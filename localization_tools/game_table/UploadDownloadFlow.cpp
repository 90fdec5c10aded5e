#include "localization_tools/game_table/UploadDownloadFlow.h"

namespace localization_tools {

namespace {

// Goes on with the result; a failure becomes what `toErrorInfo` makes of its text.
template <class T, class F>
Promise<T> orElse(Promise<T> work, F toErrorInfo) {
  try {
    co_return co_await work;
  } catch (const std::exception& failure) {
    throw toErrorInfo(std::string(failure.what()));
  }
}

auto always(std::string ribbonMessage) {
  return [ribbonMessage](const std::string&) { return ErrorInfo(ribbonMessage); };
}

auto ofPrompt(std::string ifCancelled, std::string ifFailed) {
  return [ifCancelled, ifFailed](const std::string& text) {
    return text == engine::ToolHost::NO_FILE_SELECTED ? ErrorInfo(ifCancelled) : ErrorInfo(ifFailed, text);
  };
}

}  // namespace

struct UploadDownloadFlow::BusyMode {
  bool nonInteractive, showProgressIndicator;
};
const UploadDownloadFlow::BusyMode UploadDownloadFlow::NOT_BUSY{false, false};
const UploadDownloadFlow::BusyMode UploadDownloadFlow::GETTING_USER_INPUT{true, false};
const UploadDownloadFlow::BusyMode UploadDownloadFlow::COMPUTING{true, true};

void UploadDownloadFlow::enter(const BusyMode& mode, const std::string& message) {
  _busy = mode.nonInteractive;
  _props.setMessage(message);
  _props.updateBusyMode(mode.nonInteractive, mode.showProgressIndicator);
}

Promise<UploadDownloadFlow::Table> UploadDownloadFlow::OnDownload(UniverseId gameId) {
  if (_busy) throw Failure("busy");
  try {
    enter(COMPUTING, "Downloading table...");
    const Table table =
        co_await orElse(_props.downloadGameTable(gameId), [](const std::string& text) { return ErrorInfo(text); });
    enter(GETTING_USER_INPUT, "Select CSV file...");
    co_await orElse(_props.saveCSV(table), ofPrompt("Save CSV canceled", "CSV write failed"));
    enter(NOT_BUSY, "Table written to file");
    co_return table;
  } catch (const ErrorInfo& error) {
    enter(NOT_BUSY, error.getRibbonMessage());
    throw;
  }
}

Promise<Shared<PatchInfo>> UploadDownloadFlow::OnUpload(ComputePatchFunc computePatch, UniverseId gameId) {
  if (_busy) throw Failure("busy");
  try {
    enter(GETTING_USER_INPUT, "Open CSV file...");
    const Table table = co_await orElse(_props.openCSV(), ofPrompt("Open CSV canceled", "CSV read failed"));
    enter(COMPUTING, "Computing patch...");
    const auto patchInfo = co_await orElse(computePatch(gameId, table), [](const std::string& cause) {
      return ErrorInfo("Compute patch failed", cause.substr(0, cause.find(" (See Output)")));  // it goes there itself
    });
    enter(GETTING_USER_INPUT, "Confirm upload...");
    co_await orElse(_props.confirmUpload(patchInfo), always("Upload canceled"));
    enter(COMPUTING, "Uploading patch...");
    co_await orElse(_props.uploadPatch(gameId, patchInfo), always("Upload failed"));
    enter(NOT_BUSY, "Upload complete");
    _props.requestAssetGeneration(gameId);
    co_return patchInfo;
  } catch (const ErrorInfo& error) {
    enter(NOT_BUSY, error.getRibbonMessage());
    throw;
  }
}

}  // namespace localization_tools
