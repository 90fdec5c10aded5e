#include "site/Site.h"

namespace site {

namespace {

const Service METRICS = [](Site& site) {
  site.on("POST", "metrics", "v1/performance/send-measurement", [](const Call&) -> Reply { return Json::record(); });
};

}  // namespace

}  // namespace site
