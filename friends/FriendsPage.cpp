#include "friends/FriendsPage.h"

#include <algorithm>

#include "base/Sorted.h"
#include "base/Text.h"
#include "common/chat/thunks.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/thumbnails/slices.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "widgets/loading/LoadingBar.h"

namespace friends {

using namespace vuxel;

namespace {

constexpr double MOST_WIDTH = 640;
constexpr double MARGIN = 16;
constexpr double ICON = 96;
constexpr int CHOSEN = 2;  // width of the line round the chosen game's

UserId ownId() { return engine::current().host().players.local.get().value_or(engine::LocalPlayer()).id; }

int rankOf(const User& user) {
  switch (user.presence.value_or(PresenceType::OFFLINE)) {
    case PresenceType::IN_GAME: return 0;
    case PresenceType::IN_FORGEWELL:
    case PresenceType::ONLINE: return 1;
    case PresenceType::OFFLINE: return 2;
  }
  return 2;
}

bool comesFirst(const Shared<User>& a, const Shared<User>& b) {
  return std::pair(rankOf(*a), lowered(a->name)) < std::pair(rankOf(*b), lowered(b->name));
}

struct GameTileProps {
  Shared<PlaceInfoModel> game = {};
  bool isChosen = false;
  Callback<void(const UniverseId&)> onChosen = {};
  Shared<Thumbnail> icon = {};  // from the store
  bool operator==(const GameTileProps&) const = default;
};

class GameTile : public Component<GameTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.icon = store[slices::GameIcons].get(props.game->universeId);
  }

 private:
  Element render() override {
    const auto& name = props.isChosen ? theme().TextEmphasis : theme().TextDefault;
    return ImageButton(
        {Size = {ICON, WHOLE}, Activated = [this] { props.onChosen(props.game->universeId); }},
        {{"Icon", ImageLabel({Size = ICON, Image = props.icon ? props.icon->url.value_or("") : "",
                              BackgroundColor = theme().PlaceHolder, BorderColor = theme().TextEmphasis,
                              BorderSizePixel = props.isChosen ? CHOSEN : 0})},
         {"Name", TextLabel({textLook(font().CaptionHeader, name), Text = props.game->name, Position = {0, ICON + 6},
                             Size = {WHOLE, 34}, TextWrap = true, TextEllipsis = true, TextXAlignment = Align::Start,
                             TextYAlignment = Align::Start})}});
  }
};

Element heading(const std::string& shown, int order) {
  return TextLabel({textLook(font().Header1, theme().TextEmphasis), Text = shown, Size = {WHOLE, 44},
                    LayoutOrder = order, TextXAlignment = Align::Start, TextEllipsis = true});
}

}  // namespace

void FriendsPage::mapState(const kelta::State& store, Props& props) {
  props.status = store[slices::Friends].retrievalStatus.get(ownId());
  std::vector<Shared<User>> friends;
  for (const auto& [id, user] : store[slices::Users]) {
    if (user->isFriend == true) friends.push_back(user);
  }
  for (const auto& user : sorted(std::move(friends), comesFirst)) {
    props.friendIds.push_back(user->id);
    if (user->presence != PresenceType::IN_GAME || !user->universeId) continue;
    const Shared<PlaceInfoModel> game = store[slices::UniversePlaceInfos].get(*user->universeId);
    const bool isNew = std::find(props.games.begin(), props.games.end(), game) == props.games.end();
    if (game && isNew) props.games.push_back(game);
  }
}

void FriendsPage::didMount() { run(load()); }

Promise<Done> FriendsPage::load() {
  co_await dispatch(thunks::ApiFetchUsersFriends, service<Networking>(), ownId(), std::vector{FRIEND_PICTURE},
                    FriendFetchCheckPoints());
  co_return Done{};
}

Promise<Done> FriendsPage::invite(UserId userId) {
  const PlaceInfoModel game = *chosenGame();
  const auto mark = [&](Invitation invitation) {
    setState([&](FriendsPageState& now) { now.invited[game.universeId][userId] = invitation; });
  };
  mark(Invitation::OnItsWay);
  try {
    const auto sent = co_await dispatch(thunks::ApiSendGameInvite, service<Networking>(), userId, game);
    mark(sent.resultType == "Success" ? Invitation::Sent : Invitation::Failed);
  } catch (const Failure&) {
    mark(Invitation::Failed);
  }
  co_return Done{};
}

Shared<PlaceInfoModel> FriendsPage::chosenGame() const {
  for (const auto& game : props.games) {
    if (game->universeId == state.chosenGame) return game;
  }
  return props.games.empty() ? nullptr : props.games.front();
}

Element FriendsPage::render() {
  const bool isKnown = !props.friendIds.empty() || props.status == RetrievalStatus::Done;
  const Element content = isKnown                                   ? renderFriends()
                          : props.status == RetrievalStatus::Failed ? renderFailure()
                                                                    : make<widgets::LoadingBar>({});
  return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault}, {{"Content", content}});
}

Element FriendsPage::renderFailure() {
  const Element icon = ImageLabel({Image = "UniApp/icons/common_refresh", ImageColor = theme().IconEmphasis, Size = 36,
                                   Position = {HALF, HALF - 36}, AnchorPoint = {0.5, 1}});
  return TextButton({textLook(font().Body, theme().TextDefault), Padding = {MARGIN, 0},
                     Text = text("Feature.Chat.Response.NetworkError"), TextWrap = true, Size = WHOLE,
                     Activated = [this] { run(load()); }},
                    {{"Icon", icon}});
}

Element FriendsPage::renderFriends() const {
  const TextArguments count = {{"friendCount", props.friendIds.size()}};
  Children rows = {{"Games", renderGames()}, {"Heading", heading(text("Feature.Home.HeadingFriends", count), 3)}};
  const Shared<PlaceInfoModel> game = chosenGame();
  std::map<UserId, Invitation> invited;
  if (const auto found = state.invited.find(game ? game->universeId : ""); found != state.invited.end()) {
    invited = found->second;
  }
  int order = 4;
  for (const UserId& id : props.friendIds) {
    rows.push_back({id, make<FriendTile>({.userId = id,
                                          .invitation = invited[id],
                                          .layoutOrder = order++,
                                          .onInvite = game ? _invite : Callback<void(const UserId&)>()})});
  }
  return ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::Y, ScrollBarThickness = 4, ScrollBarColor = theme().TextMuted,
       ScrollBarTransparency = 0.7, ScrollAxis = Axis::Y},
      {{"Column", Column({MaxSize = {MOST_WIDTH, 1e6}, At = {HALF, 0}, Padding = MARGIN}, std::move(rows))}});
}

Element FriendsPage::renderGames() const {
  if (props.games.empty()) return nothing;
  const Shared<PlaceInfoModel> chosen = chosenGame();
  Children tiles;
  for (const auto& game : props.games) {
    tiles.push_back(
        {game->universeId, make<GameTile>({.game = game, .isChosen = game == chosen, .onChosen = _choose})});
  }
  return Fragment(
      {{"GamesHeading", heading(text("Feature.Chat.ShareGameToChat.FriendActivity"), 1)},
       {"GameList", ScrollingFrame({Size = {WHOLE + MARGIN, ICON + 48}, LayoutOrder = 2, Layout = Arrange::List,
                                    FillDirection = Axis::X, Gap = MARGIN, FitCanvas = Axis::X, ScrollAxis = Axis::X,
                                    ScrollBarThickness = 0, Padding = {CHOSEN, CHOSEN, 0, 0}},
                                   std::move(tiles))}});
}

}  // namespace friends
