#pragma once

#include <functional>
#include <string>

#include "engine/web/Web.h"

// Where the time of successful requests went, summed over the run.
namespace NetworkProfiler {

using Reporter = std::function<void(const std::string& featureName, const std::string& measureName, double value,
                                    double percentReporting)>;

void track(const HttpStatistics& timeProfile);  // a negative time was not measured
void report(const Reporter& reportToDiag);      // one call a measure

}  // namespace NetworkProfiler

// Sends a measurement with a chance of `percentReporting` percent, without waiting for the outcome.
void ReportToDiagByCountryCode(const std::string& featureName, const std::string& measureName, double value,
                               double percentReporting);
