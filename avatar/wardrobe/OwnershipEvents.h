#pragma once

#include "base/Json.h"
#include "engine/Owner.h"

class Session;

namespace avatar {

// Brings into the store what the platform tells of things and costumes that the user got or lost elsewhere.
class OwnershipEvents final : public Owner {
 public:
  explicit OwnershipEvents(Session& session);

 private:
  void followAssets(const Json& detail);
  void followOutfits(const Json& detail);

  Session& _session;
};

}  // namespace avatar
