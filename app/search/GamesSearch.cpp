#include "app/search/GamesSearch.h"

#include "app/games/GameGrid.h"
#include "app/games/reportOpenGameDetail.h"
#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/search/actions.h"
#include "common/search/slices.h"
#include "common/search/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "common/toasts/thunks.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"
#include "widgets/texts/NoResults.h"

namespace app {

using namespace vuxel;

void GamesSearch::mapState(const kelta::State& store, Props& props) {
  props.found = store[slices::SearchesInGames].get(props.searchUuid);
  props.status = thunks::ApiFetchSearchInGames.GetFetchingStatus(store, props.searchUuid);
  props.screenWidth = store[slices::ScreenSize].x;
}

void GamesSearch::willUnmount() {
  dispatch(actions::RemoveSearchInGames{props.searchUuid});
  dispatch(actions::SetSearchInGamesStatus{props.searchUuid, SearchStatus::Removed});
}

Promise<Done> GamesSearch::search() {
  if (!flags::GetFFlagUniAppGamesAPISetFeaturedGame() && flags::UseFeaturedGameTileInSearch()) {
    (void)thunks::ApiFetchGameSearchUITreatment(service<Session>(), props.searchParameters.searchKeyword);
  }
  return thunks::ApiFetchSearchInGames(service<Session>(), props.searchUuid);
}

// The new search takes the place of this one.
void GamesSearch::searchInstead(const std::string& keyword) const {
  const std::string searchUuid = engine::guid();
  dispatch(actions::SetSearchParameters{searchUuid, {.searchKeyword = keyword, .isKeywordSuggestionEnabled = false}});
  dispatch(thunks::NavigateSideways, PageInfo{.name = AppPage::SearchPage, .detail = searchUuid});
}

void GamesSearch::searchPlayers() const {
  const std::string& keyword = props.found->keyword;
  events::search(service<Analytics>().EventStream, "search", "searchInsteadForPlayerNamed", keyword);
  dispatch(thunks::NavigateDown, webPage(UserUrlPatterns::search(keyword), "CommonUI.Features.Label.Players"));
}

void GamesSearch::reportOpened(int index) const {
  const std::string searched = props.found->correctedKeyword.value_or(props.found->keyword);
  reportOpenGameDetail(service<Analytics>().EventStream, "search", searched, props.found->entries, index);
}

Element GamesSearch::render() {
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.found ? RetrievalStatus::Done : props.status,
                                             .renderOnLoaded = [this] { return renderResults(); },
                                             .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                             .onRetry = [this] { return search(); },
                                             .debugName = "GamesSearch-" + props.searchParameters.searchKeyword});
}

// What the keyword is about, then the keyword: beside it, or below it where both are too long for one line. One that
// can be searched for is underlined.
Element GamesSearch::renderKeyword(const char* label, const std::string& keyword, Callback<void()> press) {
  constexpr double HEIGHT = 18, GAP = 5, AROUND = 3;
  const double room = props.screenWidth - 2 * Constants::GAME_GRID_PADDING;
  const double size = font().BaseSize * font().Body.RelativeSize;
  const auto widthOf = [&](const std::string& words) {
    return TextUtility::GetTextWidth(words, font().Body.Font, size);
  };
  const std::string about = text(label);
  const bool fits = widthOf(about) + GAP + widthOf(keyword) <= room;
  const auto words = [&](const std::string& shown, const Color& color, int order, const Element& line = nothing) {
    return TextLabel(
        {textLook(font().Body, color), Text = shown, Size = {0, HEIGHT}, FitContent = Axis::X, MaxSize = {room, HEIGHT},
         TextEllipsis = true, TextXAlignment = Align::Start, LayoutOrder = order},
        {{"Line", line}});
  };
  const Element line = Frame({Size = {WHOLE, 1}, At = {0, WHOLE}, BackgroundColor = theme().TextEmphasis});
  const auto isLink = static_cast<bool>(press);
  return ImageButton(
      {Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {0, AROUND}, Layout = Arrange::List,
       FillDirection = fits ? Axis::X : Axis::Y, Gap = fits ? GAP : 3, PressTint = false, Activated = std::move(press)},
      {{"About", words(about, theme().TextDefault, 1)},
       {"Keyword", words(keyword, theme().TextEmphasis, 2, isLink ? line : nothing)}});
}

Element GamesSearch::renderHeader() {
  const SearchInGames& found = *props.found;
  const std::string& typed = found.keyword;
  const std::string searched = found.correctedKeyword.value_or(typed);
  const auto link = [this](const char* label, const std::string& keyword) {
    return renderKeyword(label, keyword, [this, keyword] { searchInstead(keyword); });
  };
  Element other;
  if (found.correctedKeyword) {
    other = link("Feature.GamePage.LabelSearchInsteadFor", typed);
  } else if (found.suggestedKeyword) {
    other = link("Feature.GamePage.LabelSearchYouMightMean", *found.suggestedKeyword);
  } else if (flags::UniAppGameSearchPlayerSuggestion376() && !typed.empty() && !found.filteredKeyword) {
    other = renderKeyword("Feature.GamePage.LabelSearchInsteadForPlayersNamed", typed, [this] { searchPlayers(); });
  }
  const Element shown =
      renderKeyword("Feature.GamePage.LabelShowingResultsFor", found.filteredKeyword.value_or(searched));
  return Column({}, {{"Shown", shown}, {"Other", other}});
}

Element GamesSearch::renderResults() {
  if (!props.found) return nothing;
  const auto refresh = [this] { return thunks::ApiFetchSearchInGames(service<Session>(), props.searchUuid); };
  const auto loadMore = [this] {
    return dispatch(thunks::FetchDataWithErrorToasts<Done>,
                    thunks::ApiFetchMoreOfSearchInGames(service<Session>(), props.searchUuid));
  };
  const Element games = make<GameGrid>({.entries = props.found->entries,
                                        .hasMediumTiles = flags::UseMediumTileInGameSearchPage(),
                                        .margin = Constants::GAME_GRID_PADDING,
                                        .source = "SearchResults",
                                        .reportGameDetailOpened = [this](int index) { reportOpened(index); },
                                        .isSearchResult = true});
  return make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.refresh = refresh,
                 .attributes = {Gap = 12, Padding = Constants::GAME_GRID_PADDING},
                 .children = {{"Header", renderHeader()},
                              {"Games", props.found->entries.empty() ? widgets::NoResults() : games}}},
       .onLoadMore = loadMore,
       .hasMoreRows = props.found->hasMoreRows});
}

}  // namespace app
