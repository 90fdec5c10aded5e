#include "app/game_details/GameDetailMore.h"

#include "app/overlay/CentralOverlay.h"
#include "common/configuration/Features.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppTheme.h"
#include "common/toasts/thunks.h"
#include "widgets/frames/DropShadow.h"
#include "widgets/menus/FramePopup.h"
#include "widgets/menus/ListCellMenu.h"

namespace app {

using namespace vuxel;

namespace {

constexpr const char* CONTEXT = "GameDetailMoreContextualMenu";

struct GameDetailMoreProps {
  Shared<GameDetailMoreArguments> arguments = {};
  // From the store.
  PlaceId placeId = {};
  std::optional<bool> isFavorited = {};
  GameFollowing following = {};
  AppPage page = AppPage::None;
  engine::Insets inset = {};
  Vector2 screenSize = {};
  bool operator==(const GameDetailMoreProps&) const = default;
};

class GameDetailMore : public Component<GameDetailMoreProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    const UniverseId& id = props.arguments->universeId;
    if (const auto game = store[slices::GameDetails].get(id)) props.placeId = game->rootPlaceId;
    if (const bool* const isFavorited = store[slices::GameFavorites].find(id)) props.isFavorited = *isFavorited;
    props.following = store[slices::GameFollowings].get(id);
    props.page = currentRoute(store)->back().name;
    props.inset = store[slices::GlobalContextMenuInset];
    props.screenSize = store[slices::ScreenSize];
  }

 private:
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }

  void didMount() override {
    if (props.page != AppPage::GameDetail) return dispatch(thunks::CloseCentralOverlay);  // it has gone meanwhile
    events::GameDetailsEvents::OpenMore(stream(), CONTEXT, props.placeId);
  }

  void didUpdate(const Props& previous, const NoState&) override {  // turned, the screen has its button elsewhere
    if (props.screenSize != previous.screenSize) dispatch(thunks::CloseCentralOverlay);
  }

  void favorite() {
    if (!props.isFavorited) return;
    const bool isOn = !*props.isFavorited;
    thunks::GamePostFavorite(service<Session>(), props.arguments->universeId, isOn);
    events::GameDetailsEvents::Favorite(stream(), CONTEXT, props.placeId, isOn);
  }
  void follow() {
    if (!props.following.canFollow) return;
    const bool isOn = !props.following.isFollowed;
    if (isOn && !*props.following.canFollow) {
      return dispatch(thunks::ShowToast, ToastMessage{.toastType = ToastType::GameFollowError,
                                                      .toastMessage = "Feature.GameFollows.TooltipFollowLimitReached"});
    }
    thunks::SendGameFollow(service<Session>(), props.arguments->universeId, isOn);
    events::GameDetailsEvents::Follow(stream(), CONTEXT, props.placeId, isOn);
  }
  void leaveFor(PageInfo page) {
    dispatch(thunks::NavigateDown, std::move(page));
    dispatch(thunks::CloseCentralOverlay);
  }
  void invite() {
    events::GameDetailsEvents::ShareGameToChat(stream(), CONTEXT, props.placeId);
    leaveFor({.name = AppPage::ShareGameToChat, .detail = props.placeId});
  }
  void share() {
    const std::string url = flags::UniAppPublicSiteUrl() + "/games/" + props.placeId;
    leaveFor({.name = AppPage::ShareSheet, .extraProps = ::share(HostArguments(Json::record({{"url", url}})))});
  }
  void report() { leaveFor(webPage(GameUrlPatterns::report(props.placeId), "Feature.GameDetails.Action.Report")); }

  Element render() override {
    const bool isFavorited = props.isFavorited.value_or(false), isFollowed = props.following.isFollowed;
    const auto icon = [](const std::string& name) { return "UniApp/icons/GameDetails/" + name; };
    std::vector<widgets::CellItem> items = {{.text = text("Feature.Favorites.Label.Favorite"),
                                             .displayIcon = icon(isFavorited ? "favoriteOn" : "favoriteOff"),
                                             .checked = isFavorited,
                                             .disabled = !props.isFavorited,
                                             .onActivated = [this] { favorite(); }},
                                            {.text = text("Feature.GameDetails.Label.Follow"),
                                             .displayIcon = icon(isFollowed ? "notificationsOn" : "notificationsOff"),
                                             .checked = isFollowed,
                                             .disabled = !props.following.canFollow,
                                             .onActivated = [this] { follow(); }},
                                            {.text = text("Feature.GameDetails.Action.InviteFriends"),
                                             .displayIcon = icon("invite"),
                                             .onActivated = [this] { invite(); }}};
    if (flags::GetGameDetailMoreShareButton()) {
      items.push_back({.text = text("Feature.SocialShare.Action.Share"),
                       .displayIcon = icon("share"),
                       .onActivated = [this] { share(); }});
    }
    items.push_back({.text = text("Feature.GameDetails.Action.Report"),
                     .displayIcon = icon("feedback"),
                     .onActivated = [this] { report(); }});
    const auto& [left, top, right, bottom] = props.inset;
    const Vector2& corner = props.arguments->corner;
    constexpr double SHADOW = 5;  // beyond each edge: on a light page, it alone tells where the menu ends
    const Element shadow = ImageLabel({widgets::dropShadow(), At = HALF, Size = WHOLE + 2 * SHADOW});
    const Element menu =
        Frame({Size = {WHOLE, 0}, FitContent = Axis::Y}, {{"Shadow", shadow}, {"Menu", widgets::ListCellMenu(items)}});
    return make<widgets::FramePopup>({.content = menu,
                                      .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); },
                                      .enableCancelButton = false,
                                      .contentPosition = {corner.x - left, corner.y - top},
                                      .contentWidth = props.arguments->width});
  }
};

const OverlayEntry MENU(OverlayType::GameDetailMore, Backdrop::None, [](const Shared<Arguments>& arguments) {
  const auto given = as<GameDetailMoreArguments>(arguments);
  return given ? InTheme(given->themeName, make<GameDetailMore>({.arguments = given})) : nothing;
});

}  // namespace

}  // namespace app
