#include "common/errors/UniErrorReporter.h"

#include "base/Text.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

// "Players.SomeName.Backpack" becomes "Players.<Player>.Backpack".
std::string withoutPlayerNames(std::string_view text) {
  constexpr std::string_view PLAYERS = "Players.";
  std::string out;
  while (true) {
    const std::size_t at = text.find(PLAYERS);
    const std::size_t name = at == std::string_view::npos ? at : at + PLAYERS.size();
    const std::size_t end = name == std::string_view::npos ? name : text.find('.', name);
    if (end == std::string_view::npos) return out.append(text);
    out.append(text.substr(0, name));
    text.remove_prefix(name);
    if (end > name) {
      out.append("<Player>.");
      text.remove_prefix(end - name + 1);
    }
  }
}

std::string inOneLine(std::string_view stack) {
  std::string out;
  while (!stack.empty()) {
    const std::size_t end = std::min(stack.find_first_of("\r\n"), stack.size());
    if (end > 0) out.append(out.empty() ? "" : " | ").append(stack.substr(0, end));
    stack.remove_prefix(std::min(end + 1, stack.size()));
  }
  return out;
}

// The older queue flushes at the 11th key and the 31st error, and its time is counted in turns of a second.
ErrorQueueOptions queueOptions(bool sendsCrashReports) {
  if (sendsCrashReports) return {};
  return {.queueTimeLimit = HUGE_VAL, .queueErrorLimit = 31, .queueKeyLimit = 11};
}

long thresholdOfRun() {
  const bool isLimited = flags::UniAppEnableErrorReporterRateLimit();
  return isLimited ? std::max(0L, std::lround(flags::UniAppErrorReporterRateLimitThreshold())) : 0;
}

}  // namespace

UniErrorReporter::UniErrorReporter(ErrorSignal* observedSignal, std::optional<double> rateLimitIntervalSec,
                                   std::shared_ptr<BacktraceReporter> backtraceReporter)
    : _sendsCrashReports(flags::GetFFlagUniAppEnableBacktraceErrorReport()),
      _queue(
          [this](const std::string&, const Event& event, int count) {
            _analytics.GoogleAnalytics.trackEvent(event.productName, event.errorMessage, event.errorStack, count);
          },
          queueOptions(_sendsCrashReports)),
      _backtraceReporter(std::move(backtraceReporter)),
      _rateLimitThreshold(thresholdOfRun()),
      _rateLimitInterval(rateLimitIntervalSec.value_or(flags::UniAppErrorReporterRateLimitIntervalInSec())),
      _rateLimitNextTick(engine::wallTime() + _rateLimitInterval) {
  Engine& engine = engine::current();
  _errors =
      (observedSignal ? *observedSignal : engine.scriptError)
          .connect([this, &engine](const std::string& message, const std::string& stack, const std::string& script) {
            try {
              handleError(message, stack, script);
            } catch (...) {
              engine.warn("An error occurred while reporting an error : " + messageOf(std::current_exception()));
            }
          });
  if (!engine.host().device.inTool()) keep(engine.closing.connect([this] { delete_(); }));
  if (_rateLimitThreshold == 0) return;
  _heartbeat = engine.heartbeat.connect([this](double) {
    const double now = engine::wallTime();
    if (now <= _rateLimitNextTick) return;
    lowerRates();
    _rateLimitNextTick = now + _rateLimitInterval;
  });
}

UniErrorReporter::~UniErrorReporter() { endWork(); }

void UniErrorReporter::startQueueTimers() {
  if (_sendsCrashReports) return _queue.startTimer();
  stopQueueTimers();
  _countDown = countDown();
}

void UniErrorReporter::stopQueueTimers() {
  if (_sendsCrashReports) return _queue.stopTimer();
  if (Task* const task = _countDown.task()) task->end();
}

Promise<Done> UniErrorReporter::countDown() {
  constexpr int TURNS = 30;
  int left = TURNS;
  int flushes = _queue.flushes();
  while (true) {
    if (std::exchange(flushes, _queue.flushes()) != flushes) left = TURNS;
    if (--left <= 0) {
      guarded([this] { _queue.reportAllErrors(); });
      flushes = _queue.flushes();
      left = TURNS;
    }
    co_await wait(1.0);
  }
}

void UniErrorReporter::handleError(const std::string& message, const std::string& stack, const std::string& script) {
  const std::string productName = _currentApp + "-" + engine::current().host().device.version();
  if (verbose) {
    const auto sizeOf = [](const std::string& text) { return std::to_string(text.size()); };
    engine::current().print("---- Unhandled Error Handler -----\nCurrent App<string, " + sizeOf(productName) +
                            "> : \n" + productName + "\n\nMessage<string," + sizeOf(message) + "> :\n" + message +
                            "\n\nStack<string," + sizeOf(stack) + "> :\n" + stack + "\nScript<" +
                            (script.empty() ? "nil" : "Instance") + "> :\n" + script +
                            "\n----------------------------------");
  }

  const std::string cleanMessage = withoutPlayerNames(message);
  const std::string cleanStack = withoutPlayerNames(stack);
  const std::string stackLine = inOneLine(cleanStack);
  if (isHeldBack(cleanMessage, stackLine)) return;

  if (shouldReportGoogleAnalytics) {
    const std::string key =
        _sendsCrashReports ? cleanMessage + " | " + cleanStack : productName + " | " + cleanMessage + " | " + stackLine;
    _queue.addError(key, {productName, cleanMessage, stackLine});
  }
  if (_sendsCrashReports && _backtraceReporter) _backtraceReporter->reportErrorDeferred(cleanMessage, cleanStack);
  if (shouldReportInflux) {
    _analytics.InfluxDb.reportSeries(
        flags::UniErrorsInfluxSeries(),
        {{"app", productName}, {"err", cleanMessage}, {"stack", stackLine}, {"script", withoutPlayerNames(script)}},
        flags::UniErrorsInfluxThrottling());
  }
  if (shouldReportDiag) {
    _analytics.Diag.reportCounter(flags::UniAppsDiagErrorCounter(), 1);
    if (flags::GetFFlagReportUniErrorsByPlatform()) {
      _analytics.Diag.reportCounter(flags::UniErrorByPlatformCounter(), 1);
    }
  }
}

bool UniErrorReporter::isHeldBack(const std::string& message, const std::string& stack) {
  return _rateLimitThreshold > 0 && _rateLimitCounts[message + stack]++ >= _rateLimitThreshold;
}

// Counts sink by the threshold, from at most twice as much: an error that has stopped is soon reported again.
void UniErrorReporter::lowerRates() {
  bool wasLimited = false;
  for (auto entry = _rateLimitCounts.begin(); entry != _rateLimitCounts.end();) {
    long& count = entry->second;
    wasLimited = wasLimited || count >= _rateLimitThreshold;
    count = std::min(count - _rateLimitThreshold, 2 * _rateLimitThreshold);
    entry = count > 0 ? std::next(entry) : _rateLimitCounts.erase(entry);
  }
  if (wasLimited) _analytics.Diag.reportCounter(flags::UniAppsDiagRateLimitedErrorsCounter(), 1);
}

void UniErrorReporter::delete_() {
  _heartbeat.disconnect();
  _errors.disconnect();
  guarded([this] { _queue.reportAllErrors(); });
  stopQueueTimers();
  if (_sendsCrashReports && _backtraceReporter) _backtraceReporter->stop();
}
