/*
 * Lets the user download a game's cloud table as CSV, or upload a CSV as an update or a full
 * replacement. A button starts a coroutine that goes through _flow, which gets its steps from this
 * section: messages, busy mode, files, the confirmation and the web requests, these last through
 * the GameTableMain service. A separate check of availability decides whether the controls, a hint
 * to publish or neither is shown. Its answer and the busy mode are both kept in the state, so
 * render needs to look nowhere else for them.
 */
#include "localization_tools/game_table/GameTableSection.h"

#include "common/configuration/Features.h"
#include "engine/Background.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/Reports.h"
#include "localization_tools/ShowDialog.h"
#include "localization_tools/Unattended.h"
#include "localization_tools/controls/Button.h"
#include "localization_tools/controls/Collapsible.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/controls/LinkText.h"
#include "localization_tools/game_table/GameTableMain.h"
#include "localization_tools/game_table/UploadDialogContent.h"
#include "localization_tools/game_table/Urls.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

namespace {

engine::ToolHost& tool() { return engine::current().host().tool; }

// Asked anew for each operation, so a click works on the game that is open at that moment.
UniverseId currentGameId() { return engine::current().host().game.universeId.get(); }

void openConfigurePage() {
  tool().pageOpened.fireGuarded(Urls::GetSiteUrl() + "localization/games/" + currentGameId() + "/configure");
}

Promise<Done> reportDownload(GameTableMain& tables, UploadDownloadFlow::Table table) {
  const auto languages = co_await tables.web.GetAllSupportedLanguages();
  // The conversion is done just for its summary, and the entries are thrown away. The game's
  // languages are not passed, so the summary names no new ones.
  const auto summary =
      co_await engine::inBackground([=] { return KvrEntriesToWebEntries(table->entries, *languages).summary; });
  Reports(tool().userId).downloaded(summary);
  co_return Done{};
}

// An error without a warning message ends here without a word.
void warnOf(const ErrorInfo& error) {
  if (error.hasWarningMessage()) engine::current().warn(error.getWarningMessage());
}

struct SpinnerProps {
  // The section hands in its own binding, so the angle outlives a single spinner.
  Binding<double> rotation{0};
  bool operator==(const SpinnerProps&) const = default;
};

class Spinner final : public Component<SpinnerProps> {
  // The loop in turn has no end of its own; run makes it work that belongs to this component.
  void didMount() override { run(turn()); }
  Promise<Done> turn() {
    while (true) {
      co_await wait(0.01);
      // The angle just grows and is not brought back into a range: 100 steps from 0 give 700. It
      // goes through the binding, so no setState is needed for a step.
      props.rotation.set(props.rotation.get() + 7);
    }
  }
  Element render() override {
    return ImageLabel({Image = theme().ProgressSpinnerImageUrl, Size = 81, At = HALF, ImageRectOffset = {0.5, 0.5},
                       ImageRectSize = {80, 80}, Rotation = props.rotation, ZIndex = 10});
  }
};

}  // namespace

// Makes only lambdas and calls none of them. The service and the props are looked up when a step
// is taken, not when the flow is built.
UploadDownloadFlow::Props GameTableSection::steps() {
  return {
      .setMessage = [this](const std::string& text) { props.setMessage(text); },
      .updateBusyMode =
          [this](bool nonInteractive, bool showProgressIndicator) {
            // One setState for both flags, so that no rendering sees one of them changed without
            // the other.
            setState([&](GameTableSectionState& next) {
              next.nonInteractive = nonInteractive;
              next.showProgressIndicator = showProgressIndicator;
            });
          },
      .openCSV = [] { return tool().openCsv(); },
      .saveCSV = [](UploadDownloadFlow::Table table) { return tool().saveCsv(std::move(table)); },
      .confirmUpload = [this](Shared<PatchInfo> patchInfo) { return confirm(std::move(patchInfo)); },
      .uploadPatch =
          [this](UniverseId gameId, Shared<PatchInfo> patchInfo) {
            return service<GameTableMain>().web.UploadPatch(gameId, std::move(patchInfo));
          },
      .downloadGameTable = [this](UniverseId gameId) { return service<GameTableMain>().web.DownloadGameTable(gameId); },
      .requestAssetGeneration =
          [this](UniverseId gameId) { service<GameTableMain>().web.RequestAssetGeneration(gameId); },
  };
}

void GameTableSection::didMount() {
  // Listening starts before the first check, so a change of game during that check leads to
  // another one.
  listen(engine::current().host().game.universeId.changed, [this] { run(checkAvailability()); });
  listen(props.window->enabled.changed, [this] {  // the last answer may have been lost
    // Only a negative answer is asked for again when the window is enabled; with the other two
    // values this starts no request.
    if (props.window->enabled.get() && state.available == Availability::NOT_AVAILABLE) run(checkAvailability());
  });
  run(checkAvailability());
}

// The state is not set back to UNDETERMINED first, so what was shown stays until the new answer is
// there. Any Failure counts as NOT_AVAILABLE, whatever its cause.
Promise<Done> GameTableSection::checkAvailability() {
  const Newest::Turn turn = _availability.begin();  // the answer for an earlier game may come last
  Availability answer = Availability::AVAILABLE;
  try {
    // Returning without a Failure is the positive answer; a result is not looked at.
    co_await service<GameTableMain>().web.CheckTableAvailability(currentGameId());
  } catch (const Failure&) {
    answer = Availability::NOT_AVAILABLE;
  }
  // If the user goes from game A to game B and the answer for A comes last, its turn is no longer
  // current and the answer is dropped.
  if (turn.isCurrent()) setState(&GameTableSectionState::available, answer);
  co_return Done{};
}

Promise<Done> GameTableSection::download() {
  try {
    const auto table = co_await _flow.OnDownload(currentGameId());
    // Not awaited, so the download is over without waiting for the languages that the report
    // needs. The report gets the service and not this section, so it does not depend on the
    // section staying open.
    unattended(reportDownload(service<GameTableMain>(), table));
  } catch (const ErrorInfo& error) {
    warnOf(error);
  }
  co_return Done{};
}

// Differs from replace in the patch function, which leaves out deletions, and in the name that is
// reported.
Promise<Done> GameTableSection::update() {
  return upload(
      [this](UniverseId gameId, auto table) { return service<GameTableMain>().ComputeUpdatePatch(gameId, table); },
      "update");
}

Promise<Done> GameTableSection::replace() {
  return upload(
      [this](UniverseId gameId, auto table) { return service<GameTableMain>().ComputeReplacePatch(gameId, table); },
      "replace");
}

Promise<Done> GameTableSection::upload(UploadDownloadFlow::ComputePatchFunc computePatch, std::string btnName) {
  try {
    // The id is read once, before the flow starts; if another game is opened meanwhile, this
    // upload still has the first one. An ErrorInfo from the flow skips the report below.
    const auto patchInfo = co_await _flow.OnUpload(std::move(computePatch), currentGameId());
    Reports(tool().userId).uploaded(*patchInfo, btnName);
  } catch (const ErrorInfo& error) {
    warnOf(error);
  }
  co_return Done{};
}

Promise<Done> GameTableSection::confirm(Shared<PatchInfo> patchInfo) {
  // The lambda holds its own handle to the patch, so the content can still be built after confirm
  // has returned.
  const auto dialog =
      ShowDialog("Confirm Upload", {300, 370}, [patchInfo](Callback<void()> okay, Callback<void()> cancel) {
        return UploadDialogContent(patchInfo, std::move(okay), std::move(cancel));
      });
  run(dialog);  // it closes with this section
  // The same promise is run here and given to the flow, which can thus wait for the user's answer.
  return dialog;
}

Element GameTableSection::render() {
  const Element title =
      Label("Cloud Localization Table", {Size = {WHOLE, 20}, TextSize = theme().SectionLabelTextSize});
  const Element unavailable = Label("Publish this place to upload a table",
                                    {Size = {WHOLE, WHOLE - 35}, BackgroundColor = theme().MainBackground,
                                     BorderColor = theme().Border, TextXAlignment = Align::Center});
  // While the availability is UNDETERMINED both children are nothing and the title stands alone,
  // so the hint does not flash up before the first answer.
  return Column({Gap = 3, Size = {320, 215}, PaddingTop = 15},
                {{"Title", title},
                 {"Unavailable", state.available == Availability::NOT_AVAILABLE ? unavailable : nothing},
                 {"Controls", state.available == Availability::AVAILABLE ? renderControls() : nothing}});
}

Element GameTableSection::renderControls() {
  // Decides two things below: whether the advanced part grows with its content, and whether the
  // link to the configuration page is shown.
  const bool isNewer = flags::LocalizationToolsPluginV2Enabled();
  const Element advanced = make<Collapsible>(
      {.title = "Advanced",
       .renderContent =
           [this] { return button("Replace entire cloud table with CSV", "Replace", &GameTableSection::replace); },
       .growsWithContent = isNewer});
  const Element link = LinkText("Click here to configure your cloud localization table", openConfigurePage);
  const Element buttons =
      Column({Gap = 5, Size = {205, WHOLE}},
             {{"Download", button("Download table as CSV", "Download", &GameTableSection::download)},
              {"Update", button("Update with new content from CSV", "Update", &GameTableSection::update)},
              {"Advanced", advanced},
              {"Configure", isNewer ? link : nothing}});
  // The spinner exists only while progress is to be shown, so its endless loop does not run the
  // rest of the time.
  const Element spinner = state.showProgressIndicator ? make<Spinner>({_spinnerRotation}) : nothing;
  // A plain frame without a list layout, so the spinner can lie over the buttons and does not push
  // them aside.
  const Element frame = Frame({Size = {WHOLE, 75}}, {{"Buttons", buttons}, {"Spinner", spinner}});
  return Column({Size = {WHOLE, 200}, Padding = {15, 15, 0, 0}}, {{"Frame", frame}});
}

// The operation comes as a member pointer and starts on the click through run, as work of this
// section. All buttons made here share nonInteractive, so a busy flow disables them together.
Element GameTableSection::button(std::string label, std::string text, Promise<Done> (GameTableSection::*operation)()) {
  return LabeledButton({.labelText = std::move(label),
                        .buttonText = std::move(text),
                        .disabled = state.nonInteractive,
                        .onClick = [this, operation] { run((this->*operation)()); }});
}

}  // namespace localization_tools
