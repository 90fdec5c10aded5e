#include "upload_validation/UGCValidation.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"

namespace UGCValidation {

namespace {

Promise<Validation> validateInternal(bool isAsync, std::vector<Shared<engine::InspectedObject>> instances,
                                     AssetType assetTypeEnum, bool noModeration) {
  constants();  // defines the flags
  if (instances.empty()) co_return Validation{false, {"No instances selected"}};
  if (instances.size() > 1) co_return Validation{false, {"More than one instance selected"}};
  const auto instance = instances.front();
  const engine::Settings& settings = engine::current().host().settings;

  Reasons reasons = validateInstanceTree(*instance, assetTypeEnum);
  if (reasons.empty()) reasons = validateMaterials(*instance);
  if (reasons.empty() && settings.flag("UGCValidateProperties")) reasons = validateProperties(*instance);
  if (reasons.empty() && settings.flag("UGCValidateTags")) reasons = validateTags(*instance);
  if (reasons.empty() && settings.flag("UGCValidateMeshBounds")) {
    reasons = co_await validateMeshBounds(isAsync, instance, assetTypeEnum);
  }
  if (reasons.empty() && settings.flag("UGCValidateTextureSize"))
    reasons = co_await validateTextureSize(isAsync, instance);
  if (reasons.empty() && settings.flag("UGCValidateHandleSize"))
    reasons = co_await validateHandleSize(isAsync, instance);
  if (reasons.empty()) reasons = co_await validateMeshTriangles(isAsync, instance);
  if (reasons.empty() && !noModeration) reasons = co_await validateModeration(instance);
  co_return Validation{reasons.empty(), reasons};
}

}  // namespace

Promise<Validation> validate(std::vector<Shared<engine::InspectedObject>> instances, AssetType assetTypeEnum,
                             bool noModeration) {
  return validateInternal(false, std::move(instances), assetTypeEnum, noModeration);
}

void validateAsync(std::vector<Shared<engine::InspectedObject>> instances, AssetType assetTypeEnum,
                   std::function<void(bool, const std::vector<std::string>&)> callback, bool noModeration) {
  const auto validation = validateInternal(true, std::move(instances), assetTypeEnum, noModeration);
  validation.andThen([callback](const Validation& result) { callback(result.success, result.reasons); });
  validation.catch_([callback](const std::exception_ptr& error) {
    EscapedErrors::report(error);
    callback(false, {"Could not validate"});
  });
}

}  // namespace UGCValidation
