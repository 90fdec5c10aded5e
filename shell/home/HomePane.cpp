#include "common/http/RetryPause.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/SelectionList.h"
#include "shell/account/slices.h"
#include "shell/elements/ButtonHint.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/Tile.h"
#include "shell/elements/noConnection.h"
#include "shell/friends/FriendCard.h"
#include "shell/friends/actions.h"
#include "shell/friends/askAboutFriend.h"
#include "shell/friends/slices.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/home/SortGrid.h"
#include "shell/look/sounds.h"
#include "shell/packages/slices.h"
#include "shell/packages/thunks.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/PaneRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/opener.h"

namespace shell {

using namespace vuxel;

namespace {

enum class Games : std::uint8_t { Coming, Here, Failed };

Games gamesIn(const kelta::State& store) {  // all together, so that nothing moves once it is seen
  const shell::Sorts sorts = store[slices::Sorts];
  if (!sorts.shown) {
    const bool hasFailed = thunks::FetchSorts.GetFetchingStatus(store) == RetrievalStatus::Failed;
    return hasFailed ? Games::Failed : Games::Coming;
  }
  bool isAnyHere = false;
  for (const SortKind kind : {SortKind::MyFavorite, SortKind::MyRecent, SortKind::Featured}) {
    const Shared<PlaceSort> sort = sorts.shownOf(kind);
    if (sort && isComing(*sort)) return Games::Coming;
    isAnyHere = isAnyHere || (sort && sort->rows > 0);
  }
  return isAnyHere ? Games::Here : Games::Failed;
}

struct HomePaneProps {
  PaneProps pane = {};
  // From the store.
  std::string gamertag = {}, ownPicture = {};
  bool isBeingDrawn = false;  // the picture
  Shared<FriendList> friends = {};
  Games games = Games::Coming;
  bool hasFavorites = false, hasRecent = false;
  bool operator==(const HomePaneProps&) const = default;
};

// The user, what their friends do, and their games.
class HomePane : public Component<HomePaneProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    constexpr std::size_t ENOUGH = 3;  // for a grid of their own
    const shell::Sorts sorts = store[slices::Sorts];
    const auto has = [&sorts](SortKind kind) {
      const Shared<PlaceSort> sort = sorts.shownOf(kind);
      return sort && sort->entries.size() >= ENOUGH;
    };
    props.gamertag = store[slices::Gamer].gamertag;
    const Packages packages = store[slices::Packages];
    props.ownPicture = packages.picture;
    props.isBeingDrawn = packages.isBeingDrawn;
    props.friends = store[slices::Friends].shown;
    props.hasFavorites = has(SortKind::MyFavorite);
    props.hasRecent = has(SortKind::MyRecent);
    props.games = gamesIn(store);
  }

 private:
  void didMount() override {
    if (props.pane.isSeen) refresh();
  }
  void didUpdate(const Props& previous, const NoState&) override {
    if (props.pane.isSeen && !previous.pane.isSeen) refresh();
  }
  void refresh() {
    (void)thunks::FetchOwnLook(service<Session>());
    dispatch(actions::ShowLatestSorts{});
    dispatch(actions::ShowLatestFriends{});
    tryAgainNow();
  }

  static Element title(const std::string& words, double y) {
    return TextLabel({fittingLook(type::CAPTION, colors::TEXT), Text = words, TextXAlignment = Align::Start,
                      Position = {0, y}, Size = {WIDTH, 40}});
  }

  Element profile() {                                                  // down to the waist
    const bool hasFriends = props.friends && !props.friends->empty();  // below it
    const Element picture = make<Picture>({.picture = {PictureKind::Address, props.ownPicture},
                                           .instead = "kvrasset://textures/ui/Shell/Icons/DefaultProfileIcon.png",
                                           .isAwaited = props.isBeingDrawn,
                                           .keepsOld = true,
                                           .image = {Size = WIDTH}});
    return Frame({Position = {0, 52}, Size = {WIDTH, 300}},
                 {{"Tile", make<Tile>({.onPress =
                                           [this] {
                                             play(Sound::ButtonPress);
                                             dispatch(actions::SelectTab{HubTab::Avatar});
                                           },
                                       .attributes = {Ref = _profile, SelectDown = hasFriends ? ObjectRef() : _profile},
                                       .children = {{"Picture", picture}}})}});
  }

  Element friends() {
    constexpr double TOP = 430, ROUND = 10;
    const Shared<FriendList> all = props.friends;
    if (!all) return Frame({Position = {0, TOP}, Size = {WIDTH, 254}}, {{"Spinner", make<Spinner>({})}});
    if (all->empty()) {
      return TextLabel({look(type::CAPTION, colors::QUIET_TEXT), Text = text("Shell.NoFriendsOnlinePhrase"),
                        TextWrap = true, TextYAlignment = Align::Start, Position = {0.05 * WIDTH, TOP + 53},
                        Size = {0.9 * WIDTH, 200}});
    }
    const auto card = [this, all](int index) -> Child {
      const Friend& who = all->at(index);
      return {who.key(), make<FriendCard>({.who = who, .isPlain = true, .onPress = [this, who] {
                                             run(askAboutFriend(service<Session>(), who));
                                           }})};
    };
    return make<gamepad::SelectionList>(
        {.count = static_cast<int>(all->size()),
         .item = card,
         .cell = {WIDTH, 114},
         .gap = {0, 26},
         .padding = {ROUND, ROUND},
         .across = 1,
         .follow = gamepad::Follow::Middle,
         .attributes = {Position = {-ROUND, TOP - ROUND}, Size = {WIDTH + 2 * ROUND, 254 + 2 * ROUND}}});
  }

  Element sorts() {
    constexpr double LEFT = 486;
    if (props.games != Games::Here) {
      return Frame({Position = {LEFT, 52}, Size = {WHOLE - LEFT, 572}},
                   {{"Inside", props.games == Games::Failed ? noConnection() : connecting()}});
    }
    const int own = (props.hasFavorites ? 1 : 0) + (props.hasRecent ? 1 : 0);
    const double gap = own == 2 ? 50 : 28;
    Children grids;
    double left = LEFT;
    const auto add = [&](SortKind kind, GridLook look) {
      grids.push_back({std::string(toText(kind)), make<SortGrid>({.kind = kind, .look = look, .left = left})});
      left += SortGrid::widthOf(look) + gap;
    };
    if (props.hasFavorites) add(SortKind::MyFavorite, GridLook::Column);
    if (props.hasRecent) add(SortKind::MyRecent, GridLook::Column);
    add(SortKind::Featured, own == 2 ? GridLook::Column : own == 1 ? GridLook::Six : GridLook::Eight);
    return Fragment(std::move(grids));
  }

  Element render() override {
    return make<gamepad::Section>({.isFocused = props.pane.isFocused,
                                   .start = _profile,
                                   .forgets = true,  // whoever comes back begins at the top
                                   .children = {{"Gamertag", title(props.gamertag, 4)},
                                                {"Profile", profile()},
                                                {"FriendActivity", title(text("Shell.FriendActivityWord"), 376)},
                                                {"Friends", friends()},
                                                {"Sorts", sorts()}}});
  }

  static constexpr double WIDTH = 450;
  const ObjectRef _profile = ObjectRef::slot();
};

const PaneRegistration HOME{HubTab::Home,
                            {.make = [](const PaneProps& props) { return make<HomePane>({.pane = props}); },
                             .reportName = "HomePane",
                             .hint =
                                 [] {
                                   return make<ButtonHint>({.text = text("Shell.SettingsWord"),
                                                            .onPress = opener({.screen = Screen::Settings}),
                                                            .attributes = {At = WHOLE}});
                                 }}};

}  // namespace

}  // namespace shell
