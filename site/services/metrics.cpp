#include "site/Site.h"
#include "site/services.h"

namespace site {

void addMetrics(Site& site) {
  site.on("POST", "metrics", "v1/performance/send-measurement", [](const Call&) -> Reply { return Json::record(); });
}

}  // namespace site
