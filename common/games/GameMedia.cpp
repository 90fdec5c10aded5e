#include "common/games/GameMedia.h"

#include "base/Json.h"
#include "common/games/GameCards.h"
#include "packages/loggard/Logging.h"

namespace {

std::string textIn(const Json& json, std::string_view name) { return json[name].text().value_or(""); }

}  // namespace

GameMediaEntry GameMediaEntry::fromJsonData(const Json& json) {
  const int kind = static_cast<int>(json["assetTypeId"].integer().value_or(0));
  const bool isKnown = kind == static_cast<int>(Constants::GameMediaImageType::Image) ||
                       kind == static_cast<int>(Constants::GameMediaImageType::YouTubeVideo);
  if (!isKnown) Logging::warn("Unrecognized assetTypeId: " + std::to_string(kind));
  return {.id = json["id"].id().value_or(""),
          .imageId = json["imageId"].id().value_or(""),
          .assetTypeId = kind,
          .videoHash = textIn(json, "videoHash"),
          .videoTitle = textIn(json, "videoTitle"),
          .approved = json["approved"].boolean().value_or(false)};
}

GameSocialLink GameSocialLink::fromJsonData(const Json& json) {
  return {.url = textIn(json, "url"), .title = textIn(json, "title"), .type = textIn(json, "type")};
}

SponsoredEvent SponsoredEvent::fromJsonData(const Json& json) {
  return {.name = textIn(json, "name"),
          .title = textIn(json, "title"),
          .imageUrl = textIn(json, "logoImageUrl"),
          .pageType = textIn(json, "pageType"),
          .pagePath = textIn(json, "pagePath")};
}
