#include <array>
#include <map>

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"
#include "packages/vello/Animated.h"
#include "shell/account/SessionSignals.h"
#include "shell/awards/slices.h"
#include "shell/elements/MoreButton.h"
#include "shell/elements/ScrollingText.h"
#include "shell/elements/ShellButton.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/Tile.h"
#include "shell/game_detail/VoteView.h"
#include "shell/game_detail/badges.h"
#include "shell/game_detail/reportGame.h"
#include "shell/games/FavoriteButton.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/startGame.h"
#include "shell/games/thunks.h"
#include "shell/look/sounds.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/TitledScreen.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

struct GameDetailProps {
  PlaceId placeId = {};
  bool isOnTop = false;
  Place place = {};                         // from the store, as all below
  std::vector<Shared<Place>> related = {};  // as far as they are shown
  std::array<bool, 5> isLoading = {};       // by part
  bool operator==(const GameDetailProps&) const = default;
};

struct GameDetailState {
  bool isFar = false;  // the strip shows its second half
  bool operator==(const GameDetailState&) const = default;
};

struct Section {
  std::string key;
  const char* title = nullptr;  // null: it has none
  double width = 0, before = 52;
  Element content = {};
};

constexpr double TITLE = 44, TILE = 276, GAP = 14;
constexpr std::size_t MOST_RELATED = 4;

Element inTwoRows(const Children& tiles) {  // column by column
  Children placed;
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    const double step = TILE + GAP;
    placed.push_back(
        {tiles[i].key,
         Frame({Position = {step * static_cast<double>(i / 2), step * static_cast<double>(i % 2)}, Size = TILE},
               {{"Tile", tiles[i].element}})});
  }
  return Frame({Position = {0, TITLE}, Size = 2 * TILE + GAP}, std::move(placed));
}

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
    const auto isComing = [&](const auto& fetch, bool isHere) {
      const RetrievalStatus status = fetch.GetFetchingStatus(store, props.placeId);
      return !isHere && (status == RetrievalStatus::NotStarted || status == RetrievalStatus::Fetching);
    };
    props.isLoading = {isComing(thunks::FetchPlaceDetails, props.place.details.has_value()),
                       isComing(thunks::FetchPlaceVotes, props.place.ownVote.has_value()),
                       isComing(thunks::FetchRelatedPlaces, props.place.related.has_value()),
                       isComing(thunks::FetchPlaceImages, props.place.images.has_value()),
                       isComing(thunks::FetchPlaceBadges, props.place.badges.has_value())};
  }

 private:
  void init() override {
    Session& session = service<Session>();
    _showsRelated = allGamesUnlocked(session.state());
    for (const auto* const fetch : {&thunks::FetchPlaceDetails, &thunks::FetchPlace, &thunks::FetchPlaceVotes,
                                    &thunks::FetchPlaceImages, &thunks::FetchPlaceBadges})
      (void)(*fetch)(session, props.placeId);
    if (_showsRelated) (void)thunks::FetchRelatedPlaces(session, props.placeId);
    listen(engine::current().selection().changed, [this] { follow(); });
    listen(sessionSignals().joined, [this](const PlaceId&, bool isSuccess) {  // whichever it was
      if (!isSuccess || !props.isOnTop || canVote(share(props.place))) return;
      dispatch(actions::AllowPlaceVote{props.placeId});
    });
  }
  void didUpdate(const Props&, const GameDetailState&) override { follow(); }

  void follow() {
    constexpr double VIEW = 1720;
    const ObjectRef selected = engine::current().selection().get();
    if (!props.isOnTop || !selected) return;
    for (const auto& [key, frame] : _frames) {
      if (!frame || !selected->isInside(*frame)) continue;
      setState(&GameDetailState::isFar, _ends[key] > VIEW);
    }
  }

  bool isLoading(PlacePart part) const { return props.isLoading[static_cast<std::size_t>(part)]; }
  void openImages(int first) const {
    dispatch(actions::OpenScreen{{.screen = Screen::GameImages, .placeId = props.placeId, .code = first}});
  }

  Element rating() const {
    constexpr double LINE = 164, TOP = 180, HEIGHT = 430;
    if (isLoading(PlacePart::Details)) return make<Spinner>({});
    const PlaceDetails details = props.place.details.value_or(PlaceDetails());
    const double warning = details.isExperimental ? 112 : 0;
    return Frame(
        {Size = WHOLE},
        {{"Votes", make<VoteView>({.placeId = props.placeId, .attributes = {Position = {0, TITLE}}})},
         {"Line", Frame({Position = {0, LINE}, Size = {362, 2}, BackgroundColor = colors::BUTTON})},
         {"Warning", warning > 0 ? TextLabel({look({28, FontWeight::Bold}, colors::OFF_TEXT), TextWrap = true,
                                              Text = text("Shell.ExperimentalGamePhrase"), Position = {0, TOP},
                                              Size = {WHOLE, warning - 10}})
                                 : nothing},
         {"Description",
          make<ScrollingText>({.text = details.description,
                               .attributes = {Position = {0, TOP + warning}, Size = {WHOLE, HEIGHT - warning}}})}});
  }

  Element moreButton(Callback<void()> onPress) const {
    return make<MoreButton>({.onPress = std::move(onPress), .attributes = {Position = {0, TITLE + 580}}});
  }

  Element images() const {
    if (isLoading(PlacePart::Images)) return make<Spinner>({});
    const std::vector<AssetId>& all = *props.place.images;
    const auto image = [&](int index, Vector2 corner, Vector2 size) {
      return Frame(
          {Position = {corner.x, TITLE + corner.y}, Size = {size.x, size.y}},
          {{"Image", make<Tile>({.onPress = [this, index] { openImages(index); },
                                 .children = {{"Picture",
                                               make<Picture>({.picture = {PictureKind::Screenshot, all[index]}})}}})}});
    };
    return Frame({Size = WHOLE}, {{"First", image(0, {0, 0}, {630, 374})},
                                  {"Second", image(1, {0, 384}, {310, 184})},
                                  {"Third", image(2, {320, 384}, {310, 184})},
                                  {"More", all.size() > 3 ? moreButton([this] { openImages(0); }) : nothing}});
  }

  Element badges() const {
    if (isLoading(PlacePart::Badges)) return make<Spinner>({});
    const std::vector<PlaceBadge>& all = *props.place.badges;
    Children tiles;
    for (std::size_t i = 0; i < 4; ++i)
      tiles.push_back({std::to_string(i), badgeTile(service<kelta::Store>(), all[i])});
    const auto showAll = [this] {
      dispatch(actions::OpenScreen{{.screen = Screen::Badges, .placeId = props.placeId}});
    };
    return Frame({Size = WHOLE},
                 {{"Badges", inTwoRows(tiles)}, {"More", all.size() > 4 ? moreButton(showAll) : nothing}});
  }

  Element relatedGames() const {
    if (isLoading(PlacePart::Related)) return make<Spinner>({});
    Children tiles;
    for (const Shared<Place>& game : props.related) {
      const auto open = [this, id = game->id] {
        dispatch(actions::OpenScreen{{.screen = Screen::GameDetail, .placeId = id}});
      };
      tiles.push_back({game->id, make<Tile>({.caption = game->name,
                                             .onPress = open,
                                             .children = {{"Picture", make<Picture>({.picture = game->icon()})}}})});
    }
    while (tiles.size() < MOST_RELATED) tiles.push_back({std::to_string(tiles.size()), make<Tile>({})});
    return inTwoRows(tiles);
  }

  Element moreDetails() const {
    constexpr double FIRST = 64, EACH = 104, REPORT = 91;
    const PlaceDetails details = props.place.details.value_or(PlaceDetails());
    const auto line = [](const Type& type, const Color& color, const std::string& words, double x, double y) {
      return TextLabel({fittingLook(type, color), Text = words, TextXAlignment = Align::Start, Position = {x, y},
                        Size = {WHOLE - x, 48}});
    };
    Children lines;
    double y = FIRST;
    const auto add = [&](const char* key, const std::string& value, double x = 0) {
      if (value.empty()) return;
      lines.push_back({key, line(type::CAPTION, colors::QUIET_TEXT, text(key), 0, y)});
      lines.push_back({std::string(key) + "Value", line(type::BUTTON, colors::TEXT, value, x, y + 40)});
      y += EACH;
    };
    add("Shell.LastUpdatedWord", details.updated);
    add("Shell.CreationDateWord", details.created);
    add("Shell.MaxPlayersWord", details.maxPlayers > 0 ? std::to_string(details.maxPlayers) : "");
    add("Shell.CreatedByWord", props.place.creatorName, 40);
    if (!props.place.creatorName.empty())
      lines.push_back({"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/KivoraIcon24.png", Size = 32,
                                           Position = {0, y - EACH + 48}})});
    const auto report = [this] { (void)reportGame(service<Session>(), props.placeId); };
    lines.push_back(
        {"Report",
         Frame({Position = {0, 500}, Size = REPORT},
               {{"Button", make<Tile>({.color = colors::BUTTON,
                                       .onPress = report,
                                       .children = {{"Icon", ImageLabel({Image = "UniApp/icons/GameDetails/feedback",
                                                                         Size = 52, At = HALF})}}})}})});
    lines.push_back({"ReportText", TextLabel({look(type::CAPTION, colors::TEXT), Text = text("Shell.ReportGameWord"),
                                              TextXAlignment = Align::Start, TextWrap = true,
                                              Position = {REPORT + 16, 500}, Size = {WHOLE - REPORT - 16, REPORT}})});
    return Frame({Size = WHOLE}, std::move(lines));
  }

  std::vector<Section> sections() const {
    const Element line = Frame({Position = {0, TITLE}, Size = {2, 566}, BackgroundColor = colors::BUTTON});
    const Element icon = Frame({Size = 566, Position = {0, TITLE}, BackgroundColor = colors::TILE},
                               {{"Picture", make<Picture>({.picture = props.place.icon()})}});
    std::vector<Section> all = {{"Icon", nullptr, 566, 0, icon},
                                {"Rating", "Shell.RatingDescriptionTitle", 394, 38, rating()},
                                {"Line", nullptr, 2, 32, line}};
    const auto holds = [&](PlacePart part, std::size_t count, std::size_t least) {
      return isLoading(part) || count >= least;
    };
    if (holds(PlacePart::Images, props.place.images.value_or(std::vector<AssetId>()).size(), 3))
      all.push_back({"Images", "Shell.GameImagesTitle", 630, 52, images()});
    if (holds(PlacePart::Badges, props.place.badges.value_or(std::vector<PlaceBadge>()).size(), 4))
      all.push_back({"Badges", "Shell.GameBadgesTitle", 566, 52, badges()});
    if (_showsRelated && holds(PlacePart::Related, props.related.size(), 1))
      all.push_back({"Related", "Shell.RelatedGamesTitle", 566, 52, relatedGames()});
    if (all.back().key != "Line") all.push_back({"SecondLine", nullptr, 2, 52, line});
    all.push_back({"Details", "Shell.MoreDetailsTitle", 386, 52, moreDetails()});
    return all;
  }

  Element strip() {
    constexpr double TOP = 202, HEIGHT = 700, MARGIN = 8, VIEW = 1720, BESIDE = TITLE_SAFE.min.x + BEYOND.x;
    Children shown;
    double end = 0;
    for (const Section& section : sections()) {
      const double start = end + section.before;
      end = _ends[section.key] = start + section.width;
      ObjectRef& frame = _frames.try_emplace(section.key, ObjectRef::slot()).first->second;
      const Element title = section.title
                                ? TextLabel({fittingLook(type::DESCRIPTION, colors::TEXT), Text = text(section.title),
                                             TextXAlignment = Align::Start, Size = {WHOLE, 36}})
                                : nothing;
      shown.push_back(
          {section.key, Frame({Position = {BESIDE + MARGIN + start, MARGIN}, Size = {section.width, 622}, Ref = frame},
                              {{"Title", title}, {"Content", section.content}})});
    }
    return ScrollingFrame(
        {Position = {-BESIDE, TOP}, Size = {WHOLE + 2 * BESIDE, HEIGHT}, ScrollAxis = Axis::X, ScrollingEnabled = false,
         ScrollBarThickness = 0, CanvasSize = {2 * VIEW + 2 * BESIDE, HEIGHT},
         CanvasPosition = _far.to(state.isFar ? 1 : 0).map([](double way) {
           return Vector2{way * VIEW, 0};
         })},
        std::move(shown));
  }

  Element render() override {
    const auto playGame = [this] {
      play(Sound::ButtonPress);
      startGame(service<Session>(), props.placeId);
    };
    const Element content = strip();
    const ObjectRef rating = state.isFar ? ObjectRef() : _frames.at("Rating");
    const Element buttons = Row(
        {Gap = 10, Position = {8, WHOLE - 77}, Size = {WHOLE, 72}},
        {{"Play", make<ShellButton>({.text = text("Shell.PlayWord"),
                                     .size = {228, 72},
                                     .onPress = playGame,
                                     .isPlay = true,
                                     .attributes = {Ref = _play}})},
         {"Favorite",
          make<FavoriteButton>({.placeId = props.placeId, .attributes = {SelectUp = rating, SelectRight = rating}})}});
    return make<TitledScreen>({.title = props.place.name,
                               .isOnTop = props.isOnTop,
                               .start = _play,
                               .children = {{"Strip", content}, {"Buttons", buttons}}});
  }

  const ObjectRef _play = ObjectRef::slot();
  bool _showsRelated = false;
  std::map<std::string, ObjectRef> _frames;  // of the sections
  std::map<std::string, double> _ends;       // where they end on the strip
  vello::Animated _far{motions::SCREEN};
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
