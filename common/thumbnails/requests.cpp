/*
 * Fetches picture data for games, assets, bundles and users as promises. Most requests go through
 * pictures, which adds the format and takes the list out of the answer; the avatar ones first pass
 * a check on the number of ids. Game thumbnails by token use another service address and answer
 * shape, and a single user's picture comes from the engine's host instead of Networking.
 */
#include "common/thumbnails/requests.h"

#include "base/Text.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

// The path must end in "?", as the query is appended directly. Path and parameters are taken by
// value so that the coroutine owns them across the wait; `networking` is a reference and has to
// outlive the request.
Promise<Json::List> pictures(const Networking& networking, std::string path, QueryParameters of) {
  of.emplace_back("format", "png");
  const HttpResponse response = co_await networking.request(Url().THUMBNAILS_URL + path + makeQueryString(of));
  co_return response.responseBody["data"].items();
}

// "150" becomes "150x150". Asset and bundle callers thus pass one side, while icon and avatar
// callers pass the full size.
std::string square(const std::string& side) { return side + "x" + side; }

Promise<Json::List> avatars(const Networking& networking, std::string name, std::string path,
                            std::vector<UserId> userIds, std::string size) {
  // Checked before anything is sent, so 101 ids throw without a request; a caller with more has to
  // divide them. `name` serves only this message.
  if (userIds.empty() || userIds.size() > 100) throw Error(name + " request expects userIds count between 1-100");
  co_return co_await pictures(networking, path, {{"userIds", joined(userIds, ",")}, {"size", size}});
}

}  // namespace

namespace requests {

Promise<Json::List> GamesGetIcons(const Networking& networking, std::vector<UniverseId> universeIds, std::string size) {
  return pictures(networking, "v1/games/icons?", {{"universeIds", joined(universeIds, ",")}, {"size", size}});
}

Promise<Json::List> FetchAssetThumbnails(const Networking& networking, std::vector<AssetId> assetIds,
                                         std::string thumbnailSize) {
  // The ids go in as a list, not joined by commas as for bundles, which leaves their layout to
  // makeQueryString.
  return pictures(networking, "v1/assets?", {{"assetIds", assetIds}, {"size", square(thumbnailSize)}});
}

Promise<Json::List> FetchBundleThumbnails(const Networking& networking, std::vector<BundleId> bundleIds,
                                          std::string thumbnailSize) {
  return pictures(networking, "v1/bundles/thumbnails?",
                  {{"bundleIds", joined(bundleIds, ",")}, {"size", square(thumbnailSize)}});
}

Promise<Json::List> ThumbnailsGetAvatar(const Networking& networking, std::vector<UserId> userIds,
                                        std::string thumbnailSize) {
  return avatars(networking, "ThumbnailsGetAvatar", "v1/users/avatar?", std::move(userIds), std::move(thumbnailSize));
}

Promise<Json::List> ThumbnailsGetAvatarHeadshot(const Networking& networking, std::vector<UserId> userIds,
                                                std::string thumbnailSize) {
  return avatars(networking, "ThumbnailsGetAvatarHeadshot", "v1/users/avatar-headshot?", std::move(userIds),
                 std::move(thumbnailSize));
}

Promise<Json::List> GamesGetThumbnails(const Networking& networking, std::vector<std::string> imageTokens,
                                       std::optional<int> height, std::optional<int> width) {
  if (imageTokens.empty()) throw Error("cannot fetch thumbnails without tokens");
  const HttpResponse response = co_await networking.request(
      Url().GAME_URL + "v1/games/game-thumbnails?" +
      makeQueryString({{"height", height}, {"width", width}, {"imageTokens", imageTokens}}));
  // Here the body itself is the list, without the "data" around it that pictures expects.
  co_return response.responseBody.items();
}

Promise<UserThumbnail> UsersGetThumbnail(UserId userId, AvatarThumbnailTypes thumbnailType, std::string thumbnailSize) {
  constexpr std::array<std::string_view, 5> SIZES = {"Size48x48", "Size60x60", "Size100x100", "Size150x150",
                                                     "Size352x352"};
  // Besides refusing unknown sizes, this guarantees the "Size" prefix that substr(4) cuts off
  // below: "Size150x150" is asked for as "150x150".
  if (std::find(SIZES.begin(), SIZES.end(), thumbnailSize) == SIZES.end()) {
    throw Failure("There is no user thumbnail of the size " + thumbnailSize);
  }
  const auto thumbnail = co_await engine::current().host().content.userThumbnail(
      userId, std::string(toText(thumbnailType)), thumbnailSize.substr(4));
  // The id and size are moved only now, after their last use in the host's call.
  UserThumbnail result{std::move(userId), thumbnailType, std::move(thumbnailSize), {}, thumbnail.isFinal};
  // While the picture isn't final, `image` stays empty and the final mark in the result is false,
  // so callers should look at that mark before using the image.
  if (thumbnail.isFinal) result.image = thumbnail.address;
  co_return result;
}

}  // namespace requests
