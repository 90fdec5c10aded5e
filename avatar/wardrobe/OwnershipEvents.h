#pragma once

#include "base/Json.h"
#include "base/Promise.h"
#include "engine/Owner.h"

class Session;

namespace avatar {

// Brings into the store what the platform tells of things and costumes that the user got or lost elsewhere, and after a
// break of the live connection what they got meanwhile.
class OwnershipEvents final : public Owner {
 public:
  explicit OwnershipEvents(Session& session);

 private:
  void followAssets(const Json& detail);
  void followOutfits(const Json& detail);

  Session& _session;
  Newest _breaks;
};

}  // namespace avatar
