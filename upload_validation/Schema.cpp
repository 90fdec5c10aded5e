#include "upload_validation/Schema.h"

#include <algorithm>
#include <unordered_set>

#include "upload_validation/texts.h"

namespace UGCValidation {

namespace {

using engine::InspectedObject;
using AuthorizedSet = std::unordered_set<const InspectedObject*>;

bool checkName(const std::vector<std::string>& nameList, const std::string& instanceName) {
  return nameList.empty() || std::find(nameList.begin(), nameList.end(), instanceName) != nameList.end();
}

std::string getReadableName(const std::vector<std::string>& nameList) {
  return nameList.empty() ? "*" : join(nameList, " or ");
}

// An object is authorized once it matches itself, whatever becomes of its parent.
SchemaResult validateWithSchemaHelper(const Schema& schema, const InspectedObject& instance,
                                      AuthorizedSet& authorizedSet) {
  if (instance.className != schema.ClassName || !checkName(schema.Name, instance.name)) return {false};

  for (const Schema& entry : schema._children) {
    SchemaResult found;
    for (const InspectedObject& child : instance.children) {
      SchemaResult result = validateWithSchemaHelper(entry, child, authorizedSet);
      if (result.success || !result.message.empty()) found = std::move(result);
      if (found.success) break;
    }
    if (found.success || entry._optional) continue;
    if (!found.message.empty()) return found;
    return {false, "Could not find a " + entry.ClassName + " called " + getReadableName(entry.Name) + " inside " +
                       instance.name};
  }
  authorizedSet.insert(&instance);
  return {true};
}

}  // namespace

SchemaResult validateWithSchema(const Schema& schema, const InspectedObject& instance) {
  if (instance.className != schema.ClassName || !checkName(schema.Name, instance.name)) {
    return {false, "Expected top-level instance to be a " + schema.ClassName};
  }
  AuthorizedSet authorizedSet;
  if (SchemaResult result = validateWithSchemaHelper(schema, instance, authorizedSet); !result.success) return result;

  std::vector<std::string> unexpected;
  for (const InspectedObject* const descendant : instance.descendants()) {
    if (!authorizedSet.contains(descendant)) unexpected.push_back(descendant->path);
  }
  if (!unexpected.empty()) return {false, "Unexpected Descendants:\n" + join(unexpected, "\n")};
  return {true};
}

}  // namespace UGCValidation
