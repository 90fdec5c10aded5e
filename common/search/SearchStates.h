#pragma once

#include "base/Enumeration.h"

// A search's fetch; Removed: its page has closed, and a late reply is dropped.
ENUMERATION(SearchRetrievalStatus, NotStarted, Fetching, Done, Failed, Removed);

namespace Constants {
ENUMERATION(SearchTypes, Games, Groups, Players, Catalog, Library);
}
