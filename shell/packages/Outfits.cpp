#include "shell/packages/Outfits.h"

#include <algorithm>

#include "avatar/wardrobe/thunks.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "packages/kelta/handlers.h"
#include "shell/packages/thunks.h"

namespace shell {

namespace {

Promise<Done> fetch(Session& session) {
  constexpr int EACH = 20, MOST_PAGES = 100;
  std::vector<SavedOutfit> all;
  for (int page = 1; page <= MOST_PAGES; ++page) {
    const Result<HttpResponse> response =
        co_await session.networking
            .request(Url().AVATAR_URL + "v1/users/" + encodeUri(session.userId()) + "/outfits?" +
                     makeQueryString({{"page", page}, {"itemsPerPage", EACH}, {"isEditable", true}}))
            .outcome();
    if (!response.isSuccess() && all.size() > session.state()[slices::SavedOutfits].all.size())
      session.dispatch(actions::SetOutfits{all});  // better some than none; the next call asks anew
    const Json reply = response.unwrap().responseBody;
    std::ranges::move(recordsIn(reply["data"],
                                [](const Json& entry) {
                                  return SavedOutfit{idIn(entry, "id"), textIfAny(entry, "name")};
                                }),
                      std::back_inserter(all));
    if (reply["data"].items().size() < EACH) break;
  }
  session.dispatch(actions::SetOutfits{std::move(all)});
  co_return Done{};
}

Promise<Done> wear(Session& session, OutfitId outfitId) {
  co_await avatar::thunks::WearOutfit(session, outfitId);
  session.dispatch(actions::SetWornOutfit{outfitId});
  (void)thunks::RedrawOwnPicture(session);
  co_return Done{};
}

}  // namespace

const kelta::Slice<Outfits> slices::SavedOutfits{"SavedOutfits",
                                                 {},
                                                 kelta::put(&Outfits::all, &actions::SetOutfits::all),
                                                 kelta::put(&Outfits::worn, &actions::SetWornOutfit::outfitId)};

const Fetch<Done(Session&)> thunks::FetchOutfits{"ConsoleOutfits", fetch};
const Fetch<Done(Session&, OutfitId)> thunks::WearOutfit{"WearOutfit", wear};

}  // namespace shell
