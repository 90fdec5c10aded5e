#include "localization_tools/game_table/UploadDownloadFlow.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"

namespace {

using namespace localization_tools;
using Table = UploadDownloadFlow::Table;

// A flow whose steps answer as a test says: "" is success, any other text a failure.
struct Steps {
  Rig rig;
  std::map<std::string, std::string> failures;
  std::string log;
  std::optional<Resolver<Table>> opening;  // answers the file prompt, for a test that holds it
  bool isHeld = false;

  template <class T>
  Promise<T> answer(const std::string& step, T value) {
    log += "(" + step + ")";
    const std::string failure = failures[step];
    return failure.empty() ? Promise<T>::resolve(value) : Promise<T>::reject(Failure(failure));
  }

  UploadDownloadFlow flow{{
      .setMessage = [this](const std::string& text) { log += text; },
      .updateBusyMode = [this](bool busy, bool spinner) { log += busy ? spinner ? " * " : " + " : "."; },
      .openCSV =
          [this] {
            if (!isHeld) return answer<Table>("open", share(engine::LocalizationTable()));
            return Promise<Table>::create([this](Resolver<Table> resolver) { opening = std::move(resolver); });
          },
      .saveCSV = [this](Table) { return answer("save", Done{}); },
      .confirmUpload = [this](Shared<PatchInfo>) { return answer("confirm", Done{}); },
      .uploadPatch = [this](UniverseId, Shared<PatchInfo>) { return answer("upload", Done{}); },
      .downloadGameTable = [this](UniverseId) { return answer<Table>("download", share(engine::LocalizationTable())); },
      .requestAssetGeneration = [this](UniverseId gameId) { log += "(assets " + gameId + ")"; },
  }};

  template <class T>
  std::string outcome(
      const Promise<T>& work) {  // with what went to the ribbon: " + " busy, " * " with a spinner, "." not busy
    const auto result = std::make_shared<std::string>("still runs");
    work.andThen([result](const T&) { *result = "done"; });
    work.catch_([result](const std::exception_ptr& error) {
      try {
        std::rethrow_exception(error);
      } catch (const ErrorInfo& info) {
        *result = info.hasWarningMessage() ? "warning: " + info.getWarningMessage() : "failed";
      } catch (const Failure& failure) {
        *result = failure.what();
      }
    });
    return std::exchange(log, {}) + " " + *result;
  }
  std::string upload() {
    return outcome(flow.OnUpload([this](UniverseId, Table) { return answer("compute", share(PatchInfo())); }, "7"));
  }
};

TEST(UploadDownloadFlow, TellsEveryStepAndEndsNotBusy) {
  struct Case {
    std::string step, failure, expected;
  };
  const std::string opened = "Open CSV file... + (open)";
  const std::string computed = opened + "Computing patch... * (compute)";
  const std::string confirmed = computed + "Confirm upload... + (confirm)";
  const std::string uploaded = confirmed + "Uploading patch... * (upload)";
  const Case uploads[] = {
      {"", "", uploaded + "Upload complete.(assets 7) done"},
      {"open", "No file selected", opened + "Open CSV canceled. failed"},
      {"open", "Line 3 is odd", opened + "CSV read failed. warning: Line 3 is odd"},
      {"compute", "GameId non-positive", computed + "Compute patch failed. warning: GameId non-positive"},
      {"compute", "No list (See Output)", computed + "Compute patch failed. warning: No list"},
      {"confirm", "no", confirmed + "Upload canceled. failed"},
      {"upload", "Upload failed (See Output)", uploaded + "Upload failed. failed"},
  };
  for (const Case& item : uploads) {
    Steps steps;
    steps.failures[item.step] = item.failure;
    EXPECT_EQ(steps.upload(), item.expected);
  }

  const std::string downloaded = "Downloading table... * (download)";
  const std::string saved = downloaded + "Select CSV file... + (save)";
  const Case downloads[] = {
      {"", "", saved + "Table written to file. done"},
      {"download", "User cannot access game", downloaded + "User cannot access game. failed"},
      {"save", "No file selected", saved + "Save CSV canceled. failed"},
      {"save", "Disk full", saved + "CSV write failed. warning: Disk full"},
  };
  for (const Case& item : downloads) {
    Steps steps;
    steps.failures[item.step] = item.failure;
    EXPECT_EQ(steps.outcome(steps.flow.OnDownload("7")), item.expected);
  }
}

TEST(UploadDownloadFlow, RunsOneOperationAtATime) {
  Steps steps;
  steps.isHeld = true;
  EXPECT_EQ(steps.upload(), "Open CSV file... +  still runs");
  EXPECT_EQ(steps.upload(), " busy");
  EXPECT_EQ(steps.outcome(steps.flow.OnDownload("7")), " busy");
  steps.opening->reject(Failure("No file selected"));
  EXPECT_EQ(std::exchange(steps.log, {}), "Open CSV canceled.");
  EXPECT_EQ(steps.outcome(steps.flow.OnDownload("7")).substr(0, 20), "Downloading table...");
}

}  // namespace
