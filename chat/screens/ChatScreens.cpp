#include "chat/screens/ChatScreens.h"

#include <algorithm>
#include <array>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/NoConversationScreen.h"
#include "chat/screens/ScreenRegistration.h"
#include "common/configuration/Config.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/events/NotificationType.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double LEFT_PANE = 0.37;  // of a tablet's width

bool isSame(const Shared<Route>& a, const Shared<Route>& b) { return a == b || (a && b && *a == *b); }

auto placeIn(const std::vector<Shared<Route>>& stack, const Shared<Route>& route) {
  return std::ranges::find_if(stack, [&](const Shared<Route>& one) { return isSame(one, route); });
}

// A route that leads to a screen which lies there already leads back to it.
std::vector<Shared<Route>> stackOf(const Location& location) {
  std::vector<Shared<Route>> stack;
  for (const Shared<Route>& route : location.history) {
    if (!screenFor(route->intent)) continue;
    const auto found = placeIn(stack, route);
    if (found == stack.end()) {
      stack.push_back(route);
    } else {
      stack.erase(std::next(found), stack.end());
    }
  }
  return stack;
}

Shared<Route> topOf(const std::vector<Shared<Route>>& stack) { return stack.empty() ? nullptr : stack.back(); }

std::string keyOf(const Route& route) {
  const RouteParameters& given = route.parameters;
  const std::string dialog = given.dialog ? std::string(toText(*given.dialog)) : "";
  return std::string(toText(route.intent)) + given.conversationId + dialog + given.userId + given.placeId;
}

int layerOf(DialogType type) { return type == DialogType::Popup ? 3 : type == DialogType::Modal ? 2 : 1; }

bool liesAbove(DialogType type, DialogType lower) { return layerOf(type) >= layerOf(lower); }

}  // namespace

void ChatScreens::mapState(const kelta::State& store, Props& props) {
  props.stack = stackOf(store[slices::Location]);
  props.formFactor = store[slices::FormFactor];
  props.screenSize = store[slices::ScreenSize];
  props.isPageOnTop = currentRoute(store)->back().name == AppPage::Chat;
  props.isPaused = store[slices::ToggleChatPaused];
  props.tabBarVisible = store[slices::TabBarVisible];
}

void ChatScreens::init() {
  engine::InputService& input = engine::current().input();
  listen(input.back, [this] { goBack(); });
  if (Config::UniChat::Debug) {  // for keyboards without such a button
    listen(input.ended, [this, &input](const Input& key, bool) {
      if (key.key == KeyCode::Left && !input.focusedBox()) goBack();
    });
  }
  listen(engine::current().host().native.broadcasted, [this](const engine::NativeHost::Broadcast& asked) {
    using enum NotificationType;
    const auto isIt = [&](NotificationType type) { return numberOf(type) == asked.type; };
    constexpr std::array COVERING = {LAUNCH_GAME, VIEW_GAME_DETAILS, VIEW_PROFILE, REPORT_ABUSE, VIEW_NOTIFICATIONS};
    if (std::ranges::any_of(COVERING, isIt)) setCovered(true);
  });
  keep(observeEvent("AppInput", [this](const Json&, const std::string& type) {
    if (type == "Focused") setCovered(false);
  }));
}

void ChatScreens::setCovered(bool isCovered) {
  if (std::exchange(_isCovered, isCovered) != isCovered) renderAgain();
}

void ChatScreens::willUpdate(const Props& next) {
  const auto isInFront = [](const Props& now) { return now.isVisible && now.isPageOnTop; };
  if (isInFront(next) && !isInFront(props)) _isCovered = false;  // what was to cover the page before has not come
  const Shared<Route> before = topOf(props.stack), after = topOf(next.stack);
  if (isSame(before, after) && props.formFactor == next.formFactor) return;
  const auto isCentered = [&](const Shared<Route>& route) {
    return route && GetTypeBasedOnIntent(next.formFactor, route->intent) == DialogType::Centered;
  };
  const bool slides = props.isVisible && next.isVisible && isCentered(before) && isCentered(after) &&
                      props.formFactor == next.formFactor;
  if (!slides) {
    _motor.reset(1);
    return arrived();
  }
  const bool isBack = placeIn(props.stack, after) != props.stack.end();
  const bool turnsRound = state.isMoving && (isBack ? !state.isBack : isSame(state.leaving, after));
  if (!turnsRound) {
    _motor.reset(isBack ? 1 : 0);
    _way.set(isBack ? 1 : 0);
  }
  _motor.setGoal(isBack ? 0 : 1);
  const bool isGone = placeIn(next.stack, before) == next.stack.end();
  setState([&](ChatScreensState& now) { now = {isGone ? before : nullptr, true, isBack}; });
}

void ChatScreens::arrived() {
  _way.set(1);  // for the screen that is now in front
  setState([](ChatScreensState& now) { now = {}; });
}

std::vector<ChatScreens::Placed> ChatScreens::placed() const {
  std::vector<Shared<Route>> routes = props.stack;
  if (state.leaving) routes.insert(state.isBack ? routes.end() : std::prev(routes.end()), state.leaving);
  std::vector<Placed> screens;
  for (const Shared<Route>& route : routes) {
    const DialogType type = GetTypeBasedOnIntent(props.formFactor, route->intent);
    for (Placed& lower : screens) {
      const bool isSamePlace = lower.type == type, isPane = type == DialogType::Left || type == DialogType::Right;
      if (isSamePlace || (!isPane && liesAbove(type, lower.type))) lower.isOnTop = false;
      if (isSamePlace && type != DialogType::Popup) lower.isHidden = true;
    }
    const bool isCovered = std::ranges::any_of(
        screens, [&](const Placed& lower) { return layerOf(lower.type) > layerOf(type) && !lower.isHidden; });
    screens.push_back({route, type, !isCovered && route != state.leaving});
  }
  if (state.isMoving && screens.size() > 1) {
    Placed& behind = screens[screens.size() - 2];
    behind.isHidden = false;
    behind.isOnTop = state.isBack;
  }
  return screens;
}

Element ChatScreens::render() {
  const bool isWide = props.formFactor == FormFactor::WIDE;
  const std::vector<Placed> screens = placed();
  Children children = {{"NoConversation", Frame({Position = {LEFT_PANE * WHOLE, 0},
                                                 Size = {(1 - LEFT_PANE) * WHOLE, WHOLE}, Visible = isWide},
                                                {{"Screen", isWide ? NoConversationScreen() : nothing}})}};
  for (std::size_t i = 0; i < screens.size(); ++i) {
    Attributes slide;
    if (state.isMoving && i + 1 == screens.size()) {
      slide = {Position = _way.map([](double way) { return Length2((1 - way) * WHOLE, 0); })};
    } else if (state.isMoving && i + 2 == screens.size()) {
      slide = {Position = _way.map([](double way) { return Length2(-0.5 * way * WHOLE, 0); })};
    }
    children.push_back({keyOf(*screens[i].route), renderScreen(screens[i], slide)});
  }
  children.push_back({"Divider", Frame({Position = {LEFT_PANE * WHOLE, 0}, Size = {1, WHOLE}, Visible = isWide,
                                        BackgroundColor = theme().Divider})});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault,
       .children = {{"Screens", make<widgets::AboveKeyboard>({.children = std::move(children)})}}});
}

Element ChatScreens::renderScreen(const Placed& screen, const Attributes& slide) {
  // A window keeps off the edges, as far as the screen has room for that.
  const Vector2 margin = {std::clamp(props.screenSize.x - 400, 0.0, 360.0), props.screenSize.y < 600 ? 8.0 : 72.0};
  const bool isModal = screen.type == DialogType::Modal;
  const Color ground = theme().BackgroundDefault, none = {Color(), 1};
  Attributes place = {Size = WHOLE, BackgroundColor = ground};
  switch (screen.type) {
    case DialogType::Centered: break;
    case DialogType::Left: place = {Size = {LEFT_PANE * WHOLE, WHOLE}, BackgroundColor = ground}; break;
    case DialogType::Right:
      place = {Position = {LEFT_PANE * WHOLE + 1, 0}, Size = {(1 - LEFT_PANE) * WHOLE - 1, WHOLE},
               BackgroundColor = ground};
      break;
    case DialogType::Modal:
      place = {At = HALF,
               Size = {WHOLE - margin.x, WHOLE - margin.y},
               PaddingBottom = 5,
               Image = "kvrasset://textures/ui/UniChat/9-slice/modal.png",
               SliceCenter = Rect(5, 5, 6, 6),
               ImageColor = ground};
      break;
    case DialogType::Popup: place = {Size = WHOLE}; break;
  }
  const Element content = screenFor(screen.route->intent)(*screen.route, screen.isOnTop && isSeen());
  const auto touched = [this](const Input& input) {  // what was to cover it has not come
    if (input.kind != InputKind::PointerMove) setCovered(false);
  };
  return Frame({InputStart = touched, Size = WHOLE, ZIndex = layerOf(screen.type), Visible = !screen.isHidden,
                Active = isModal, BackgroundColor = isModal ? theme().Overlay : none, slide},
               {{"Place", ImageLabel({Active = screen.type != DialogType::Popup, ClipsDescendants = true, place},
                                     {{"Screen", Provide(screen.type, {{"Content", content}})},
                                      {"Guard", screen.isOnTop ? nothing : Frame({Size = WHOLE, Active = true})}})}});
}

void ChatScreens::tellWhatIsShown() const {
  if (props.isPaused == props.isVisible) dispatch(actions::ToggleChatPaused{!props.isVisible});
  if (!props.isVisible || !props.isPageOnTop || props.stack.empty()) return;
  const bool hasTabBar = props.formFactor == FormFactor::WIDE || props.stack.back()->intent == Intent::ConversationHub;
  if (hasTabBar != props.tabBarVisible) dispatch(actions::SetTabBarVisible{hasTabBar});
}

void ChatScreens::goBack() const {
  const kelta::State now = service<kelta::Store>().state();
  const ::Route& pages = currentRoute(now);
  if (now[slices::Navigation].backNavigationDisableCounter > 0) return;  // somebody else heeds the button
  if (pages->front().name != AppPage::Chat || pages->back().name == AppPage::Discussions) return;
  if (now[slices::CentralOverlay].type) {
    dispatch(actions::SetCentralOverlay{});
  } else if (pages->size() > 1) {
    dispatch(thunks::NavigateBack, true);
  } else if (now[slices::Location].history.size() > 1) {
    dispatch(actions::PopRoute{});
  } else {
    broadcast(NotificationType::BACK_BUTTON_NOT_CONSUMED);
  }
}

}  // namespace chat
