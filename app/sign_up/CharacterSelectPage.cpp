#include <algorithm>

#include "app/frame/Pages.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "app/sign_up/ScrollingPicker.h"
#include "app/sign_up/SignUpCharacter.h"
#include "app/sign_up/SignUpLayout.h"
#include "app/sign_up/thunks.h"
#include "common/account/EventStreamConstants.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/http/Networking.h"
#include "common/http/RetryPause.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/toasts/thunks.h"
#include "packages/vello/Animated.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

constexpr std::string_view CONTEXT = words::Context::SignupAvatarScreen;

struct CharacterBoxProps {
  SignUpBundle bundle = {};
  double size = 0;
  bool isChosen = false, isDimmed = false;
  bool operator==(const CharacterBoxProps&) const = default;
};

// One of the characters. The chosen one grows, and greets.
class CharacterBox : public Component<CharacterBoxProps> {
  void didMount() override { run(fetchLook()); }
  Promise<Done> fetchLook() {
    for (RetryPauses pauses;; co_await pauses.next()) {
      const auto look = dispatch(thunks::FetchSignUpLook, service<Networking>(), props.bundle.userOutfitId);
      if ((co_await look.outcome()).isSuccess()) co_return Done{};
    }
  }
  Element render() override {
    const auto size = _share.to(props.isChosen ? 1 : 0.7).map([whole = props.size](double share) {
      return Length2(share * whole, share * whole);
    });
    return Frame({Size = size, At = HALF, AnchorPoint = {0.5, 0.5}, ZIndex = props.isChosen ? 2 : 1},
                 {{"Character", make<SignUpCharacter>({.bundleId = props.bundle.bundleId,
                                                       .isDimmed = props.isDimmed,
                                                       .isGreeting = props.isChosen})}});
  }
  vello::Animated _share{{.frequency = 3}};
};

struct CharacterSelectPageProps {  // from the store
  std::vector<SignUpBundle> bundles = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  FormFactor formFactor = FormFactor::UNKNOWN;
  Vector2 screenSize = {};
  bool operator==(const CharacterSelectPageProps&) const = default;
};

struct CharacterSelectPageState {
  BundleId chosen = {};
  bool operator==(const CharacterSelectPageState&) const = default;
};

// The second step of the sign-up: a first avatar.
class CharacterSelectPage : public Component<CharacterSelectPageProps, CharacterSelectPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.bundles = store[slices::SignUpInfo].SignUpBundles;
    props.status = thunks::FetchSignUpBundles.GetFetchingStatus(store);
    props.formFactor = store[slices::FormFactor];
    props.screenSize = store[slices::ScreenSize];
  }

 private:
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }

  void init() override {
    events::screenLoaded(stream(), CONTEXT);
    chooseAgain();
  }
  void didUpdate(const Props&, const CharacterSelectPageState&) override { chooseAgain(); }
  void didMount() override {
    if (props.status != RetrievalStatus::Done) run(fetch());
  }
  Promise<Done> fetch() {
    try {
      co_await dispatch(thunks::FetchSignUpBundles, service<Networking>());
    } catch (const Failure& failure) {
      dispatch(thunks::SetNetworkingErrorToast, failure);
      dispatch(thunks::SignUpRedirectToLandingPage);
    }
    co_return Done{};
  }
  void choose(const BundleId& id) {
    if (id == state.chosen) return;
    events::buttonClick(stream(), CONTEXT, words::Button::AvatarSelected, "bundleId=" + id);
    setState(&CharacterSelectPageState::chosen, id);
  }
  // What somebody chose before, if it can still be had.
  void chooseAgain() {
    if (props.status != RetrievalStatus::Done || !state.chosen.empty()) return;
    const BundleId& earlier = service<kelta::Store>().state()[slices::SignUpInfo].SignUpSelectedBundleId;
    const auto found = std::ranges::find(props.bundles, earlier, &SignUpBundle::bundleId);
    if (found != props.bundles.end()) choose(earlier);
  }
  void proceed() {
    if (state.chosen.empty()) return;
    dispatch(actions::SetSignUpSelectedBundleId{state.chosen});
    events::buttonClick(stream(), CONTEXT, words::Button::Continue);
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::UsernameSelectionPage});
  }

  Element renderCharacters(double height) {
    const double count = static_cast<double>(props.bundles.size());
    const auto found = std::ranges::find(props.bundles, state.chosen, &SignUpBundle::bundleId);
    const bool hasChosen = found != props.bundles.end();
    // As large as they can be without touching each other; on a wide screen they stand together all the same.
    const double share = std::max(props.screenSize.x / std::clamp(count, 1.0, 4.0), 90.0);
    const double size = std::min({props.screenSize.y * 0.65, 2.3 * share, height});
    const double width = std::min(share, 0.55 * size);
    const auto entry = [=, this](std::size_t i) {
      const SignUpBundle& bundle = props.bundles[i];
      const bool isChosen = bundle.bundleId == state.chosen;
      return make<CharacterBox>(
          {.bundle = bundle, .size = size, .isChosen = isChosen, .isDimmed = hasChosen && !isChosen});
    };
    return make<ScrollingPicker>(
        {.count = props.bundles.size(),
         .entrySize = width,
         .isHorizontal = true,
         .clips = false,
         .renderEntry = entry,
         .target = hasChosen ? static_cast<double>(found - props.bundles.begin()) : (count - 1) / 2,
         .onSelected = [this](std::size_t i) { choose(props.bundles.at(i).bundleId); },
         .attributes = {Size = WHOLE}});
  }

  Element render() override {
    const bool isWide = props.formFactor == FormFactor::WIDE;
    const bool isRoomy = isWide && props.screenSize.y >= 600;
    const double margin = isWide ? std::max(20.0, props.screenSize.x * 0.525 - 400) : 20, edge = isRoomy ? 90 : 20;
    const double above = edge + (isWide ? 40 : 60), below = edge + 36;  // the title and the buttons
    const double height = std::max(props.screenSize.y - above - below, 0.0);
    // Who waits for long is shown that it goes on: a failure leads away from here.
    const Element characters = make<widgets::LoadingStateWrapper>(
        {.dataStatus = props.status,
         .renderOnLoaded = [=, this] { return renderCharacters(height); },
         .renderOnFailed = Callback<Element()>([] { return widgets::LoadingBarWithTheme(); }),
         .debugName = "SignUpCharacterSelectPage"});
    const Element buttons = make<AuthBackAndNextButton>({.nextButtonText = text("Authentication.SignUp.Label.Continue"),
                                                         .isNextDisabled = state.chosen.empty(),
                                                         .isNextLoading = props.status == RetrievalStatus::Fetching,
                                                         .onNext = [this] { proceed(); }});
    const Element vignette =
        ImageLabel({Size = WHOLE, Image = "kvrasset://textures/ui/UniApp/graphic/Auth/Vignette.png",
                    ImageTransparency = _clear.to(state.chosen.empty() ? 1 : 0.5)});
    const Element background =
        Frame({Size = WHOLE}, {{"Fill", BackgroundFill("kvrasset://textures/ui/UniApp/graphic/Auth/gradient_bg.jpg")},
                               {"Vignette", vignette}});
    return make<widgets::FullscreenPageWithSafeArea>(
        {.background = theme().BackgroundDefault,
         .fullscreenBackground = background,
         .includeStatusBar = true,
         .children = {{"Characters", Frame({Size = {WHOLE, WHOLE - (above + below)}, Position = {0, above}},
                                           {{"Loaded", characters}})},
                      {"Title", TitleAndParagraph("Authentication.SignUp.Heading.SelectStartingAvatar", {}, !isWide,
                                                  {Padding = {margin, isWide ? edge : 10}})},
                      {"Buttons", Frame({Size = {WHOLE - 2 * margin, 36}, MaxSize = {360, 36}, AnchorPoint = {0.5, 1},
                                         Position = {HALF, WHOLE - edge}},
                                        {{"Pair", buttons}})}}});
  }

  vello::Animated _clear{{.frequency = 3}};  // the vignette around the chosen one
};

const PageEntry CHARACTER_SELECTION_PAGE(AppPage::CharacterSelectionPage, [](const PageInfo&) {
  return InTheme("dark", make<CharacterSelectPage>({}));
});

}  // namespace

}  // namespace app
