#include "common/games/requests.h"

#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"

namespace {

Promise<PlaceInfoList> placesOf(Request request) {
  const HttpResponse response = co_await request;
  if (!response.responseBody.isList()) throw JsonError("The reply is no list of places");
  PlaceInfoList places;
  for (const Json& entry : response.responseBody.items()) places.push_back(share(PlaceInfoModel::fromWeb(entry)));
  co_return places;
}

}  // namespace

Promise<PlaceInfoList> requests::GamesMultigetPlaceDetails(const Networking& networking,
                                                           const std::vector<PlaceId>& placeIds) {
  return placesOf(networking.request(Url().GAME_URL + "/v1/games/multiget-place-details?" +
                                     makeQueryString({{"placeIds", placeIds}})));
}
