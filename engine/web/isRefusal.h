#pragma once

#include "engine/web/Web.h"

namespace engine {

// Whether a server has said no, and would say so again.
inline bool isRefusal(const Failure& failure) {
  constexpr int TOO_MANY_REQUESTS = 429;
  const auto* const answer = dynamic_cast<const HttpFailure*>(&failure);
  return answer && answer->status && *answer->status / 100 == 4 && *answer->status != TOO_MANY_REQUESTS;
}

}  // namespace engine
