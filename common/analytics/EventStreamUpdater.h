#pragma once

#include "engine/Owner.h"

class Analytics;

// Sends the events that the analytics stream has batched, every few seconds and when the program closes.
class EventStreamUpdater : public Owner {
 public:
  explicit EventStreamUpdater(const Analytics& analytics);
};
