#include "common/thumbnails/thunks.h"

#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/thumbnails/actions.h"
#include "common/thumbnails/requests.h"
#include "common/thumbnails/slices.h"
#include "engine/Engine.h"
#include "engine/Tasks.h"

namespace {

template <class Id>
std::vector<std::vector<Id>> pagesOf(const std::vector<Id>& ids, std::size_t pageSize) {
  std::vector<std::vector<Id>> pages;
  for (std::size_t begin = 0; begin < ids.size(); begin += pageSize) {
    const auto first = ids.begin() + static_cast<std::ptrdiff_t>(begin);
    pages.emplace_back(first, first + static_cast<std::ptrdiff_t>(std::min(pageSize, ids.size() - begin)));
  }
  return pages;
}

int maxRetries() { return static_cast<int>(std::clamp(flags::UniAppNonFinalThumbnailMaxRetries(), 0L, 100L)); }

// The waits shrink: the first one is the longest.
Wait waitBeforeRetry(int left) {
  return wait(std::max(0.0, flags::UniAppThumbnailsApiRetryTimeMultiplier()) * std::pow(2, left - 1));
}

struct IconPage {
  std::string size, requestName;
  ApiFetchThumbnails::FetchFunction fetch;
  ApiFetchThumbnails::StoreDispatch storePictures;
};

// Asks for the whole page until every picture is final, but at least once more while one is not.
Promise<FetchResults<Shared<Thumbnail>>> fetchIcons(kelta::Store& store, const Networking& networking,
                                                    std::vector<UniverseId> ids, IconPage page) {
  FetchResults<Shared<Thumbnail>> completed;
  const std::set<UniverseId> asked(ids.begin(), ids.end());
  for (int left = maxRetries(), attempt = 0;; ++attempt) {
    try {
      ThumbnailMap pictures;
      for (const Json& entry : co_await page.fetch(networking, ids, page.size)) {
        if (!Thumbnail::isCompleteThumbnailData(entry)) continue;
        const Shared<Thumbnail> picture = share(Thumbnail::fromThumbnailData(entry, page.size));
        if (!Thumbnail::checkStateIsFinal(picture->state)) continue;
        pictures[picture->universeId] = picture;
        if (!asked.contains(picture->universeId)) continue;
        completed.insert_or_assign(ApiFetchThumbnails::KeyMapper(picture->universeId, page.size, page.requestName),
                                   Result<Shared<Thumbnail>>(picture));
      }
      page.storePictures(store, std::move(pictures));
    } catch (const Failure&) {  // the whole page is asked for again
    }
    if (completed.size() == asked.size() || (attempt > 0 && --left <= 0)) co_return completed;
    co_await waitBeforeRetry(left);
  }
}

std::string userKey(const UserId& userId, AvatarThumbnailTypes type, const std::string& size) {
  return "uniapp.usersthumbnailsapi." + userId + "." + std::string(toText(type)) + "." + size;
}

// Asks again only for the pictures that the service is still drawing.
Promise<FetchResults<std::string>> fetchUserPictures(kelta::Store& store, const Networking& networking,
                                                     std::vector<UserId> ids, ThumbnailRequest request) {
  FetchResults<std::string> completed;
  const std::string size = getThumbnailsSizeArgForSize(request.thumbnailSize);
  const auto fetch = request.thumbnailType == AvatarThumbnailTypes::HeadShot ? requests::ThumbnailsGetAvatarHeadshot
                                                                             : requests::ThumbnailsGetAvatar;
  for (int left = maxRetries(), attempt = 0;; ++attempt) {
    std::vector<UserId> pending;
    try {
      for (const Json& entry : co_await fetch(networking, ids, size)) {
        const auto id = entry["targetId"].id();
        const auto state = entry["state"].text(), image = entry["imageUrl"].text();
        if (!id || !entry["targetId"].isNumber() || !state) continue;
        if (*state == "Pending") {
          pending.push_back(*id);
        } else if (*state == "Completed" && image) {
          store.dispatch(actions::SetUserThumbnail{*id, *image, request.thumbnailType, request.thumbnailSize});
          completed.insert_or_assign(userKey(*id, request.thumbnailType, request.thumbnailSize),
                                     Result<std::string>(*image));
        }
      }
    } catch (const Failure&) {  // not asked for again
    }
    if (pending.empty() || (attempt > 0 && --left <= 0)) co_return completed;
    ids = std::move(pending);
    co_await waitBeforeRetry(left);
  }
}

// The older pictures of games: each unfinished one gives a token to ask again with.
Promise<Done> fetchOlderThumbnails(kelta::Store& store, const Networking& networking,
                                   std::vector<std::string> imageTokens) {
  constexpr int SIDE = 150;
  for (int attempt = 0;; ++attempt) {
    std::map<UniverseId, std::string> addresses;
    std::vector<std::string> retryTokens;
    for (const Json& entry : co_await requests::GamesGetThumbnails(networking, imageTokens, SIDE, SIDE)) {
      const auto universeId = entry["universeId"].id();
      if (!universeId) {
        engine::current().warn("convertToId expects value passed in to be a number or a string");
      } else if (entry["final"].boolean() == false) {
        if (const auto token = entry["retryToken"].text()) retryTokens.push_back(*token);
      } else if (const auto address = entry["url"].text()) {
        addresses[*universeId] = *address;
      }
    }
    store.dispatch(actions::SetGameThumbnails{std::move(addresses)});
    if (retryTokens.empty() || attempt == maxRetries()) co_return Done{};
    co_await wait(2 * std::pow(2, attempt));
    imageTokens = std::move(retryTokens);
  }
}

template <class T>
Promise<Done> ended(Promise<T> work) {
  co_await work;
  co_return Done{};
}

}  // namespace

namespace ApiFetchThumbnails {

std::string KeyMapper(const UniverseId& targetId, const std::string& iconSize, const std::string& requestName) {
  std::string key = "uniapp.thumbnails." + targetId;
  if (!iconSize.empty()) key += "." + iconSize;
  if (!requestName.empty()) key += "." + requestName;
  return key;
}

RetrievalStatus GetFetchingStatus(const kelta::State& state, const UniverseId& targetId, const std::string& iconSize,
                                  const std::string& requestName) {
  return PerformFetch::GetStatus(state, KeyMapper(targetId, iconSize, requestName));
}

Promise<std::vector<FetchResults<Shared<Thumbnail>>>> Fetch(kelta::Store& store, const Networking& networking,
                                                            std::vector<UniverseId> targetIds, std::string imageSize,
                                                            std::string requestName, FetchFunction fetchFunction,
                                                            StoreDispatch storeDispatch) {
  constexpr std::size_t PAGE_SIZE = 100;
  const IconPage page{imageSize, requestName, std::move(fetchFunction), std::move(storeDispatch)};
  std::vector<Promise<FetchResults<Shared<Thumbnail>>>> pages;
  for (std::vector<UniverseId>& ids : pagesOf(targetIds, PAGE_SIZE)) {
    pages.push_back(PerformFetch::Batch<Shared<Thumbnail>, UniverseId>(
        store, std::move(ids), [=](const UniverseId& id) { return KeyMapper(id, imageSize, requestName); },
        [&store, &networking, page](std::vector<UniverseId> toFetch) {
          return fetchIcons(store, networking, std::move(toFetch), page);
        }));
  }
  return Promise<FetchResults<Shared<Thumbnail>>>::all(std::move(pages));
}

}  // namespace ApiFetchThumbnails

RetrievalStatus GetUserThumbnailStatus(const kelta::State& state, const UserId& userId,
                                       AvatarThumbnailTypes thumbnailType, const std::string& thumbnailSize) {
  return PerformFetch::GetStatus(state, userKey(userId, thumbnailType, thumbnailSize));
}

std::string getThumbnailsSizeArgForSize(const std::string& thumbnailSize) {
  constexpr std::string_view WORD = "Size";
  const std::size_t by = thumbnailSize.find('x', WORD.size() + 1);
  if (!thumbnailSize.starts_with(WORD) || by == std::string::npos) {
    throw Error("ApiFetchUsersThumbnail expects thumbnailSize to be of the form Size..x.., not " + thumbnailSize);
  }
  return thumbnailSize.substr(WORD.size());
}

Promise<Done> thunks::ApiFetchGameIcons(kelta::Store& store, const Networking& networking,
                                        std::vector<UniverseId> universeIds, std::string imageSize) {
  const auto icons = store.state()[slices::GameIcons];
  std::erase_if(universeIds, [&](const UniverseId& id) { return icons.contains(id); });
  if (universeIds.empty()) return Promise<Done>();
  return ended(ApiFetchThumbnails::Fetch(store, networking, std::move(universeIds), std::move(imageSize), "Game",
                                         requests::GamesGetIcons, [](kelta::Store& target, ThumbnailMap pictures) {
                                           target.dispatch(actions::SetGameIcons{std::move(pictures)});
                                         }));
}

Promise<Done> thunks::ApiFetchGameThumbnails(kelta::Store& store, const Networking& networking,
                                             std::vector<std::string> imageTokens) {
  constexpr std::size_t PAGE_SIZE = 20;  // tokens are long
  std::vector<Promise<Done>> pages;
  for (std::vector<std::string>& tokens : pagesOf(imageTokens, PAGE_SIZE))
    pages.push_back(fetchOlderThumbnails(store, networking, std::move(tokens)));
  return ended(Promise<Done>::all(std::move(pages)));
}

Promise<std::vector<FetchResults<std::string>>> thunks::ApiFetchUsersThumbnail(
    kelta::Store& store, const Networking& networking, std::vector<UserId> userIds,
    std::vector<ThumbnailRequest> thumbnailRequests) {
  constexpr std::size_t PAGE_SIZE = 100;  // the service's limit
  std::vector<Promise<FetchResults<std::string>>> pages;
  for (const ThumbnailRequest& request : thumbnailRequests) {
    (void)getThumbnailsSizeArgForSize(request.thumbnailSize);  // a bad one ends here, before anything is sent
    for (std::vector<UserId>& ids : pagesOf(userIds, PAGE_SIZE)) {
      pages.push_back(PerformFetch::Batch<std::string, UserId>(
          store, std::move(ids),
          [=](const UserId& id) { return userKey(id, request.thumbnailType, request.thumbnailSize); },
          [&store, &networking, request](std::vector<UserId> toFetch) {
            return fetchUserPictures(store, networking, std::move(toFetch), request);
          }));
    }
  }
  return Promise<FetchResults<std::string>>::all(std::move(pages));
}
