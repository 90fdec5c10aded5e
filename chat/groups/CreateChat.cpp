#include "chat/groups/CreateChat.h"

#include <algorithm>

#include "chat/elements/PersonEntry.h"
#include "chat/elements/ResponseIndicator.h"
#include "chat/elements/TextInputEntry.h"
#include "chat/elements/TitledScreen.h"
#include "chat/groups/FriendPicker.h"
#include "chat/groups/limits.h"
#include "chat/records/actions.h"
#include "chat/screens/ScreenRegistration.h"
#include "chat/sync/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

namespace {

Element screen(const Route& route, bool) { return make<CreateChat>({.intent = route.intent}); }
const ScreenRegistration CREATE_CHAT{Intent::CreateChat, screen};
const ScreenRegistration NEW_CHAT_GROUP{Intent::NewChatGroup, screen};

}  // namespace

Promise<Done> CreateChat::start() {
  if (state.isStarting) co_return Done{};
  engine::current().input().release();
  setState(&CreateChatState::isStarting, true);
  try {
    co_await thunks::StartConversation(service<Session>(), {.title = _title, .participants = state.chosen});
  } catch (const Failure&) {  // one can try again
    setState(&CreateChatState::isStarting, false);
  }
  co_return Done{};
}

Element CreateChat::render() {
  const bool hasName = props.intent == Intent::NewChatGroup;
  const auto rename = [this](std::string typed) {
    std::erase(typed, '\n');
    _title = std::move(typed);
  };
  const Element name = make<TextInputEntry>({.icon = "kvrasset://textures/ui/UniChat/icons/ic-nametag.png",
                                             .placeholderText = text("Feature.Chat.Description.NameGroupChat"),
                                             .fill = theme().BackgroundUIDefault,
                                             .indent = PersonEntry::LEFT,
                                             .onChanged = rename});
  const double top = hasName ? TextInputEntry::ROW : 0;
  const Element picker = make<FriendPicker>(
      {.chosen = state.chosen, .maxCount = MAX_PARTICIPANT_COUNT, .onChosen = [this](std::vector<UserId> chosen) {
         setState(&CreateChatState::chosen, std::move(chosen));
       }});
  const bool canStart = !state.chosen.empty() && !state.isStarting;
  return make<TitledScreen>(
      {.title = text(hasName ? "Feature.Chat.Heading.NewChatGroup" : "Feature.Chat.Heading.ChatWithFriends"),
       .buttons = {{"Start", HeaderTextButton(text(hasName ? "Feature.Chat.Action.Create"
                                                           : "Feature.Chat.Action.StartChatWithFriends"),
                                              canStart, [this] { run(start()); })}},
       .content = Frame({Size = WHOLE},
                        {{"Name", hasName ? name : nothing},
                         {"Picker", Frame({Position = {0, top}, Size = {WHOLE, WHOLE - top}}, {{"Friends", picker}})},
                         {"Busy", state.isStarting ? ResponseIndicator() : nothing}}),
       .background = theme().BackgroundDefault});
}

}  // namespace chat
