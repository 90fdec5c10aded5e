#include "shell/game_detail/sections.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/elements/MoreButton.h"
#include "shell/elements/ScrollingText.h"
#include "shell/elements/Tile.h"
#include "shell/game_detail/VoteView.h"
#include "shell/game_detail/badges.h"
#include "shell/game_detail/reportGame.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/opener.h"

namespace shell {

using namespace vuxel;

namespace {

Element moreButton(Callback<void()> onPress) {
  return make<MoreButton>({.onPress = std::move(onPress), .attributes = {Position = {0, 580}}});
}

Element inTwoRows(const Children& tiles) {  // column by column
  constexpr double TILE = 276, GAP = 14, STEP = TILE + GAP;
  Children placed;
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    placed.push_back(
        {tiles[i].key,
         Frame({Position = {STEP * static_cast<double>(i / 2), STEP * static_cast<double>(i % 2)}, Size = TILE},
               {{"Tile", tiles[i].element}})});
  }
  return Frame({Size = 2 * TILE + GAP}, std::move(placed));
}

struct RatingProps {
  Place place = {};
  ObjectRef below = {};
  bool operator==(const RatingProps&) const = default;
};

struct RatingState {
  bool isLong = false;  // the description: the gamepad stops there on its way down
  bool operator==(const RatingState&) const = default;
};

class Rating : public Component<RatingProps, RatingState> {
  Element render() override {
    constexpr double LINE = 114, TOP = 136, HEIGHT = 430;
    const PlaceDetails details = props.place.details.value_or(PlaceDetails());
    const double warning = details.isExperimental ? 112 : 0;
    return Frame(
        {Size = WHOLE},
        {{"Votes", make<VoteView>({.placeId = props.place.id,
                                   .below = state.isLong ? ObjectRef() : props.below,
                                   .attributes = {Ref = _votes}})},
         {"Line", Frame({Position = {0, LINE}, Size = {362, 2}, BackgroundColor = colors::BUTTON})},
         {"Warning", warning > 0 ? TextLabel({look({28, FontWeight::Bold}, colors::OFF_TEXT), TextWrap = true,
                                              Text = text("Shell.ExperimentalGamePhrase"), Position = {0, TOP},
                                              Size = {WHOLE, warning - 10}})
                                 : nothing},
         {"Description",
          make<ScrollingText>({.text = details.description,
                               .onSelectable = [this](bool isLong) { setState(&RatingState::isLong, isLong); },
                               .above = _votes,
                               .attributes = {Position = {0, TOP + warning}, Size = {WHOLE, HEIGHT - warning}}})}});
  }

  const ObjectRef _votes = ObjectRef::slot();
};

}  // namespace

Element ratingOf(const Place& place, const ObjectRef& below) { return make<Rating>({.place = place, .below = below}); }

Element imagesOf(const Place& place) {
  const std::vector<AssetId>& all = *place.images;
  const auto open = [&](int first) {
    return opener({.screen = Screen::GameImages, .placeId = place.id, .picture = first});
  };
  const auto image = [&](int index, Vector2 corner, Vector2 size) {
    const PictureId picture = {PictureKind::Screenshot, all[static_cast<std::size_t>(index)]};
    return Frame({Position = {corner.x, corner.y}, Size = {size.x, size.y}},
                 {{"Image", make<Tile>({.onPress = open(index),
                                        .children = {{"Picture", make<Picture>({.picture = picture})}}})}});
  };
  return Frame({Size = WHOLE}, {{"First", image(0, {0, 0}, {630, 374})},
                                {"Second", image(1, {0, 384}, {310, 184})},
                                {"Third", image(2, {320, 384}, {310, 184})},
                                {"More", all.size() > 3 ? moreButton(open(0)) : nothing}});
}

Element badgesOf(const Place& place) {
  constexpr std::size_t SHOWN = 4;
  const std::vector<PlaceBadge>& all = *place.badges;
  Children tiles;
  for (std::size_t i = 0; i < SHOWN; ++i)
    tiles.push_back({std::to_string(i), badgeTile(*context<kelta::Store*>(), all[i])});
  const auto showAll = opener({.screen = Screen::Badges, .placeId = place.id});
  return Frame({Size = WHOLE},
               {{"Badges", inTwoRows(tiles)}, {"More", all.size() > SHOWN ? moreButton(showAll) : nothing}});
}

Element gamesLike(const std::vector<Shared<Place>>& related) {
  Children tiles;
  for (const Shared<Place>& game : related) {
    tiles.push_back({game->id, make<Tile>({.caption = game->name,
                                           .onPress = opener({.screen = Screen::GameDetail, .placeId = game->id}),
                                           .children = {{"Picture", make<Picture>({.picture = game->icon()})}}})});
  }
  while (tiles.size() < MOST_RELATED) tiles.push_back({std::to_string(tiles.size()), make<Tile>({})});
  return inTwoRows(tiles);
}

Element detailsOf(const Place& place) {
  constexpr double FIRST = 20, EACH = 104, REPORT = 91, LINE = 553, REPORT_TOP = LINE - 95;
  constexpr int LEAST_VALUE = 25;
  const PlaceDetails details = place.details.value_or(PlaceDetails());
  const auto line = [](const Attributes& look, const std::string& words, double x, double y) {
    return TextLabel({look, Text = words, TextXAlignment = Align::Start, Position = {x, y}, Size = {WHOLE - x, 52}});
  };
  Children lines;
  double y = FIRST;
  const auto add = [&](const char* key, const std::string& value, double x = 0) {
    if (value.empty()) return;
    lines.push_back({key, line(fittingLook(type::LEAST, colors::QUIET_TEXT), text(key), 0, y)});
    lines.push_back({std::string(key) + "Value",
                     line({fittingLook(type::TEXT, colors::TEXT), MinTextSize = LEAST_VALUE}, value, x, y + 40)});
    y += EACH;
  };
  add("Shell.LastUpdatedWord", details.updated);
  add("Shell.CreationDateWord", details.created);
  add("Shell.MaxPlayersWord", details.maxPlayers > 0 ? std::to_string(details.maxPlayers) : "");
  add("Shell.CreatedByWord", place.creatorName, 40);
  if (!place.creatorName.empty())
    lines.push_back({"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/KivoraIcon24.png", Size = 32,
                                         Position = {0, y - EACH + 50}})});
  const auto report = [session = context<Session*>(), id = place.id] { (void)reportGame(*session, id); };
  const Element icon = ImageLabel({Image = "UniApp/icons/GameDetails/feedback", Size = 52, At = HALF});
  lines.push_back(
      {"Report",
       Frame({Position = {0, REPORT_TOP}, Size = REPORT},
             {{"Button", make<Tile>({.color = colors::BUTTON, .onPress = report, .children = {{"Icon", icon}}})}})});
  lines.push_back(
      {"ReportText",
       TextLabel({look(type::CAPTION, colors::TEXT), Text = text("Shell.ReportGameWord"), TextXAlignment = Align::Start,
                  TextWrap = true, Position = {REPORT + 16, REPORT_TOP}, Size = {WHOLE - REPORT - 16, REPORT}})});
  lines.push_back({"Line", Frame({Position = {107, LINE}, Size = {308, 2}, BackgroundColor = colors::BUTTON})});
  return Frame({Size = WHOLE}, std::move(lines));
}

}  // namespace shell
