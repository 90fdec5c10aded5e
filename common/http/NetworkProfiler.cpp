#include "common/http/NetworkProfiler.h"

#include "base/Json.h"
#include "common/configuration/Features.h"
#include "common/http/StatusCodes.h"
#include "common/http/Url.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "engine/web/Web.h"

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
  const double percentage = flags::PercentReportingNetworkProfileAfterStartup();
  const std::pair<const char*, double> measures[] = {{"Queued", sums.queue},     {"NameLookup", sums.nameLookup},
                                                     {"Connect", sums.connect},  {"SSLHandshake", sums.tls},
                                                     {"MakeRequest", sums.send}, {"ReceiveResponse", sums.receive}};
  for (const auto& [name, value] : measures) reportToDiag("NetworkProfileDuringStartup", name, value, percentage);
}

}  // namespace NetworkProfiler

void ReportToDiagByCountryCode(const std::string& featureName, const std::string& measureName, double value,
                               double percentReporting) {
  if (100 * engine::random() > percentReporting) return;
  if (flags::UsingSendMeasureBatch2()) {
    engine::current().host().analytics.measure(featureName, measureName, value);
    return;
  }
  const Json body = Json::record({{"featureName", featureName}, {"measureName", measureName}, {"value", value}});
  // Once: whether it arrives does not matter to anybody who waits.
  engine::current()
      .web()
      .request({.Url = Url().METRICS_URL + "/performance/send-measurement",
                .Method = "POST",
                .Body = body.dump(),
                .Headers = {{"Content-Type", "application/json"}},
                .RequestType = "Analytics"})
      .start([](bool isAnswered, const HttpReply& reply) {
        const std::string failed = "Reporting round trip time by country code failed with ";
        if (!isAnswered) {
          engine::current().warn(failed + "HTTP error: " + std::string(toText(reply.HttpError)));
        } else if (reply.StatusCode >= StatusCodes::BAD_REQUEST) {
          engine::current().warn(
              fill(failed + "status code: %s, and response: %s", {std::to_string(reply.StatusCode), reply.Body}));
        }
      });
}
