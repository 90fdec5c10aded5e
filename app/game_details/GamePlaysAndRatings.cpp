#include "app/game_details/GamePlaysAndRatings.h"

#include <algorithm>

#include "app/games/GameStats.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/reports/events.h"
#include "common/style/AppStyleProvider.h"
#include "common/toasts/thunks.h"
#include "widgets/buttons/GenericIconButton.h"
#include "widgets/frames/PrimaryStatWidget.h"

namespace app {

using namespace vuxel;

namespace {

std::string shortened(std::int64_t count) {
  return NumberLocalization::abbreviate(static_cast<double>(count), localization().GetLocale());
}

std::string inCapitals(std::string text) {
  std::ranges::transform(text, text.begin(), toUpper);
  return text;
}

std::string reasonKey(const std::string& reason) {
  const bool isKnown = fromText<ReasonForNotVoteable>(reason).has_value();
  return "Feature.Toast.VoteError." + (isKnown ? reason : "Default");
}

}  // namespace

void GamePlaysAndRatings::mapState(const kelta::State& store, Props& props) {
  const UniverseId& id = props.universeId;
  props.game = store[slices::GameDetails].get(id);
  if (const GameVotes* const votes = store[slices::GameVotes].find(id)) props.votes = *votes;
  if (const UserGameVote* const own = store[slices::UserGameVotes].find(id)) props.ownVote = *own;
  props.votesStatus = thunks::FetchGameVotes.GetFetchingStatus(store, id);
  props.isLoading = props.votesStatus == RetrievalStatus::Fetching ||
                    thunks::FetchUserGameVotes.GetFetchingStatus(store, id) == RetrievalStatus::Fetching ||
                    thunks::PatchUserVotes.GetFetchingStatus(store, id) == RetrievalStatus::Fetching;
}

void GamePlaysAndRatings::vote(VoteStatus asked) {
  const bool isKnown = props.votes && props.ownVote;
  if (!isKnown && props.votesStatus == RetrievalStatus::Failed)
    return run(thunks::FetchGameVotes(service<Session>(), props.universeId));
  if (isKnown && !props.ownVote->canVote) {
    return dispatch(thunks::ShowToast, ToastMessage{.toastType = ToastType::NetworkingError,
                                                    .toastMessage = reasonKey(props.ownVote->reasonForNotVoteable)});
  }
  const VoteStatus current =
      isKnown ? fromText<VoteStatus>(props.ownVote->userVote).value_or(VoteStatus::NotVoted) : VoteStatus::NotVoted;
  if (current == asked) asked = VoteStatus::NotVoted;
  (void)thunks::PatchUserVotes(service<Session>(), props.universeId, asked);
  events::GameDetailsEvents::Vote(service<Analytics>().EventStream, "GameRatings", props.game->rootPlaceId, asked,
                                  current);
}

Element GamePlaysAndRatings::renderRatings(double width) {
  constexpr double HEIGHT = 70, BUTTON = 44, GAP = 10;
  const GameVotes votes = props.votes.value_or(GameVotes());
  const bool isCounted = props.votesStatus == RetrievalStatus::Done;
  const std::string total = isCounted ? shortened(votes.upVotes + votes.downVotes) : "--";
  const Element share =
      widgets::PrimaryStatWidget({.icon = "UniApp/icons/GameDetails/rating_large",
                                  .number = voteShare(votes.upVotes, votes.downVotes),
                                  .label = inCapitals(text("Feature.GameDetails.Label.Votes", {{"votes", total}})),
                                  .width = width - 2 * BUTTON - 3 * GAP,
                                  .attributes = {At = {0, HALF}}});
  const auto button = [&](VoteStatus status, const std::string& icon, double fromRight) {
    const bool isGiven = props.votes && props.ownVote && props.ownVote->userVote == toText(status);
    return make<widgets::GenericIconButton>({.iconImage = "UniApp/icons/GameDetails/" + icon + (isGiven ? "On" : "Off"),
                                             .isChecked = isGiven,
                                             .isLoading = props.isLoading,
                                             .withNewThemeProvider = true,
                                             .onActivated = [this, status] { vote(status); },
                                             .attributes = {Size = BUTTON, At = {WHOLE - fromRight, HALF}}});
  };
  return ImageLabel({buttonFill(theme().UIEmphasis), Size = {width, HEIGHT}},
                    {{"Share", share},
                     {"Down", button(VoteStatus::VotedDown, "voteDown", GAP + BUTTON + GAP)},
                     {"Up", button(VoteStatus::VotedUp, "voteUp", GAP)}});
}

Element GamePlaysAndRatings::render() {
  constexpr double ROW_PADDING = 20;
  if (!props.game) return nothing;
  widgets::PrimaryStatWidgetProps playing = {.icon = "UniApp/icons/GameDetails/playing_large",
                                             .number = shortened(props.game->playing),
                                             .label = inCapitals(text("Feature.GameDetails.Label.Playing"))};
  widgets::PrimaryStatWidgetProps visits = {.icon = "UniApp/icons/GameDetails/sessions_large",
                                            .number = shortened(props.game->visits),
                                            .label = inCapitals(text("Feature.GameDetails.Label.Visits"))};
  const double needed = std::max(GetMinimumWidth(playing), GetMinimumWidth(visits));
  const bool isOneRow = 2 * needed <= props.width / 2;
  const double half = isOneRow ? props.width / 2 : props.width;
  playing.width = visits.width = half / 2;
  playing.neighbor = &visits;
  visits.neighbor = &playing;
  const Element counters = Row({}, {{"Playing", PrimaryStatWidget(playing)}, {"Visits", PrimaryStatWidget(visits)}});
  const Child ratings = {"Ratings", renderRatings(half)};
  if (isOneRow) return Row({VerticalAlignment = Align::Center, props.attributes}, {ratings, {"Counters", counters}});
  return Column({Gap = ROW_PADDING, props.attributes}, {{"Counters", counters}, ratings});
}

}  // namespace app
