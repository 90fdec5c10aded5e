#pragma once

#include <functional>
#include <string>

#include "base/Json.h"
#include "base/Signal.h"

// Calls back with each event that the host sends in the namespace: its detail and what kind it is. Details are outside
// text: one that is no JSON record is dropped with a warning.
[[nodiscard]] Connection observeEvent(std::string eventNamespace,
                                      std::function<void(const Json& detail, const std::string& detailType)> callback);
