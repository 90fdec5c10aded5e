#include "common/games/GameMedia.h"

#include "common/games/GameCards.h"
#include "common/http/Reply.h"
#include "packages/loggard/Logging.h"

GameMediaEntry GameMediaEntry::fromJsonData(const Json& json) {
  const int kind = static_cast<int>(json["assetTypeId"].integer().value_or(0));
  const bool isKnown = kind == static_cast<int>(Constants::GameMediaImageType::Image) ||
                       kind == static_cast<int>(Constants::GameMediaImageType::YouTubeVideo);
  if (!isKnown) Logging::warn("Unrecognized assetTypeId: " + std::to_string(kind));
  return {.id = json["id"].id().value_or(""),
          .imageId = json["imageId"].id().value_or(""),
          .assetTypeId = kind,
          .videoHash = textIfAny(json, "videoHash"),
          .videoTitle = textIfAny(json, "videoTitle"),
          .approved = json["approved"].boolean().value_or(false)};
}

GameSocialLink GameSocialLink::fromJsonData(const Json& json) {
  return {.url = textIfAny(json, "url"), .title = textIfAny(json, "title"), .type = textIfAny(json, "type")};
}

SponsoredEvent SponsoredEvent::fromJsonData(const Json& json) {
  return {.name = textIfAny(json, "name"),
          .title = textIfAny(json, "title"),
          .imageUrl = textIfAny(json, "logoImageUrl"),
          .pageType = textIfAny(json, "pageType"),
          .pagePath = textIfAny(json, "pagePath")};
}
