#include "shell/games/GameSummary.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/elements/voteBar.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"

namespace shell {

using namespace vuxel;

namespace {

Element icon(const char* name, double size, const Attributes& place = {}) {
  return ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/" + std::string(name), Size = size, place});
}
Element word(const std::string& words) {
  return TextLabel({look(type::CAPTION, colors::TEXT), Text = words, Size = {0, WHOLE}, FitContent = Axis::X});
}

}  // namespace

void GameSummary::mapState(const kelta::State& store, Props& props) {
  props.place = store[slices::Places].get(props.placeId);
}

void GameSummary::didUpdate(const Props& previous, const NoState&) {
  if (props.placeId != previous.placeId || props.isSeen != previous.isSeen) run(load());
}

Promise<Done> GameSummary::load() {
  constexpr double MOMENT = 0.15;
  const Newest::Turn turn = _turns.begin();
  co_await wait(MOMENT);
  if (!turn.isCurrent() || !props.isSeen || props.placeId.empty()) co_return Done{};
  Session& session = service<Session>();
  const bool hasVotes = props.place && props.place->upVotes;  // lists tell them
  if (!props.isSponsored && !hasVotes) (void)thunks::FetchPlaceVotes(session, props.placeId);
  (void)thunks::FetchPlaceDetails(session, props.placeId);
  if (props.hasImages) (void)thunks::FetchPlaceImages(session, props.placeId);
  co_return Done{};
}

Children GameSummary::opinions() const {
  Children line;
  if (props.isSponsored) {
    line.push_back({"Sponsored", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/WhiteSquare.png",
                                             SliceCenter = Rect(4, 4, 36, 36), Size = {0, WHOLE}, FitContent = Axis::X,
                                             Padding = {12, 0}, Layout = Arrange::List},
                                            {{"Word", word(text("Shell.SponsoredGameWord"))}})});
  } else if (props.place->upVotes) {
    line.push_back(
        {"Rating", Frame({Size = {287, WHOLE}},
                         {{"Up", icon("ThumbsUpFilled@1080.png", 28)},
                          {"Votes", voteBar(*props.place->upVotes, props.place->downVotes.value_or(0), {At = HALF})},
                          {"Down", icon("ThumbsDownFilled@1080.png", 28, {At = WHOLE})}})});
  }
  if (!props.place->creatorName.empty()) {
    if (!line.empty()) line.push_back({"Dot", icon("OnlineStatusIcon@1080.png", 10)});
    line.push_back(
        {"Creator", Row({Gap = 8, Size = {0, WHOLE}, FitContent = Axis::X, VerticalAlignment = Align::Center},
                        {{"Logo", icon("KivoraIcon24.png", 24)}, {"Name", word(props.place->creatorName)}})});
  }
  return line;
}

Element GameSummary::render() {
  if (!props.place) return Frame({props.attributes});
  const Attributes atLeft = {TextXAlignment = Align::Start, TextEllipsis = true};
  return Frame({props.attributes},
               {{"Name", TextLabel({look({type::TITLE.size, props.titleWeight}, colors::TEXT), atLeft,
                                    Text = props.place->name, Position = {0, 12}, Size = {WHOLE, 72}})},
                {"Opinions", Frame({Position = {0, 83}, Size = {WHOLE, 39}, Layout = Arrange::List,
                                    FillDirection = Axis::X, VerticalAlignment = Align::Center, Gap = 24},
                                   opinions())},
                {"Description",
                 TextLabel({look({type::DESCRIPTION.size, FontWeight::Light}, colors::TEXT), atLeft, TextWrap = true,
                            TextYAlignment = Align::Start, Position = {0, 132}, Size = {WHOLE, WHOLE - 132},
                            Text = props.place->details ? props.place->details->description : ""})}});
}

}  // namespace shell
