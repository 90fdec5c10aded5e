#include <algorithm>

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/SelectionList.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/account/slices.h"
#include "shell/account/thunks.h"
#include "shell/elements/ButtonHint.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/noConnection.h"
#include "shell/look/sounds.h"
#include "shell/packages/PackageTile.h"
#include "shell/packages/Portrait.h"
#include "shell/packages/actions.h"
#include "shell/packages/openPackage.h"
#include "shell/packages/slices.h"
#include "shell/packages/thunks.h"
#include "shell/screens/PaneRegistration.h"
#include "shell/screens/opener.h"

namespace shell {

using namespace vuxel;

namespace {

using PackageList = std::vector<Shared<Package>>;

struct AvatarPaneProps {
  PaneProps pane = {};
  std::string name = {};  // from the store, as all below
  Packages packages = {};
  AssetId worn = {};  // a package
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const AvatarPaneProps&) const = default;
};

struct AvatarPaneState {
  AssetId selected;
  AssetId bought;  // the last one on this visit
  bool operator==(const AvatarPaneState&) const = default;
};

// The own avatar, and what it can wear: first what one has, then what one can buy.
class AvatarPane : public Component<AvatarPaneProps, AvatarPaneState> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    const Gamer gamer = store[slices::Gamer];
    props.name = gamer.gamertag.empty() ? gamer.accountName : gamer.gamertag;
    props.packages = store[slices::Packages];
    props.worn = wornPackage(store);
    props.status = thunks::FetchPackages.GetFetchingStatus(store);
  }

 private:
  void didMount() override {
    if (props.pane.isSeen) open();
  }
  void didUpdate(const Props& previous, const AvatarPaneState&) override {
    if (props.pane.isSeen && !previous.pane.isSeen) open();
    if (props.pane.isFocused) _isNewVisit = false;
    if (!props.pane.isSeen) _isNewVisit = true;
    if (props.pane.isSeen && previous.pane.isSeen) findBought(previous.packages.shown);
  }
  void open() {
    setState(&AvatarPaneState::bought, AssetId());
    dispatch(actions::ShowLatestPackages{});
    (void)thunks::FetchBalances(service<Session>());
    if (!hasPackages(service<kelta::Store>().state()[slices::Packages]))
      (void)thunks::FetchPackages(service<Session>());
  }
  // What the gamepad is on goes over to their own, and the selection with it.
  void findBought(const Shared<PackageShelf>& before) {
    const Shared<PackageShelf>& now = props.packages.shown;
    if (!before || !now || before->owned.contains(state.selected) || !now->owned.contains(state.selected)) return;
    _boughtTile = ObjectRef::slot();
    setState(&AvatarPaneState::bought, state.selected);
  }
  static bool hasPackages(const Packages& packages) { return packages.shown && !packages.shown->packages.empty(); }

  PackageList listOf(bool isOwned) const {
    PackageList list;
    const PackageShelf& shelf = *props.packages.shown;
    std::ranges::copy_if(shelf.packages, std::back_inserter(list),
                         [&](const Shared<Package>& one) { return shelf.owned.contains(one->id) == isOwned; });
    if (isOwned) {
      std::ranges::stable_sort(
          list, {}, [&](const Shared<Package>& one) { return std::pair(!(one->id == props.worn), one->shortName()); });
    }
    return list;
  }

  Element grid(const PackageList& list, int rows, double top) {
    constexpr double CELL = 220, GAP = 25, FRAME = 8;
    const auto bought = std::ranges::find(list, state.bought, [](const Shared<Package>& one) { return one->id; });
    return make<gamepad::SelectionList>(
        {.count = static_cast<int>(list.size()),
         .item = [this, list](int index) -> Child {
           const Shared<Package>& package = list[index];
           const PackageShelf& shelf = *props.packages.shown;
           return {package->id,
                   make<PackageTile>({.package = package,
                                      .isOwned = shelf.owned.contains(package->id),
                                      .isWorn = package->id == props.worn,
                                      .onPress = _press,
                                      .attributes = {Ref = package->id == state.bought ? _boughtTile : ObjectRef()}})};
         },
         .cell = {CELL, CELL},
         .gap = {GAP, GAP},
         .padding = {FRAME, FRAME},
         .direction = Axis::X,
         .across = rows,
         .follow = gamepad::Follow::Ahead,
         .start = bought == list.end() ? 0 : static_cast<int>(bought - list.begin()),
         .onSelect = [this, list](int index) { setState(&AvatarPaneState::selected, list[index]->id); },
         .attributes = {Position = {-FRAME, top - FRAME},
                        Size = {WHOLE + FRAME, rows * (CELL + GAP) - GAP + 2 * FRAME}}});
  }

  Element title(const char* key, double top) const {
    return TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = text(key), TextXAlignment = Align::Start,
                      Position = {0, top}, Size = {WHOLE, 36}});
  }

  Children shelves() {
    constexpr double TITLE = 44, SECOND = 320;
    const PackageList own = listOf(true), sold = listOf(false);
    const double soldTop = own.empty() ? 0 : SECOND;
    Children all;
    if (!own.empty()) {
      all.push_back({"OwnTitle", title("Shell.AvatarOutfitsTitle", 0)});
      all.push_back({"Own", grid(own, sold.empty() && props.packages.shown->hasCatalog ? 2 : 1, TITLE)});
    }
    if (!sold.empty()) {
      all.push_back({"CatalogTitle", title("Shell.AvatarCatalogTitle", soldTop)});
      all.push_back({"Catalog", grid(sold, own.empty() ? 2 : 1, soldTop + TITLE)});
    }
    return all;
  }

  Element packages() {
    if (hasPackages(props.packages)) return Frame({Size = WHOLE}, shelves());
    if (props.status == RetrievalStatus::Failed) return noConnection();
    if (props.status != RetrievalStatus::Done) return make<Spinner>({});
    return TextLabel({look(type::TEXT, colors::TEXT), Text = text("Shell.DefaultErrorPhrase"), TextWrap = true,
                      Size = {WHOLE, 300}, At = HALF});
  }

  bool isWearable() const {  // what the gamepad is on
    const Shared<PackageShelf>& shelf = props.packages.shown;
    return props.pane.isFocused && shelf && shelf->owned.contains(state.selected) && !(props.worn == state.selected);
  }
  void hear(const Input& input) {  // who has moved on before the release does not mean it
    if (input.key != KeyCode::ButtonX) return;
    if (input.state == InputState::Begin) _pressed = state.selected;
    if (input.state != InputState::End || !(std::exchange(_pressed, AssetId()) == state.selected) || !isWearable())
      return;
    play(Sound::ButtonPress);
    (void)wearPackage(service<Session>(), state.selected);
  }
  Element wearHint() {
    return Frame({Size = WHOLE, Transparency = _hint.to(isWearable() ? 0 : 1)},
                 {{"Hint", make<ButtonHint>({.text = text("Shell.EquipWord"), .attributes = {At = WHOLE}})}});
  }

  Element render() override {
    constexpr double LEFT = 560, RIGHT = 640;
    return make<gamepad::Section>(
        {.isFocused = props.pane.isFocused,
         .onInput = [this](const Input& input) { hear(input); },
         .start = _boughtTile,
         .forgets = _isNewVisit,
         .children = {
             {"Name", TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = props.name, TextEllipsis = true,
                                 TextXAlignment = Align::Start, Size = {LEFT, 36}})},
             {"Portrait", make<Portrait>({.picture = props.packages.picture,
                                          .isBeingDrawn = props.packages.isBeingDrawn,
                                          .attributes = {Position = {0, 52}, Size = LEFT}})},
             {"Packages", Frame({Position = {RIGHT, 0}, Size = {WHOLE - RIGHT, 640}}, {{"Inside", packages()}})},
             {"Wear", wearHint()}}});
  }

  const Callback<void(AssetId)> _press = [this](const AssetId& id) { (void)openPackage(service<Session>(), id); };
  ObjectRef _boughtTile;
  AssetId _pressed;
  bool _isNewVisit = true;
  vello::Animated _hint{motions::PANEL};
};

const PaneRegistration AVATAR{HubTab::Avatar,
                              {.make = [](const PaneProps& pane) { return make<AvatarPane>({.pane = pane}); },
                               .reportName = "AvatarPane",
                               .hint =
                                   [] {
                                     return make<ButtonHint>({.key = KeyCode::ButtonY,
                                                              .text = text("Shell.AvatarEditorWord"),
                                                              .onPress = opener({.screen = Screen::AvatarEditor}),
                                                              .attributes = {At = {0, WHOLE}}});
                                   }}};

}  // namespace

}  // namespace shell
