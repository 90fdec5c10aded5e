#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "common/http/PerformFetch.h"
#include "common/thumbnails/Thumbnail.h"
#include "common/thumbnails/ThumbnailRequest.h"

class Networking;

// The pictures of many targets at once, a hundred a request. What the service has not finished is asked for again after
// a while. Each target's progress stands in FetchingStatus; a picture that never came is `Failed`, and the promises
// resolve all the same.
namespace ApiFetchThumbnails {

inline constexpr const char* DEFAULT_ICON_SIZE = "150x150";

using FetchFunction = std::function<Promise<Json::List>(const Networking& networking,
                                                        const std::vector<UniverseId>& ids, const std::string& size)>;
using StoreDispatch = std::function<void(kelta::Store& store, ThumbnailMap pictures)>;

Promise<std::vector<FetchResults<Shared<Thumbnail>>>> Fetch(kelta::Store& store, const Networking& networking,
                                                            std::vector<UniverseId> targetIds, std::string imageSize,
                                                            std::string requestName, FetchFunction fetchFunction,
                                                            StoreDispatch storeDispatch);

std::string KeyMapper(const UniverseId& targetId, const std::string& iconSize, const std::string& requestName);
RetrievalStatus GetFetchingStatus(const kelta::State& state, const UniverseId& targetId, const std::string& iconSize,
                                  const std::string& requestName);

}  // namespace ApiFetchThumbnails

RetrievalStatus GetUserThumbnailStatus(const kelta::State& state, const UserId& userId,
                                       AvatarThumbnailTypes thumbnailType, const std::string& thumbnailSize);
// "150x150" of "Size150x150"; throws for another form.
std::string getThumbnailsSizeArgForSize(const std::string& thumbnailSize);

namespace thunks {

Promise<Done> ApiFetchGameIcons(
    kelta::Store& store, const Networking& networking, std::vector<UniverseId> universeIds,
    std::string imageSize = ApiFetchThumbnails::DEFAULT_ICON_SIZE);  // only those not yet stored
Promise<Done> ApiFetchGameThumbnails(kelta::Store& store, const Networking& networking,
                                     std::vector<std::string> imageTokens);
Promise<std::vector<FetchResults<std::string>>> ApiFetchUsersThumbnail(kelta::Store& store,
                                                                       const Networking& networking,
                                                                       std::vector<UserId> userIds,
                                                                       std::vector<ThumbnailRequest> thumbnailRequests);

}  // namespace thunks
