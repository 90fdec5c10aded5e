#include "app/games/GameCard.h"

#include <algorithm>

#include "app/friends/PlacesListContextualMenu.h"
#include "app/games/GameStats.h"
#include "app/games/QuickLaunchAnimation.h"
#include "common/configuration/Features.h"
#include "common/games/ErrorKeys.h"
#include "common/games/GameCards.h"
#include "common/games/LaunchGame.h"
#include "common/games/gameThunks.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/style/FixedColors.h"
#include "common/thumbnails/slices.h"
#include "common/toasts/thunks.h"
#include "common/users/friends.h"
#include "engine/Local.h"
#include "packages/vello/SimpleMotion.h"
#include "widgets/grids/ItemTile.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/people/UserIconList.h"
#include "widgets/pictures/LoadableImage.h"

namespace app {

using namespace vuxel;

namespace {

struct HeldCard {  // at most one
  Busy busy;
};

// Why the game would not start, as far as is known; "" when it would.
std::string refusalOf(const kelta::State& store, const UniverseId& id, RetrievalStatus fetched) {
  const GamePlayability* const known = store[slices::PlayabilityStatus].find(id);
  if (!known) return fetched == RetrievalStatus::Failed ? "Failed" : "";
  if (known->isPlayable) return "";
  return known->playabilityStatus.empty() ? "Unknown" : known->playabilityStatus;
}

}  // namespace

void GameCard::mapState(const kelta::State& store, Props& props) {
  const UniverseId& id = props.entry.universeId;
  props.game = store[slices::Games].get(id);
  props.icon = iconOfGame(store, id);
  if (props.friendFooterEnabled) props.friends = friendsInGame(store, id);
  props.playabilityStatus = thunks::ApiFetchPlayabilityStatus.GetFetchingStatus(store, id);
  props.refusal = refusalOf(store, id, props.playabilityStatus);
  props.route = currentRoute(store);
}

void GameCard::didUpdate(const Props& previous, const NoState&) {
  if (props.route == previous.route || (!_hold && _launch == Launch::None)) return;
  _hold = nullptr;
  turn(Launch::None);
}

void GameCard::turn(Launch launch) {
  _launch = launch;
  renderAgain();
}

void GameCard::press(const Input& input) {
  _isTap = false;
  if (input.kind == InputKind::PointerMove || input.kind == InputKind::RightMouse || _launch == Launch::Running) return;
  auto hold = engine::local<HeldCard>().busy.enter();
  if (!hold) return;
  _hold = std::move(hold);
  _isTap = true;
  turn(Launch::None);
  if (flags::EnableQuickGameLaunch()) run(waitForLaunch());
}

Promise<Done> GameCard::waitForLaunch() {
  constexpr double HOLD = 0.125;
  const Newest::Turn press = _press.begin();
  if (props.playabilityStatus != RetrievalStatus::Done)  // it may have failed
    (void)thunks::ApiFetchPlayabilityStatus(service<Session>(), props.entry.universeId);
  co_await wait(HOLD);
  if (!press.isCurrent() || !_hold) co_return Done{};
  _isTap = false;
  turn(Launch::Running);
  props.reportQuickGameLaunch.entry();
  co_return Done{};
}

void GameCard::release(const Input& input) {
  if (!_hold || input.isHoverOnly()) return;
  _hold = nullptr;
  turn(_launch == Launch::None ? Launch::None : Launch::Rewinding);
}

void GameCard::launch() {
  if (props.refusal.empty()) {
    LaunchGame({.referralPage = "UniGameCard", .placeId = props.entry.placeId});
    props.reportQuickGameLaunch.success();
    _hold = nullptr;
    return turn(Launch::None);
  }
  dispatch(thunks::ShowToast, ToastMessage{.toastType = ToastType::QuickLaunchError,
                                           .toastMessage = std::string(LaunchErrorLocalizationKeys(props.refusal)),
                                           .toastSubMessage = "Feature.GamePage.QuickLaunch.ViewDetails",
                                           .universeId = props.entry.universeId,
                                           .placeId = props.entry.placeId});
  props.reportQuickGameLaunch.failure(props.refusal);
  turn(Launch::Rewinding);
}

void GameCard::tap(const Input& input) {
  if (!std::exchange(_isTap, false)) return;
  if (_footer && !props.friends.empty()) {
    const Vector2 corner = _footer->get(PositionOnScreen);
    if (Rect(corner, corner + _footer->get(SizeOnScreen)).contains(input.position)) return showFriends();
  }
  openDetails();
}

void GameCard::openDetails() {
  const bool isOwnPage = flags::IsUniGameDetailsPageEnabled();
  PageInfo page = {.name = AppPage::GameDetail,
                   .detail = isOwnPage ? std::string(props.entry.universeId) : std::string(props.entry.placeId)};
  props.useSidewaysNavigation ? dispatch(thunks::NavigateSideways, std::move(page))
                              : dispatch(thunks::NavigateDown, std::move(page));
  props.reportGameDetailOpened(props.index);
  if (props.entry.isSponsored) (void)requests::SponsoredGamesRecordClick(service<Networking>(), props.entry.adId);
}

void GameCard::showFriends() { dispatch(openPlacesList, props.entry, widgets::anchorAt(*_card)); }

Element GameCard::renderFooter() {
  const double width = props.size.x, height = props.size.y - width;
  const double margin = width < 100 ? 3 : 6, lineHeight = width < 148 ? 16 : 18;
  constexpr double GAP = 3;
  const bool hasFriends = !props.friends.empty(), isShort = hasFriends || props.entry.isSponsored;
  const double nameHeight = isShort ? lineHeight : 2 * lineHeight;
  const double fitting =
      isShort || !props.game ? lineHeight : widgets::sizeOfItemName(props.game->name, width - 2 * margin);
  const AppTheme::Card& look = appTheme().GameCard;
  const Element name = widgets::ItemTileName(
      props.game ? std::optional(props.game->name) : std::nullopt,
      {TextColor = look.Title.Color, TextSize = std::min(fitting, lineHeight), TextWrap = !isShort});
  const Element friends = widgets::UserIconList({.width = width - 2 * margin,
                                                 .height = std::max(height - 2 * margin - nameHeight, 0.0),
                                                 .users = props.friends,
                                                 .maskColor = look.Background,
                                                 .attributes = {At = {0, WHOLE}}});
  const Element stats = GameStats({.width = width - 2 * margin,
                                   .isSponsored = props.entry.isSponsored,
                                   .playerCount = props.entry.playerCount,
                                   .totalUpVotes = props.game ? props.game->totalUpVotes : 0,
                                   .totalDownVotes = props.game ? props.game->totalDownVotes : 0});
  return Frame({Ref = _footer, Position = {0, width}, Size = {WHOLE, height}, BackgroundColor = look.Background,
                Padding = margin},
               {{"Name", Frame({Size = {WHOLE, nameHeight}}, {{"Text", name}})},
                {"Below", Frame({Position = {0, nameHeight + GAP}, Size = {WHOLE, WHOLE - (nameHeight + GAP)}},
                                {{"Content", hasFriends ? friends : stats}})}});
}

Element GameCard::render() {
  constexpr double PRESSED_SCALE = 0.9;
  const Element icon =
      make<widgets::LoadableImage>({.image = props.icon,
                                    .loadingImage = std::string(Constants::DEFAULT_GAME_ICON),
                                    .attributes = {Size = props.size.x, BackgroundColor = Constants::Color::GRAY5}});
  const Element animation = make<QuickLaunchAnimation>({.cardHeight = props.size.y,
                                                        .isRewinding = _launch == Launch::Rewinding,
                                                        .onDone = _done,
                                                        .onRewound = _rewound});
  // The button stays as large as it is: who has pressed its edge still presses it.
  const Element shown =
      Frame({Size = WHOLE, At = HALF, Scale = _scale.to(_hold ? PRESSED_SCALE : 1)},
            {{"Icon", icon}, {"Footer", renderFooter()}, {"Launch", _launch == Launch::None ? nothing : animation}});
  const Element button =
      ImageButton({Size = WHOLE, PressTint = false, InputStart = [this](const Input& input) { press(input); },
                   InputEnd = [this](const Input& input) { release(input); },
                   Activated = [this](const Object&, const Input& input) { tap(input); }},
                  {{"Shown", shown}});
  return Frame({Ref = _card, Size = {props.size.x, props.size.y}}, {{"Button", button}});
}

}  // namespace app
