#include "chat/playing_together/PlayedGameCard.h"

#include <algorithm>

#include "chat/elements/ListEntry.h"
#include "chat/elements/TextSizes.h"
#include "chat/playing_together/FriendCarousel.h"
#include "chat/playing_together/GamePicture.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/analytics/Analytics.h"
#include "common/games/LaunchGame.h"
#include "common/games/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/text/Text.h"
#include "common/users/joinGame.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/menus/ContextualListMenu.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double MARGIN = 12;

}  // namespace

void PlayedGameCard::mapState(const kelta::State& store, Props& props) {
  props.place = store[slices::PlaceInfos].get(props.game.placeId);
}

void PlayedGameCard::play() const {
  const PlaceId& game = props.game.placeId;
  const UserId& localUser = service<kelta::Store>().state()[slices::LocalUserId];
  const std::string uid = localUser.empty() ? "UNKNOWN" : localUser;
  const analytics::EventStream& events = service<Analytics>().EventStream;
  events.setKVREventStream("PlayGameFromPlayTogether", "gamePlayIntent", {{"uid", uid}, {"rootPlaceId", game}});
  if (props.game.players.empty()) {
    events.setKVREventStream("touch", "clickPlayButtonInPlayTogether",
                             {{"uid", uid}, {"cid", props.conversationId}, {"placeId", game}});
    return LaunchGame({.placeId = game, .conversationId = props.conversationId});
  }
  const User& player = *props.game.players.front();
  analytics::Fields fields = {{"uid", uid}, {"conversationId", props.conversationId}, {"rootPlaceId", game}};
  if (player.placeId) fields.emplace("placeId", *player.placeId);
  if (player.placeId == game && player.gameInstanceId) fields.emplace("gameInstanceId", *player.gameInstanceId);
  events.setKVREventStream("touch", "clickJoinButtonInPlayTogether", std::move(fields));
  joinGame(player);
}

void PlayedGameCard::openDetails() const {
  if (props.place)
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, .detail = props.place->universeId});
}

void PlayedGameCard::openMenu() {
  const Vector2 corner = _card->get(PositionOnScreen);
  setState(&PlayedGameCardState::menuAnchor, Rect(corner, corner + _card->get(SizeOnScreen)));
}

Element PlayedGameCard::renderMenu() const {
  const auto entry = [this](const char* key, const char* icon, Callback<void()> select) {
    return widgets::PickerItem{.text = text(key), .displayIcon = icon, .onSelect = [close = _closeMenu, select] {
                                 close();
                                 select();
                               }};
  };
  const auto pin = [this] {
    const UniverseId game = props.place ? props.place->universeId : UniverseId();
    (void)thunks::PinGame(service<Session>(), props.conversationId, game);
  };
  const auto unpin = [this] { (void)thunks::UnpinGame(service<Session>(), props.conversationId); };
  std::vector<widgets::PickerItem> items;
  if (isPlayable()) {
    items.push_back(
        entry("Feature.Chat.Drawer.PlayGame", "kvrasset://textures/ui/UniApp/icons/ic-games.png", [this] { play(); }));
  }
  items.push_back(
      props.game.isPinned
          ? entry("Feature.Chat.Drawer.UnpinGame", "kvrasset://textures/ui/UniChat/icons/ic-unpin-20x20.png", unpin)
          : entry("Feature.Chat.Drawer.PinGame", "kvrasset://textures/ui/UniChat/icons/ic-pin.png", pin));
  items.push_back(entry("Feature.Chat.Drawer.ViewDetails",
                        "kvrasset://textures/ui/UniChat/icons/ic-viewdetails-20x20.png", [this] { openDetails(); }));
  return make<widgets::ContextualListMenu>(
      {.items = std::move(items), .anchor = *state.menuAnchor, .onCancel = _closeMenu});
}

Element PlayedGameCard::renderWords() const {
  const PlayedGame& game = props.game;
  const std::string name = props.place ? props.place->name : "(" + text("Feature.Chat.Drawer.Loading") + ")";
  const bool hasSubtitle = !game.isPinned && game.players.empty();
  const uikivo::TextLook look = sized(hasSubtitle ? ChatText::Preview : ChatText::Body, font().Body);
  const Attributes title = {fittingLook(look, theme().TextEmphasis), Text = name, TextXAlignment = Align::Start};
  const auto column = [&](const Element& below) {
    return Column({At = {0, HALF}, Gap = 3},
                  {{"Name", TextLabel({title, Size = {WHOLE, hasSubtitle ? 20 : 25}})}, {"Below", below}});
  };
  const auto friends = [&](double size, double gap, double dot, const Attributes& attributes) {
    return make<FriendCarousel>({.friends = game.players,
                                 .itemSize = size,
                                 .itemGap = gap,
                                 .dotSize = dot,
                                 .ground = theme().BackgroundDefault,
                                 .onActivated = _openMenu,
                                 .attributes = attributes});
  };
  constexpr double LINES = 50;
  if (game.isPinned && game.players.empty())
    return TextLabel({title, TextWrap = true, At = {0, HALF}, Size = {WHOLE, LINES}});
  if (game.isPinned) return column(friends(32, 9, 10, {}));
  if (hasSubtitle) {
    return column(
        TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault), Size = {WHOLE, 17},
                   Text = text("Feature.Chat.Drawer.Recommended"), TextXAlignment = Align::Start}));
  }

  // Side by side: the friends take what they need, up to a half, but leave a long word of the name its room.
  constexpr double FACE = 24, GAP = 3, WORD = 104;
  const double wanted = (FACE + GAP) * static_cast<double>(game.players.size()) - GAP;
  const auto friendsWidth = [=](double room) {
    return std::min(wanted, std::max(std::min(room / 2, room - WORD - MARGIN), FACE));
  };
  const auto nameSize = [=](double room) { return Length2(room - friendsWidth(room) - MARGIN, LINES); };
  const auto friendsSize = [=](double room) { return Length2(friendsWidth(room), FACE); };
  return Frame(
      {Size = WHOLE, changed(SizeOnScreen) = [room = _room](Object& box) { room.set(box.get(SizeOnScreen).x); }},
      {{"Name", TextLabel({title, TextWrap = true, At = {0, HALF}, Size = _room.map(nameSize)})},
       {"Friends", friends(FACE, GAP, 8, {At = {WHOLE, HALF}, Size = _room.map(friendsSize)})}});
}

Element PlayedGameCard::render() {
  const PlayedGame& game = props.game;
  const double icon = game.isPinned ? 60 : 36, height = icon + 2 * MARGIN;
  const std::string action = text(game.players.empty() ? "Feature.Chat.Drawer.Play" : "Feature.Chat.Drawer.Join");
  const Attributes look = textLook(font().Header2, appTheme().ContextPrimaryButton.Text);
  const double button = TextUtility::GetTextWidth(action, *look.get(Font), *look.get(TextSize)) + 2 * MARGIN;
  const double left = icon + 2 * MARGIN, right = isPlayable() ? button + 2 * MARGIN : MARGIN;
  const Element picture = make<GamePicture>(
      {.placeId = game.placeId, .size = icon, .ground = theme().BackgroundDefault, .attributes = {Position = MARGIN}});
  const Element words =
      Frame({Position = {left, 0}, Size = {WHOLE - (left + right), WHOLE}}, {{"Words", renderWords()}});
  const Element entry = make<ListEntry>(
      {.height = height, .onActivated = _openMenu, .children = {{"Picture", picture}, {"Words", words}}});
  const Element play =
      make<widgets::GenericTextButton>({.themeSettings = appTheme().ContextPrimaryButton,
                                        .text = action,
                                        .onActivated = [this] { this->play(); },
                                        .attributes = {Size = {button, 32}, At = {WHOLE - MARGIN, HALF}}});
  return Frame(
      {Ref = _card, Size = {WHOLE, height}},
      {{"Entry", entry}, {"Play", isPlayable() ? play : nothing}, {"Menu", state.menuAnchor ? renderMenu() : nothing}});
}

}  // namespace chat
