#include "shell/games/Place.h"

#include "common/configuration/Features.h"
#include "common/http/Reply.h"
#include "engine/Tasks.h"

namespace shell {

bool Place::isFresh(PlacePart part) const {
  const std::optional<double> time = times.at(static_cast<std::size_t>(part));
  return time && engine::now() - *time < flags::GameDetailsRefreshInterval();
}

PictureId Place::icon() const {
  return imageToken.empty() ? PictureId{PictureKind::GameIcon, iconId} : PictureId{PictureKind::GameToken, imageToken};
}

Place Place::ofSort(const Json& json) {
  return {.id = idIn(json, "placeId"),
          .universeId = json["universeId"].id().value_or(""),
          .name = textIfAny(json, "name"),
          .creatorName = textIfAny(json, "creatorName"),
          .creatorId = json["creatorId"].id().value_or(""),
          .imageToken = textIfAny(json, "imageToken"),
          .playerCount = json["playerCount"].integer(),
          .upVotes = json["totalUpVotes"].integer(),
          .downVotes = json["totalDownVotes"].integer()};
}

Place Place::ofOlderList(const Json& json) {
  return {.id = idIn(json, "PlaceID"),
          .universeId = json["UniverseID"].id().value_or(""),
          .name = textIfAny(json, "Name"),
          .creatorName = textIfAny(json, "CreatorName"),
          .creatorId = json["CreatorID"].id().value_or(""),
          .iconId = json["ImageId"].id().value_or(""),
          .upVotes = json["TotalUpVotes"].integer(),
          .downVotes = json["TotalDownVotes"].integer()};
}

Place Place::ofRelated(const Json& json) {
  return {.id = idIn(json, "PlaceId"),
          .name = textIfAny(json, "GameName"),
          .creatorName = textIfAny(json["Creator"], "CreatorName"),
          .creatorId = json["Creator"]["CreatorTargetId"].id().value_or(""),
          .iconId = json["ImageId"].id().value_or("")};
}

}  // namespace shell
