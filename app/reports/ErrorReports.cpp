#include "app/reports/ErrorReports.h"

#include <charconv>

#include "common/configuration/Features.h"
#include "common/errors/mutedError.h"
#include "common/http/Url.h"
#include "common/screen/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {

engine::Host& host() { return engine::current().host(); }

Json unchangingFacts() {
  Json facts = Json::record({{"AppVersion", host().device.version()}, {"UserAgent", host().device.userAgent()}});
  if (flags::UniAppBacktraceReportBaseUrl()) facts.set("BaseUrl", Url().BASE_URL);
  return facts;
}

std::string secondsSinceStart() {  // "90.50"
  char text[32];
  const double now = engine::current().now();
  return {text, std::to_chars(text, text + sizeof text, now, std::chars_format::fixed, 2).ptr};
}

std::shared_ptr<BacktraceReporter> crashReporter() {
  if (!flags::GetFFlagUniAppEnableBacktraceErrorReport()) return nullptr;
  const auto complete = [facts = unchangingFacts()](BacktraceReport report) {
    report.addAttributes(Json::record({{"AppRunningTime", secondsSinceStart()}}));
    report.addAttributes(facts);
    return report;
  };
  return std::make_shared<BacktraceReporter>(BacktraceReporter::Options{
      .token = flags::ErrorUploadToBacktraceUniAppToken(), .processErrorReportMethod = complete});
}

Json toJson(const engine::Insets& inset) {
  return Json::record({{"left", inset.left}, {"top", inset.top}, {"right", inset.right}, {"bottom", inset.bottom}});
}

}  // namespace

ErrorReports::ErrorReports(kelta::Store& store, std::string appName)
    : _crashes(crashReporter()),
      _errors(&mutedErrors(), {}, flags::GetIsClientEnrolledInBacktraceRollout() ? _crashes : nullptr) {
  _errors.setCurrentApp(std::move(appName));
  _errors.startQueueTimers();
  if (!_crashes) return;
  tellDevice();
  tellUser();
  listen(host().native.theme.changed, [this] { tellDevice(); });
  listen(host().locale.current.changed, [this] { tellDevice(); });
  listen(host().players.local.changed, [this] { tellUser(); });
  listen(host().players.membershipChanged, [this] { tellUser(); });
  listen(store.changed, [this](const kelta::State& state, const kelta::State& before) {
    const engine::Insets& inset = state[slices::GlobalGuiInset];
    const FormFactor shape = state[slices::FormFactor];
    if (shape == before[slices::FormFactor] && inset == before[slices::GlobalGuiInset]) return;
    _crashes->updateSharedAnnotations({{"FormFactor", toText(shape)}, {"GlobalGuiInset", toJson(inset)}});
  });
}

void ErrorReports::tellDevice() {
  _crashes->updateSharedAttributes({{"AppTheme", host().native.theme.get()}, {"Locale", host().locale.current.get()}});
}

void ErrorReports::tellUser() {
  const auto& player = host().players.local.get();
  const bool isSignedIn = player && player->id != "0";
  const Json unknown = "Unknown";
  _crashes->updateSharedAttributes(
      {{"UserLoggedIn", isSignedIn},
       {"UserMembershipType", isSignedIn ? Json(std::to_string(player->membership)) : unknown},
       {"UserIsUnder13", isSignedIn ? Json(player->under13) : unknown}});
}

}  // namespace app
