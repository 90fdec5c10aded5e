#include <gtest/gtest.h>

#include <array>

#include "avatar/wardrobe/Saver.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/http/Networking.h"
#include "engine/Rig.h"

namespace avatar {
namespace {

// Three shirts are chosen within a second: by itself (S), in a costume (C) or in a package (P) that can be had (+), is
// refused (-) or whose answer gets lost (?).
const std::vector<std::string> WAYS = {"S+", "C+", "C-", "P+", "P-", "P?"};

struct Wish {
  std::string way;
  double delay;  // until the service answers
};

std::string wornAfter(const std::vector<Wish>& wishes) {
  std::string worn = "9";
  const auto dressedIn = [](const std::string& shirt) {
    return httpReply(200, R"({"assets":[{"id":)" + shirt + R"(,"assetType":{"id":11}}]})");
  };
  const HttpReply done = httpReply(200, R"({"success":true})"), refusal = httpReply(400, "{}");
  const auto answer = [&](const engine::WebRequest& request) -> engine::WebAnswer {
    for (std::size_t i = 0; i < wishes.size(); ++i) {
      const auto& [way, delay] = wishes[i];
      const std::string shirt = std::to_string(i);
      if (request.url.ends_with("/outfits/" + shirt + "/details"))
        return {.reply = way == "C-" ? refusal : dressedIn(shirt), .delay = delay};
      if (request.body != R"({"assetIds":[")" + shirt + R"("]})") continue;
      if (way == "P-") return {.reply = refusal, .delay = delay};
      worn = shirt;
      return {.reply = way == "P?" ? httpReply(HttpProblem::TimedOut) : done, .delay = delay};
    }
    return request.method == "GET" ? engine::WebAnswer{dressedIn(worn)} : engine::WebAnswer{.reply = done, .delay = 2};
  };
  Rig rig{{.site = answer}};
  const Networking networking;
  kelta::Store store;
  Session session{store, networking};
  session.begin("1");
  store.dispatch(::actions::SetLocalUserId{"1"});
  const Saver saver(session);
  (void)thunks::GetAvatarData(session);
  rig.advance(1, 0.1);
  store.dispatch(actions::SetBodyColors{{.head = 1}});  // the first have to wait until it is saved
  rig.advance(0.2, 0.1);
  for (std::size_t i = 0; i < wishes.size(); ++i) {
    const std::string shirt = std::to_string(i);
    switch (wishes[i].way[0]) {
      case 'S': thunks::ToggleEquipAsset(store, AssetType::Shirt, shirt); break;
      case 'C': (void)thunks::EquipOutfit(session, shirt); break;
      default: (void)thunks::WearAssets(session, Promise<std::vector<AssetId>>::resolve({shirt}));
    }
    rig.advance(0.3, 0.1);
  }
  rig.advance(40, 0.25);
  const bool isShown = isWorn(*store.state()[slices::Avatar]->worn, AssetType::Shirt, worn);
  return isShown ? worn : worn + " at the service, and something else here";
}

TEST(LastWish, ThatCanBeHadIsWornHereAndAtTheService) {
  const std::size_t count = WAYS.size();
  for (const auto& delays : {std::array{0.1, 1.5, 4.0}, std::array{4.0, 1.5, 0.1}}) {
    for (std::size_t i = 0; i < count * count * count; ++i) {
      const std::vector<Wish> wishes = {
          {WAYS[i % count], delays[0]}, {WAYS[i / count % count], delays[1]}, {WAYS[i / count / count], delays[2]}};
      std::string last = "9", told;
      for (std::size_t wish = 0; wish < wishes.size(); ++wish) {
        const auto& [way, delay] = wishes[wish];
        if (way[1] != '-') last = std::to_string(wish);
        told += way + " after " + std::to_string(delay) + " s, ";
      }
      EXPECT_EQ(wornAfter(wishes), last) << told;
    }
  }
}

}  // namespace
}  // namespace avatar
