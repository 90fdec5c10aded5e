#include "shell/game_detail/VoteView.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/elements/voteBar.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/look/Look.h"
#include "shell/look/groupDigits.h"

namespace shell {

using namespace vuxel;

// What else may speak against a vote, the site tells then.
bool canVote(const Shared<Place>& place) {
  return !place || !place->ownVote || place->ownVote->canVote || place->ownVote->whyNot != "PlayGame";
}

void VoteView::mapState(const kelta::State& store, Props& props) {
  props.place = store[slices::Places].get(props.placeId);
  const RetrievalStatus status = thunks::FetchPlaceVotes.GetFetchingStatus(store, props.placeId);
  props.isLoading = status == RetrievalStatus::Fetching && (!props.place || !props.place->ownVote);
  props.isPosting = thunks::PostVote.GetFetchingStatus(store, props.placeId) == RetrievalStatus::Fetching;
}

void VoteView::vote(bool isUp) const {
  if (props.isPosting) return;
  const auto now = props.place && props.place->ownVote ? props.place->ownVote->vote : std::nullopt;
  (void)thunks::PostVote(service<Session>(), props.placeId, now == isUp ? std::nullopt : std::optional(isUp));
}

Element VoteView::thumb(bool isUp, double x) const {
  const auto own = props.place && props.place->ownVote ? props.place->ownVote->vote : std::nullopt;
  const std::string icon = std::string("kvrasset://textures/ui/Shell/Icons/") + (isUp ? "ThumbsUp" : "ThumbsDown") +
                           (own == isUp ? "Filled" : "") + "@1080.png";
  return ImageButton({Position = {x, 9}, Size = 66, PressTint = false, selectable(), SelectDown = props.below,
                      Selectable = !props.isLoading && canVote(props.place), Activated = [this, isUp] { vote(isUp); }},
                     {{"Icon", ImageLabel({Image = icon, Size = 48, At = HALF})}});
}

Element VoteView::render() {
  constexpr double UP = 10, BAR = 88, DOWN = 303, WIDTH = 203;
  const Place place = props.place ? *props.place : Place();
  const std::int64_t ups = place.upVotes.value_or(0), downs = place.downVotes.value_or(0);
  const bool hasVotes = ups + downs > 0;
  const auto own = place.ownVote ? place.ownVote->vote : std::nullopt;
  const double beside = hasVotes ? 0 : BAR;  // the counts leave their room to the opinion
  // Nothing is said of votes that nobody has told yet.
  const char* const opinion = !place.upVotes ? ""
                              : !hasVotes    ? "Shell.FirstToRateWord"
                              : !own         ? ""
                              : *own         ? "Shell.LikedWord"
                                             : "Shell.DislikedWord";
  const auto words = [](const std::string& shown, const Color& color, double x, double width) {
    return TextLabel({fittingLook(type::CAPTION, color), Text = shown, Position = {x, 77}, Size = {width, 34}});
  };
  const auto count = [&](std::int64_t votes, const Color& color, double thumb) {
    return words(hasVotes ? groupDigits(std::to_string(votes)) : "", color, thumb - 20, 106);
  };
  const Element refusal =
      ImageButton({Size = {WHOLE, 94}, Position = {0, 5}, PressTint = false, selectable(), SelectDown = props.below,
                   _refusal.follow()},
                  {{"Text", TextLabel({fittingLook(type::CAPTION, colors::TEXT), Text = text("Shell.CannotVoteWord"),
                                       TextWrap = true, Size = {0.9 * WHOLE, WHOLE}, At = HALF, Visible = _refusal})}});
  return Frame(
      {Size = {394, 114}, props.attributes},
      {{"Opinions", Frame({Size = WHOLE, Visible = canVote(props.place) || !_refusal},
                          {{"Up", thumb(true, UP)},
                           {"Bar", voteBar(ups, downs, {Position = {BAR, 34}})},
                           {"Down", thumb(false, DOWN)},
                           {"UpVotes", count(ups, colors::GOOD, UP)},
                           {"Opinion", words(*opinion ? text(opinion) : "",
                                             own && hasVotes ? *own ? colors::GOOD : colors::BAD : colors::QUIET_TEXT,
                                             BAR - beside, WIDTH + 2 * beside)},
                           {"DownVotes", count(downs, colors::BAD, DOWN)}})},
       {"Refusal", canVote(props.place) ? nothing : refusal}});
}

}  // namespace shell
