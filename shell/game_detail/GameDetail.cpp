#include <array>

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/account/SessionSignals.h"
#include "shell/awards/slices.h"
#include "shell/elements/ShellButton.h"
#include "shell/elements/Spinner.h"
#include "shell/game_detail/SectionStrip.h"
#include "shell/game_detail/VoteView.h"
#include "shell/game_detail/sections.h"
#include "shell/games/FavoriteButton.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/startGame.h"
#include "shell/games/thunks.h"
#include "shell/look/sounds.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/TitledScreen.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

// In the order of `PlacePart`.
constexpr std::array PARTS = {&thunks::FetchPlaceDetails, &thunks::FetchPlaceVotes, &thunks::FetchRelatedPlaces,
                              &thunks::FetchPlaceImages, &thunks::FetchPlaceBadges};

struct GameDetailProps {
  PlaceId placeId = {};
  bool isOnTop = false;
  Place place = {};                         // from the store, as all below
  std::vector<Shared<Place>> related = {};  // as far as they are shown
  std::array<bool, PARTS.size()> isLoading = {};
  bool operator==(const GameDetailProps&) const = default;
};

struct GameDetailState {
  bool isFar = false;  // the strip shows its second half
  bool operator==(const GameDetailState&) const = default;
};

// A game, and all that belongs to it, in a strip that follows the gamepad.
class GameDetail : public Component<GameDetailProps, GameDetailState> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    const auto& places = store[slices::Places];
    const Shared<Place> place = places.get(props.placeId);
    props.place = place ? *place : Place{.id = props.placeId};
    props.related.clear();
    for (const PlaceId& id : props.place.related.value_or(std::vector<PlaceId>())) {
      if (const Shared<Place> one = places.get(id); one && props.related.size() < MOST_RELATED)
        props.related.push_back(one);
    }
    for (std::size_t part = 0; part < PARTS.size(); ++part) {
      const RetrievalStatus status = PARTS[part]->GetFetchingStatus(store, props.placeId);
      const bool hasEnded = status == RetrievalStatus::Done || status == RetrievalStatus::Failed;
      props.isLoading[part] = !props.place.times[part] && !hasEnded;
    }
  }

 private:
  void init() override {
    _showsRelated = allGamesUnlocked(service<Session>().state());
    fetch();
    listen(sessionSignals().joined, [this](const PlaceId&, bool isSuccess) {  // whichever it was
      if (isSuccess) allowVote();
    });
  }
  void didUpdate(const Props& previous, const GameDetailState&) override {
    if (props.isOnTop && !previous.isOnTop) fetch();  // what is old by now, or has failed
  }

  void fetch() {
    Session& session = service<Session>();
    for (const auto* const part : PARTS) {
      if (part != &thunks::FetchRelatedPlaces || _showsRelated) (void)(*part)(session, props.placeId);
    }
    (void)thunks::FetchPlace(session, props.placeId);
  }

  void allowVote() const {  // where the game was started: the console may answer before this is drawn on top again
    const kelta::State now = service<kelta::Store>().state();
    const OpenScreens screens = now[slices::Screens];
    const bool isOnTop = !screens.empty() && screens.front().number == context<ScreenPlace>().number;
    if (isOnTop && !canVote(now[slices::Places].get(props.placeId))) dispatch(actions::AllowPlaceVote{props.placeId});
  }

  std::vector<StripSection> sections() const {
    const Place& place = props.place;
    const auto isLoading = [&](PlacePart part) { return props.isLoading[static_cast<std::size_t>(part)]; };
    const Element line = Frame({Size = {2, 566}, BackgroundColor = colors::BUTTON});
    const Element icon =
        Frame({Size = 566, BackgroundColor = colors::TILE}, {{"Picture", make<Picture>({.picture = place.icon()})}});
    std::vector<StripSection> all = {
        {"Icon", nullptr, 566, 0, icon},
        {"Rating", "Shell.RatingDescriptionTitle", 394, 38,
         Frame({Size = WHOLE, Ref = _rating},
               {{"Rating", isLoading(PlacePart::Details) ? make<Spinner>({}) : ratingOf(place, _favorite)}})},
        {"Line", nullptr, 2, 32, line}};
    const auto add = [&](PlacePart part, bool isWorthIt, const char* key, const char* title, double width,
                         const auto& content) {
      const bool isComing = isLoading(part);
      if (isComing || isWorthIt) all.push_back({key, title, width, 52, isComing ? make<Spinner>({}) : content()});
    };
    add(PlacePart::Images, place.images && place.images->size() >= 3, "Images", "Shell.GameImagesTitle", 630,
        [&] { return imagesOf(place); });
    add(PlacePart::Badges, place.badges && place.badges->size() >= 4, "Badges", "Shell.GameBadgesTitle", 566,
        [&] { return badgesOf(place); });
    if (_showsRelated) {
      add(PlacePart::Related, !props.related.empty(), "Related", "Shell.RelatedGamesTitle", 566,
          [&] { return gamesLike(props.related); });
    }
    if (all.back().key != "Line") all.push_back({"SecondLine", nullptr, 2, 52, line});
    all.push_back({"Details", "Shell.MoreDetailsTitle", 386, 52, detailsOf(place)});
    return all;
  }

  Element render() override {
    const auto playGame = [this] {
      play(Sound::ButtonPress);
      startGame(service<Session>(), props.placeId);
    };
    const Element strip =
        make<SectionStrip>({.sections = sections(), .isFar = state.isFar, .onFar = [this](bool isFar) {
                              setState(&GameDetailState::isFar, isFar);
                            }});
    const ObjectRef rating = state.isFar ? ObjectRef() : _rating;
    const Element buttons =
        Row({Gap = 10, Position = {8, WHOLE - 77}, Size = {WHOLE, 72}},
            {{"Play", make<ShellButton>({.text = text("Shell.PlayWord"),
                                         .size = {228, 72},
                                         .onPress = playGame,
                                         .isPlay = true,
                                         .attributes = {Ref = _play}})},
             {"Favorite",
              make<FavoriteButton>({.placeId = props.placeId,
                                    .attributes = {Ref = _favorite, SelectUp = rating, SelectRight = rating}})}});
    return make<TitledScreen>({.title = props.place.name,
                               .isOnTop = props.isOnTop,
                               .start = _play,
                               .children = {{"Strip", strip}, {"Buttons", buttons}}});
  }

  const ObjectRef _play = ObjectRef::slot(), _favorite = ObjectRef::slot(), _rating = ObjectRef::slot();
  bool _showsRelated = false;
};

std::string nameOf(const kelta::State& store, const Route& route) {
  const Shared<Place> place = store[slices::Places].get(route.placeId);
  return place && !place->name.empty() ? place->name : text("Shell.BackWord");
}

const ScreenRegistration GAME{
    Screen::GameDetail,
    {.make = [](const Route& route,
                bool isOnTop) { return make<GameDetail>({.placeId = route.placeId, .isOnTop = isOnTop}); },
     .name = nameOf,
     .report =
         [](const kelta::State&, const Route& route) {
           return analytics::Fields{{"WidgetName", "GameDetail"}, {"PlaceId", route.placeId}};
         }}};

}  // namespace

}  // namespace shell
