#include "app/game_details/RecommendedGameCarousel.h"

#include "app/games/AppGameTile.h"
#include "app/games/GameCard.h"
#include "common/games/GameCards.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/grids/WindowedRow.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/pictures/Shimmer.h"
#include "widgets/texts/SectionHeader.h"

namespace app {

using namespace vuxel;

void RecommendedGameCarousel::mapState(const kelta::State& store, Props& props) {
  props.entries = store[slices::RecommendedGameEntries].get(props.universeId);
  props.status = thunks::RecommendedGames.GetFetchingStatus(store, props.universeId);
  const std::vector<PageInfo>& pages = *currentRoute(store);
  props.isAboveGame = pages.size() > 1 && pages[pages.size() - 2].name == pages.back().name;
}

Child RecommendedGameCarousel::renderGame(std::size_t i, Vector2 size) const {
  const int index = static_cast<int>(i) + 1;
  const GameSortEntry& entry = props.entries[i];
  const Element tile =
      props.isOnPage
          ? make<GameCard>({.entry = entry, .size = size, .index = index, .useSidewaysNavigation = props.isAboveGame})
          : make<AppGameTile>({.entry = entry, .size = size, .index = index});
  return {entry.universeId, tile};
}

Element RecommendedGameCarousel::render() {
  constexpr double GAP = Constants::GAME_CAROUSEL_CHILD_PADDING;
  constexpr std::size_t COUNT = 6;
  if (props.status == RetrievalStatus::Done && props.entries.empty()) return nothing;
  const Vector2 size = sizeInGameRow(props.width - props.margin);
  const auto row = [=, margin = props.margin](std::size_t count, Callback<Child(std::size_t)> renderItem) {
    return make<widgets::WindowedRow>(
        {.count = count, .itemSize = size, .gap = GAP, .margin = margin, .renderItem = std::move(renderItem)});
  };
  const auto placeholder = [](std::size_t) -> Child { return {"", widgets::ShimmerPanel({Size = WHOLE})}; };
  const Element content = make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.status,
       .renderOnLoaded =
           [=, this] { return row(props.entries.size(), [this, size](std::size_t i) { return renderGame(i, size); }); },
       .renderOnLoading = [=] { return row(COUNT, placeholder); },
       .onRetry = [this] { return thunks::RecommendedGames(service<Session>(), props.universeId); },
       .debugName = "RecommendedGameCarousel-" + props.universeId});
  // The page's background ends here, also where the page is pulled up further than it goes.
  const Color ground(theme().BackgroundDefault, props.isOnPage ? 0 : 1);
  const Element below = Frame({Position = {0, WHOLE}, Size = {WHOLE, 1000}, BackgroundColor = ground});
  return Column({Gap = 10, Padding = {0, 20, 0, props.isOnPage ? 0 : props.margin}, BackgroundColor = ground},
                {{"Title", widgets::SectionHeader(text("Feature.GameDetails.Heading.Recommended"),
                                                  {Padding = {props.margin, 0}})},
                 {"Content", Frame({Size = {WHOLE, size.y}}, {{"Row", content}, {"Below", below}})}});
}

}  // namespace app
