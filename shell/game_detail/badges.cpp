#include "shell/game_detail/badges.h"

#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "packages/gamepad/SelectionList.h"
#include "shell/elements/Tile.h"
#include "shell/games/slices.h"
#include "shell/panels/ask.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/TitledScreen.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr const char* OWNED = "kvrasset://textures/ui/Shell/Icons/Checkmark@1080.png";

void tellOf(kelta::Store& store, const PlaceBadge& badge) {
  (void)ask(store,
            {.title = Words::asTheyStand(badge.name),
             .text = Words::asTheyStand(badge.description),
             .amount = badge.isOwned ? Words("Shell.HaveBadgeWord") : Words(),
             .amountIcon = badge.isOwned ? OWNED : "",
             .amountColor = colors::GOOD,
             .buttons = {"Shell.OkWord"},
             .picture = Url().WWW_URL + "Thumbs/Asset.ashx?width=250&height=250&assetId=" + encodeUri(badge.pictureId),
             .pictureSize = {250, 250},
             .pictureGround = badge.isOwned ? colors::OWNED_TILE : colors::TILE,
             .report = {{"WidgetName", "BadgeOverlay"}, {"AssetId", badge.pictureId}}});
}

struct BadgesScreenProps {
  PlaceId placeId = {};
  bool isOnTop = false;
  Shared<Place> place = {};  // from the store
  bool operator==(const BadgesScreenProps&) const = default;
};

// All badges of a game, in two rows.
class BadgesScreen : public Component<BadgesScreenProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.place = store[slices::Places].get(props.placeId);
  }

 private:
  Element render() override {
    constexpr double CELL = 276, GAP = 18, FRAME = 8;
    const std::vector<PlaceBadge> badges =
        props.place && props.place->badges ? *props.place->badges : std::vector<PlaceBadge>();
    kelta::Store& store = service<kelta::Store>();
    const Element grid = make<gamepad::SelectionList>(
        {.count = static_cast<int>(badges.size()),
         .item = [badges, &store](int index) -> Child {
           return {std::to_string(index), badgeTile(store, badges[static_cast<std::size_t>(index)])};
         },
         .cell = {CELL, CELL},
         .gap = {GAP, GAP},
         .padding = {FRAME, FRAME},
         .direction = Axis::X,
         .across = 2,
         .follow = gamepad::Follow::Ahead,
         .attributes = {Position = {-FRAME, 215 - FRAME}, Size = {WHOLE + 2 * FRAME, 2 * CELL + GAP + 2 * FRAME}}});
    return make<TitledScreen>(
        {.title = text("Shell.GameBadgesTitle"), .isOnTop = props.isOnTop, .children = {{"Badges", grid}}});
  }
};

const ScreenRegistration BADGES{
    Screen::Badges,
    {.make = [](const Route& route,
                bool isOnTop) { return make<BadgesScreen>({.placeId = route.placeId, .isOnTop = isOnTop}); },
     .name = [](const kelta::State&, const Route&) { return text("Shell.GameBadgesTitle"); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "Game Badges"}};
         }}};

}  // namespace

Element badgeTile(kelta::Store& store, const PlaceBadge& badge) {
  return make<Tile>(
      {.caption = badge.name,
       .color = badge.isOwned ? colors::OWNED_TILE : colors::TILE,
       .onPress = [&store, badge] { tellOf(store, badge); },
       .children = {{"Picture", make<Picture>({.picture = {PictureKind::Badge, badge.pictureId},
                                               .attributes = {Size = 0.9 * WHOLE, At = HALF}})},
                    {"Owned", badge.isOwned ? ImageLabel({Image = OWNED, Size = 48, At = {WHOLE - 8, 8}}) : nothing}}});
}

}  // namespace shell
