#include "chat/discussions/DiscussionsEntrypoint.h"

#include "chat/discussions/ChannelDetails.h"
#include "chat/discussions/ChannelScreen.h"
#include "chat/discussions/DiscussionList.h"
#include "chat/discussions/MemberList.h"
#include "chat/discussions/thunks.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"

namespace chat {

using namespace vuxel;
using navigation::Navigation, navigation::Screen;

namespace {

template <class Component>
Element ofChannel(const Navigation& navigation) {
  return make<Component>({.channelId = navigation.getParam<ChannelId>("channelId")});
}

}  // namespace

navigation::Navigator DiscussionsEntrypoint::makeNavigator() {
  const auto list = [](const Navigation&) { return make<DiscussionList>({}); };
  const auto members = [](const Navigation& navigation) {
    return make<MemberList>({.groupId = navigation.getParam<GroupId>("groupId")});
  };
  return navigation::createStackNavigator({{"Discussions", Screen{list}},
                                           {"Channel", Screen{ofChannel<ChannelScreen>}},
                                           {"ChannelDetails", Screen{ofChannel<ChannelDetails>}},
                                           {"Members", Screen{members}}},
                                          {.initialRouteName = "Discussions"});
}

void DiscussionsEntrypoint::init() {
  listen(engine::current().input().back, [this] {
    if (!props.isVisible) return;
    if (_depth > 1) return _actions.fire({navigation::Action::Kind::GoBack});
    dispatch(thunks::NavigateBack, true);
  });
}

// Whoever left by the tab bar comes back to the same screens: they are brought up to date.
void DiscussionsEntrypoint::didUpdate(const Props& previous, const NoState&) {
  if (!props.isVisible || previous.isVisible) return;
  (void)thunks::FetchDiscussions(service<Session>());
  if (!_channelId.empty()) (void)thunks::FetchChannelMessages(service<Session>(), _channelId);
}

Element DiscussionsEntrypoint::render() {
  const auto follow = [this](const navigation::Route&, const navigation::Route& next) {
    _depth = next.routes.size();
    const navigation::Params& params = activeScreen(next).params;
    const auto channel = params.find("channelId");
    const ChannelId* const id = channel == params.end() ? nullptr : channel->second.as<ChannelId>();
    _channelId = id ? *id : ChannelId();
  };
  const Element screens = make<navigation::AppContainer>(
      {.navigator = _navigator, .externalActions = &_actions, .onNavigationStateChange = follow});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault,
       .children = {{"Screens", make<widgets::AboveKeyboard>({.children = {{"Stack", screens}}})}}});
}

}  // namespace chat
