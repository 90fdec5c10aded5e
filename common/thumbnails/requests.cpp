#include "common/thumbnails/requests.h"

#include "base/Text.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

Promise<Json::List> entriesOf(Request request) {
  const HttpResponse response = co_await request;
  co_return response.responseBody["data"].items();
}

Promise<Json::List> avatars(const Networking& networking, const char* name, const char* path,
                            const std::vector<UserId>& userIds, const std::string& size) {
  if (userIds.empty() || userIds.size() > 100) {
    throw Error(std::string(name) + " request expects userIds count between 1-100");
  }
  return entriesOf(
      networking.request(Url().THUMBNAILS_URL + path +
                         makeQueryString({{"userIds", joined(userIds, ",")}, {"size", size}, {"format", "png"}})));
}

Promise<Json::List> listOf(Request request) {
  const HttpResponse response = co_await request;
  co_return response.responseBody.items();
}

}  // namespace

namespace requests {

Promise<Json::List> GamesGetIcons(const Networking& networking, const std::vector<UniverseId>& universeIds,
                                  const std::string& size) {
  return entriesOf(networking.request(
      Url().THUMBNAILS_URL + "v1/games/icons?" +
      makeQueryString({{"universeIds", joined(universeIds, ",")}, {"format", "png"}, {"size", size}})));
}

Promise<Json::List> ThumbnailsGetAvatar(const Networking& networking, const std::vector<UserId>& userIds,
                                        const std::string& thumbnailSize) {
  return avatars(networking, "ThumbnailsGetAvatar", "v1/users/avatar?", userIds, thumbnailSize);
}

Promise<Json::List> ThumbnailsGetAvatarHeadshot(const Networking& networking, const std::vector<UserId>& userIds,
                                                const std::string& thumbnailSize) {
  return avatars(networking, "ThumbnailsGetAvatarHeadshot", "v1/users/avatar-headshot?", userIds, thumbnailSize);
}

Promise<Json::List> GamesGetThumbnails(const Networking& networking, const std::vector<std::string>& imageTokens,
                                       std::optional<int> height, std::optional<int> width) {
  if (imageTokens.empty()) throw Error("cannot fetch thumbnails without tokens");
  return listOf(
      networking.request(Url().GAME_URL + "v1/games/game-thumbnails?" +
                         makeQueryString({{"height", height}, {"width", width}, {"imageTokens", imageTokens}})));
}

Promise<UserThumbnail> UsersGetThumbnail(UserId userId, AvatarThumbnailTypes thumbnailType, std::string thumbnailSize) {
  constexpr std::array<std::string_view, 5> SIZES = {"Size48x48", "Size60x60", "Size100x100", "Size150x150",
                                                     "Size352x352"};
  if (std::find(SIZES.begin(), SIZES.end(), thumbnailSize) == SIZES.end()) {
    throw Failure("There is no user thumbnail of the size " + thumbnailSize);
  }
  const auto thumbnail = co_await engine::current().host().content.userThumbnail(
      userId, std::string(toText(thumbnailType)), thumbnailSize.substr(4));
  UserThumbnail result{std::move(userId), thumbnailType, std::move(thumbnailSize), {}, thumbnail.isFinal};
  if (thumbnail.isFinal) result.image = thumbnail.address;
  co_return result;
}

}  // namespace requests
