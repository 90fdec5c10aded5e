#include "base/Text.h"
#include "upload_validation/Constants.h"
#include "upload_validation/Schema.h"
#include "upload_validation/checks.h"

namespace UGCValidation {

namespace {

Schema createAccessorySchema(const std::vector<std::string>& attachmentNames) {
  return {.ClassName = "Accessory",
          ._children = {{.ClassName = "Block",
                         .Name = {"Handle"},
                         ._children = {{.ClassName = "Attachment", .Name = attachmentNames},
                                       {.ClassName = "Mesh"},
                                       {.ClassName = "TextValue", .Name = {"AvatarPartScaleType"}, ._optional = true},
                                       {.ClassName = "TouchTransmitter", ._optional = true}}}}};
}

}  // namespace

Reasons validateInstanceTree(const engine::InspectedObject& instance, AssetType assetTypeEnum) {
  const Constants& rules = constants();
  const auto type = rules.ASSET_TYPE_INFO.find(assetTypeEnum);
  if (type == rules.ASSET_TYPE_INFO.end()) return {"Could not validate"};

  const SchemaResult tree = validateWithSchema(createAccessorySchema(type->second.attachmentNames), instance);
  if (!tree.success) return {tree.message};

  Reasons reasons;
  const auto checkName = [&](const engine::InspectedObject& object) {
    if (rules.BANNED_NAMES.contains(object.name)) reasons.push_back(fill("%s has an invalid name", {object.path}));
  };
  checkName(instance);
  for (const engine::InspectedObject* const descendant : instance.descendants()) {
    for (const std::string& className : rules.BANNED_CLASS_NAMES) {
      if (!descendant->isA(className)) continue;
      reasons.push_back(fill("%s is of type %s which is not allowed", {descendant->path, className}));
    }
    checkName(*descendant);
  }
  return reasons;
}

}  // namespace UGCValidation
