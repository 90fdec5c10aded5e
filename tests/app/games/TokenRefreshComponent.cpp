#include "app/games/TokenRefreshComponent.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "common/games/thunks.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using Constants::GameSortGroups;

constexpr double LIFE = 600;  // of a token

TEST(TokenRefreshComponent, FetchesTokensAsTheyExpireUntilAFetchFails) {
  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around(vuxel::make<app::TokenRefreshComponent>({.sortToRefresh = GameSortGroups::HomeGames}));
  const auto fetches = [&] {
    return std::ranges::count_if(rig.requests(), [](const engine::WebRequest& request) {
      return request.url.find("/sorts") != std::string::npos;
    });
  };
  const auto fetch = [&] { (void)thunks::ApiFetchSortTokens(around.session, GameSortGroups::HomeGames); };
  rig.advance(2 * LIFE, 1);
  EXPECT_EQ(fetches(), 0);  // there was nothing to refresh

  fetch();
  rig.advance(LIFE - 5, 1);
  EXPECT_EQ(fetches(), 1);
  rig.advance(10, 1);
  EXPECT_EQ(fetches(), 2);

  rig.answer("GET", "*/sorts*", {httpReply(400, "{}")}, 1);
  rig.advance(3 * LIFE, 1);
  EXPECT_EQ(fetches(), 3);
  fetch();
  rig.advance(LIFE + 5, 1);
  EXPECT_EQ(fetches(), 5);
}

}  // namespace
