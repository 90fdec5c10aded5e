#include "chat/playing_together/GameDrawer.h"

#include <algorithm>

#include "base/Sorted.h"
#include "chat/elements/ListEntry.h"
#include "chat/elements/TextSizes.h"
#include "chat/playing_together/PlayedGameCard.h"
#include "chat/records/slices.h"
#include "common/account/slices.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double ROOM_FOR_MESSAGES = 500;  // a lower screen would show none beside the drawer

Element line(const Length& left, const Length& width) {
  return Frame({Size = {WHOLE, 1}},
               {{"Line", Frame({Position = {left, 0}, Size = {width, WHOLE}, BackgroundColor = theme().Divider})}});
}

Element pinnedTitle() {
  constexpr double HEIGHT = 36, MARGIN = 12, PIN = 12, LEFT = 30;
  return Frame({Size = {WHOLE, HEIGHT}},
               {{"Pin", ImageLabel({Size = PIN, At = {MARGIN, HALF}, ImageColor = theme().IconDefault,
                                    Image = "kvrasset://textures/ui/UniChat/icons/ic-pin.png"})},
                {"Words", TextLabel({textLook(font().CaptionBody, theme().TextDefault), Position = {LEFT, 0},
                                     Size = {WHOLE - (LEFT + MARGIN), WHOLE}, TextXAlignment = Align::Start,
                                     Text = text("Feature.Chat.Drawer.PinnedGame")})}});
}

}  // namespace

void GameDrawer::mapState(const kelta::State& store, Props& props) {
  if (const Shared<Conversation> conversation = store[slices::Conversations].get(props.conversationId))
    props.games = offeredGames(store, *conversation);
  props.screenHeight = store[slices::ScreenSize].y;
}

void GameDrawer::init() {
  _games = props.games;
  engine::InputService& input = engine::current().input();
  listen(input.ended, [this, &input](const Input& ended, bool) {
    const ObjectRef box = props.isOpen && props.isOnTop ? input.focusedBox() : ObjectRef();
    if (!box) return;
    const Vector2 corner = box->get(PositionOnScreen);
    const bool isTap = ended.kind == InputKind::Touch || ended.kind == InputKind::Mouse,
               isInBox = Rect(corner, corner + box->get(SizeOnScreen)).contains(ended.position),
               isTyped = ended.kind == InputKind::Key && ended.key != KeyCode::Escape;  // which has led back here
    if (isTyped || (isTap && isInBox)) props.onTurned(false);
  });
}

void GameDrawer::willUpdate(const Props& next) {
  _games = props.isOpen && next.isOpen ? keptInOrder(next.games, _games, &PlayedGame::placeId) : next.games;
  std::ranges::stable_partition(_games, &PlayedGame::isPinned);
}

void GameDrawer::follow(const Props& previous) {
  const bool isPlayed = std::ranges::any_of(props.games, [](const PlayedGame& game) { return !game.players.empty(); });
  if (isPlayed && !_hasExpanded) {
    _hasExpanded = true;
    setState(&GameDrawerState::isExpanded, true);
  }
  if (props.isOpen && !previous.isOpen) reportCards();
  const auto hasRoom = [](const Props& at) { return at.screenHeight > ROOM_FOR_MESSAGES; };
  const bool opens = isPlayed && hasRoom(props);
  if (props.isOnTop && !previous.isOnTop && props.isOpen != opens) props.onTurned(opens);
  if (props.isOpen && hasRoom(previous) && !hasRoom(props)) props.onTurned(false);
}

std::size_t GameDrawer::shownCount() const {
  return state.isExpanded ? _games.size() : std::min<std::size_t>(_games.size(), 1);
}

void GameDrawer::reportCards() const {
  const UserId& localUser = service<kelta::Store>().state()[slices::LocalUserId];
  const std::string uid = localUser.empty() ? "UNKNOWN" : localUser;
  for (std::size_t i = 0; i < shownCount(); ++i) {
    service<Analytics>().EventStream.setKVREventStream(
        "uniAppChat", "loadGameLinkCardInChat",
        {{"uid", uid}, {"cid", props.conversationId}, {"pid", _games[i].placeId}});
  }
}

Children GameDrawer::renderGames() {
  constexpr double INSET = 12, LEFT = 60, BAND = 6;
  Children rows;
  if (_games.empty()) return rows;
  const bool hasPinned = _games.front().isPinned, hasMore = _games.size() > 1;
  if (hasPinned) {
    rows.push_back({"PinnedTitle", pinnedTitle()});
    rows.push_back({"PinnedLine", line(INSET, WHOLE - 2 * INSET)});
  }
  for (std::size_t i = 0; i < shownCount(); ++i) {
    const PlayedGame& game = _games[i];
    if (i > (hasPinned ? 1 : 0)) rows.push_back({"Line" + game.placeId, line(LEFT, WHOLE - LEFT)});
    rows.push_back({game.placeId + (game.isPinned ? "Pinned" : ""),
                    make<PlayedGameCard>({.game = game, .conversationId = props.conversationId})});
    if (game.isPinned && hasMore)
      rows.push_back({"Band", Frame({Size = {WHOLE, BAND}, BackgroundColor = theme().BackgroundUIContrast})});
  }
  if (hasMore) {
    rows.push_back({"LastLine", line(0, WHOLE)});
    rows.push_back({"Expand", renderExpandButton()});
  }
  return rows;
}

Element GameDrawer::renderExpandButton() {
  const std::string more = text("Feature.Chat.Drawer.ShowMore") + " (+" + std::to_string(_games.size() - 1) + ")";
  const Element words =
      TextLabel({textLook(sized(ChatText::Caption, font().CaptionHeader), theme().TextEmphasis), Size = WHOLE,
                 Text = state.isExpanded ? text("Feature.Chat.Drawer.ShowLess") : more});
  return make<ListEntry>({.height = 36,
                          .onActivated = [this] { setState(&GameDrawerState::isExpanded, !state.isExpanded); },
                          .children = {{"Label", words}}});
}

Element GameDrawer::render() {
  const auto measure = [this](const Object& content) {
    setState(&GameDrawerState::contentHeight, content.get(SizeOnScreen).y);
  };
  const Element games =
      ScrollingFrame({Size = {WHOLE, 0}, FitContent = Axis::Y, MaxSize = {10000, props.screenHeight / 2},
                      FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Layout = Arrange::List,
                      FillDirection = Axis::Y, changed(SizeOnScreen) = measure},
                     renderGames());
  const Element shadow = ImageLabel({Size = {WHOLE, 5}, Position = {0, WHOLE},
                                     Image = "kvrasset://textures/ui/UniChat/graphic/gr-overlay-shadow.png"});
  const auto& height = _height.to(props.isOpen ? state.contentHeight : 0);
  return Frame({Size = height.map([](double open) { return Length2(WHOLE, open); }),
                Visible = height.map([](double open) { return open > 0; })},
               {{"Content", Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault, ClipsDescendants = true},
                                  {{"Games", games}})},
                {"Shadow", shadow}});
}

}  // namespace chat
