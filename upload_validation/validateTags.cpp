#include "upload_validation/checks.h"

namespace UGCValidation {

Reasons validateTags(const engine::InspectedObject& instance) {
  auto objects = instance.descendants();
  objects.push_back(&instance);
  Reasons reasons;
  for (const engine::InspectedObject* const object : objects) {
    if (object->tags.empty()) continue;
    if (reasons.empty()) reasons.push_back("The following objects contain TagService tags:");
    reasons.push_back(object->path);
  }
  return reasons;
}

}  // namespace UGCValidation
