#include "common/http/NetworkProfiler.h"

#include "base/Json.h"
#include "common/configuration/Settings.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace {

struct Aggregate {
  HttpStatistics sums{0, 0, 0, 0, 0, 0};
};

}  // namespace

namespace NetworkProfiler {

void track(const HttpStatistics& timeProfile) {
  HttpStatistics& sums = engine::local<Aggregate>().sums;
  for (double HttpStatistics::*const phase :
       {&HttpStatistics::queue, &HttpStatistics::nameLookup, &HttpStatistics::connect, &HttpStatistics::tls,
        &HttpStatistics::send, &HttpStatistics::receive}) {
    sums.*phase += std::max(0.0, timeProfile.*phase);
  }
}

void report(const Reporter& reportToDiag) {
  const HttpStatistics& sums = engine::local<Aggregate>().sums;
  const double percentage = settings::numberAtStart("PercentReportingNetworkProfileAfterStartup");
  const std::pair<const char*, double> measures[] = {{"Queued", sums.queue},     {"NameLookup", sums.nameLookup},
                                                     {"Connect", sums.connect},  {"SSLHandshake", sums.tls},
                                                     {"MakeRequest", sums.send}, {"ReceiveResponse", sums.receive}};
  for (const auto& [name, value] : measures) reportToDiag("NetworkProfileDuringStartup", name, value, percentage);
}

}  // namespace NetworkProfiler

void ReportToDiagByCountryCode(const std::string& featureName, const std::string& measureName, double value,
                               double percentReporting) {
  if (100 * engine::random() > percentReporting) return;
  if (settings::flag("UsingSendMeasureBatch2")) {
    engine::current().host().analytics.measure(featureName, measureName, value);
    return;
  }
  const Json body = Json::record({{"featureName", featureName}, {"measureName", measureName}, {"value", value}});
  Networking()
      .request(Url().METRICS_URL + "/performance/send-measurement", "POST",
               {.postBody = body.dump(), .requestType = "Analytics"})
      .catch_([](const std::exception_ptr&) { engine::current().warn("A measurement could not be sent"); });
}
