#include "common/games/requests.h"

#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"

Promise<PlaceInfoList> requests::GamesMultigetPlaceDetails(const Networking& networking,
                                                           std::vector<PlaceId> placeIds) {
  const HttpResponse response = co_await networking.request(Url().GAME_URL + "/v1/games/multiget-place-details?" +
                                                            makeQueryString({{"placeIds", placeIds}}));
  co_return recordsIn(response.responseBody, [](const Json& entry) { return share(PlaceInfoModel::fromWeb(entry)); });
}
