#pragma once

#include "base/Enumeration.h"

// Removed: its page has closed, and a late reply is dropped.
ENUMERATION(SearchStatus, Open, Removed);

namespace Constants {
ENUMERATION(SearchTypes, Games, Groups, Players, Catalog, Library);
}
