#pragma once

#include "base/Enumeration.h"

// How far a sheet has risen from the bottom edge: out of sight, to its header, to a part of its content, to the top,
// and beyond, its content scrolled.
ENUMERATION(PeekViewState, Hidden, Closed, Brief, Full, Extended);
