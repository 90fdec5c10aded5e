#include "shell/pictures/thunks.h"

#include "common/http/Networking.h"
#include "common/http/PerformFetch.h"
#include "common/http/Url.h"
#include "common/thumbnails/requests.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "shell/pictures/actions.h"
#include "shell/pictures/onceDrawn.h"
#include "shell/pictures/slices.h"

namespace shell {

namespace {

constexpr int ICON = 250;

// The address of one that the site draws by itself; "" while it is not drawn.
Promise<std::string> drawnPicture(Session& session, PictureId picture) {
  const bool isScreenshot = picture.kind == PictureKind::Screenshot, isOutfit = picture.kind == PictureKind::Outfit;
  const std::string size =
      isScreenshot ? "width=576&height=324" : "width=" + std::to_string(ICON) + "&height=" + std::to_string(ICON);
  const std::string id = (isOutfit ? "userOutfitId=" : "assetId=") + encodeUri(picture.id);
  const std::string site = isOutfit ? Url().WWW_URL : Url().GAME_ASSET_URL;
  const HttpResponse state = co_await session.networking.request(
      site + (isOutfit ? "outfit-thumbnail" : "asset-thumbnail") + "/json?" + id + "&" + size + "&format=png");
  if (!isDrawn(state.responseBody)) co_return "";
  if (isOutfit) co_return site + "outfit-thumbnail/image?" + size + "&" + id;
  co_return site + "Thumbs/" + (picture.kind == PictureKind::GameIcon ? "GameIcon" : "Asset") + ".ashx?" + size + "&" +
      id + "&ignorePlaceMediaItems=true";
}

// The icons that are asked for at about the same time go out together, the newest first.
struct TokenBatch {
  std::vector<std::pair<std::string, Resolver<std::string>>> waiting;  // who gets nothing asks again
};
struct OpenBatch {
  std::weak_ptr<TokenBatch> batch;  // goes with the session
};

Promise<Done> send(Session& session, std::shared_ptr<TokenBatch> batch) {
  constexpr double GATHERING = 0.1;
  constexpr std::size_t MOST = 30;
  co_await wait(GATHERING);
  while (!batch->waiting.empty()) {
    std::vector<std::string> tokens;
    std::vector<Resolver<std::string>> askers;
    for (; !batch->waiting.empty() && tokens.size() < MOST; batch->waiting.pop_back()) {
      tokens.push_back(batch->waiting.back().first);
      askers.push_back(batch->waiting.back().second);
    }
    const auto reply = co_await requests::GamesGetThumbnails(session.networking, tokens, ICON, ICON).outcome();
    const Json::List pictures = reply.isSuccess() ? reply.unwrap() : Json::List();
    for (std::size_t i = 0; i < askers.size(); ++i) {  // in the order of the tokens
      const bool isFinal = i < pictures.size() && pictures[i]["final"].boolean() == true;
      askers[i].resolve(isFinal ? pictures[i]["url"].text().value_or("") : "");
    }
  }
  co_return Done{};
}

Promise<std::string> tokenPicture(Session& session, const std::string& token) {
  return Promise<std::string>::create([&](Resolver<std::string> asker) {
    std::weak_ptr<TokenBatch>& open = engine::local<OpenBatch>().batch;
    std::shared_ptr<TokenBatch> batch = open.lock();
    const bool isNew = !batch;
    if (isNew) open = batch = std::make_shared<TokenBatch>();
    batch->waiting.emplace_back(token, std::move(asker));
    if (isNew) (void)send(session, std::move(batch));
  });
}

Promise<std::string> userPicture(Session&, PictureId picture) {
  const bool isHead = picture.kind == PictureKind::Head;
  const UserThumbnail thumbnail = co_await requests::UsersGetThumbnail(
      UserId(picture.id), isHead ? AvatarThumbnailTypes::HeadShot : AvatarThumbnailTypes::AvatarThumbnail,
      isHead ? "Size100x100" : "Size352x352");
  co_return thumbnail.image.value_or("");
}

Promise<std::string> addressOf(Session& session, const PictureId& picture) {
  switch (picture.kind) {
    case PictureKind::Address: return Promise<std::string>::resolve(picture.id);
    case PictureKind::GameToken: return tokenPicture(session, picture.id);
    case PictureKind::Head:
    case PictureKind::Figure: return userPicture(session, picture);
    default: return drawnPicture(session, picture);
  }
}

Promise<Done> fetch(Session& session, PictureId picture) {
  const int firstPause = picture.kind == PictureKind::GameToken ? 2 : 1;  // they come in lots
  const std::string address = co_await onceDrawn(
      session, [&session, picture] { return addressOf(session, picture); }, firstPause);
  co_await engine::current().host().content.preload({address});
  session.dispatch(actions::SetPicture{picture.key(), address});
  co_return Done{};
}

}  // namespace

Promise<Done> thunks::FetchPicture(Session& session, PictureId picture) {
  if (picture.id.empty() || session.state()[slices::Pictures].find(picture.key())) return Promise<Done>::resolve({});
  return PerformFetch::Single<Done>(session.store, "FetchPicture" + picture.key(),
                                    [&session, picture] { return fetch(session, picture); });
}

}  // namespace shell
