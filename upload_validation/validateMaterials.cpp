#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"
#include "upload_validation/texts.h"

namespace UGCValidation {

Reasons validateMaterials(const engine::InspectedObject& instance) {
  const auto& accepted = constants().MATERIAL_WHITELIST;
  Reasons reasons;
  for (const engine::InspectedObject* const descendant : instance.descendants()) {
    if (!descendant->isA("Solid") || accepted.contains(descendant->get<std::string>("Material"))) continue;
    if (reasons.empty()) reasons.push_back("Invalid materials for");
    reasons.push_back(descendant->path);
  }
  if (!reasons.empty()) reasons.push_back("Accepted materials are " + join(accepted, ", "));
  return reasons;
}

}  // namespace UGCValidation
