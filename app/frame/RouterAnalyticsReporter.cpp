#include "app/frame/RouterAnalyticsReporter.h"

#include "common/reports/events.h"

namespace app {

void RouterAnalyticsReporter::didMount() { beginVisit(); }

void RouterAnalyticsReporter::didUpdate(const Props& previous, const vuxel::NoState&) {
  if (previous.currentPage == props.currentPage) return;
  events::screenLoaded(service<Analytics>().EventStream, toText(props.currentPage));
  beginVisit();
}

void RouterAnalyticsReporter::beginVisit() {
  ++_visit;
  if (props.currentPage == AppPage::None) return;
  for (const auto& [beat, seconds] : {std::pair(1, 2.0), std::pair(2, 10.0)}) {
    after(seconds, [this, beat = beat, visit = _visit] {
      if (visit == _visit) events::pageHeartbeat(service<Analytics>().EventStream, beat, toText(props.currentPage));
    });
  }
}

}  // namespace app
