#pragma once

#include "avatar/pages/slices.h"
#include "common/reports/events.h"

namespace kelta {
class Store;
}

// How somebody moves about in an editor or the catalog, reported as each of them does.
namespace avatar::thunks {

void OpenCategory(kelta::Store& store, events::Stream stream, PageTable table, PagePlace place);
void ToggleFullView(kelta::Store& store, events::Stream stream, PageTable table);
void ToggleListOnly(kelta::Store& store, events::Stream stream, PageTable table);

}  // namespace avatar::thunks
