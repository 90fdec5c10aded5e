#include "shell/game_detail/reportGame.h"

#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/session/Session.h"
#include "shell/panels/ask.h"

namespace shell {

Promise<Done> reportGame(Session& session, PlaceId placeId) {
  const auto button =
      co_await ask(session.store, {.title = "Shell.ReportGameWord",
                                   .text = "Shell.ReportPhrase",
                                   .buttons = {"Shell.SubmitWord", "Shell.CancelWord"},
                                   .firstButton = 1,
                                   .picture = "kvrasset://textures/ui/Shell/Icons/ErrorIconLargeCopy@1080.png",
                                   .pictureSize = {321, 264},
                                   .level = Level::Message,
                                   .report = {{"WidgetName", "ReportOverlay"}, {"AssetId", placeId}}});
  if (button != 0) co_return Done{};
  const Json report = Json::record({{"reportingItemTypeName", "Asset"},
                                    {"reportingItemId", std::string(placeId)},
                                    {"reportCategoryId", "7"},
                                    {"comment", "Game reported from the Xbox App."}});
  co_await session.networking.request(Url().API_URL + "moderation/reportabuse", "POST", {.postBody = report.dump()});
  co_return Done{};
}

}  // namespace shell
