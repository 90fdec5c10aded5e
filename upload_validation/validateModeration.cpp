#include <algorithm>
#include <map>
#include <optional>

#include "base/Text.h"
#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"
#include "upload_validation/getAssetCreationDetails.h"

namespace UGCValidation {

namespace {

// The whole number at the very end of a content reference.
std::optional<std::int64_t> parseContentId(std::string_view reference) {
  std::size_t begin = reference.size();
  while (begin > 0 && isDigit(reference[begin - 1])) --begin;
  return toNumber<std::int64_t>(reference.substr(begin));
}

}  // namespace

Promise<Reasons> validateModeration(Shared<engine::InspectedObject> instance) {
  std::vector<std::int64_t> contentIds;
  std::map<std::int64_t, std::string> contentIdMap;  // where each is referred to
  for (const engine::InspectedObject* const descendant : instance->descendants()) {
    if (!descendant->isA("Mesh")) continue;
    for (const std::string fieldName : {"MeshContent", "TextureContent"}) {
      const auto reference = descendant->get<std::string>(fieldName);
      const auto id = parseContentId(reference);
      if (!id) co_return Reasons{"Could not parse ContentId", reference};
      contentIds.push_back(*id);
      contentIdMap[*id] = descendant->path + "." + fieldName;
    }
  }

  std::vector<AssetCreationDetails> details;
  try {
    details = co_await getAssetCreationDetails(contentIds);
  } catch (const std::exception&) {  // as if the site knew none of them
  }
  const auto isCovered = [&](std::int64_t id) {
    return std::ranges::find(details, id, &AssetCreationDetails::assetId) != details.end();
  };
  if (details.size() != contentIds.size() || !std::ranges::all_of(contentIds, isCovered)) {
    co_return Reasons{"Could not fetch details for assets"};
  }

  Reasons reasons;
  for (const auto& [assetId, status] : details) {
    if (!constants().ASSET_STATUS.contains(status)) continue;
    if (reasons.empty()) reasons.push_back("The following asset IDs have not passed moderation:");
    const auto sent = contentIdMap.find(assetId);
    const std::string id = std::to_string(assetId);
    reasons.push_back(sent == contentIdMap.end() ? id : fill("%s ( %s )", {sent->second, id}));
  }
  co_return reasons;
}

}  // namespace UGCValidation
