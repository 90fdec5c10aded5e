#include "chat/discussions/ChannelScreen.h"

#include "chat/conversation/Bubble.h"
#include "chat/conversation/ChatInputBar.h"
#include "chat/discussions/thunks.h"
#include "chat/elements/BesideTyping.h"
#include "chat/elements/TitledScreen.h"
#include "common/style/AppStyleProvider.h"
#include "packages/navigation/Navigation.h"
#include "packages/scroller/Scroller.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingIndicator.h"

namespace chat {

using namespace vuxel;

namespace {

// The service does not say who has written it.
Element block(const std::vector<std::string>& chunks, const Binding<double>& width) {
  constexpr double GAP = 3;
  const auto room = [](double given) {
    return Vector2{given - 2 * (BubbleSizes::NEAR_SIDE + BubbleSizes::PADDING), 100000};
  };
  Children bubbles;
  for (const std::string& chunk : chunks) {
    const Element words = TextLabel({textLook(font().Body, theme().TextEmphasis), Text = chunk, TextWrap = true,
                                     TextXAlignment = Align::Start, FitContent = Axis::XY, MaxSize = width.map(room)});
    bubbles.push_back(
        {std::to_string(bubbles.size()),
         Bubble({.hasTail = bubbles.empty(), .fill = theme().BackgroundUIDefault, .children = {{"Text", words}}})});
  }
  return Column({Padding = {BubbleSizes::NEAR_SIDE, 0}, Gap = GAP}, std::move(bubbles));
}

}  // namespace

void ChannelScreen::mapState(const kelta::State& store, Props& props) {
  if (const auto place = findChannel(store, props.channelId)) props.title = "#" + place->channel.title;
  props.messages = store[slices::ChannelMessages].get(props.channelId);
  props.status = thunks::FetchChannelMessages.GetFetchingStatus(store, props.channelId);
}

Promise<Done> ChannelScreen::fetch() { return thunks::FetchChannelMessages(service<Session>(), props.channelId); }

Promise<Done> ChannelScreen::post(std::string text) {
  const auto result = co_await thunks::PostChannelMessage(service<Session>(), props.channelId, text).outcome();
  setState([&](ChannelScreenState& now) {
    if (!result.isSuccess()) now.unsent[now.written] = text;
    ++now.written;
  });
  co_return Done{};
}

Element ChannelScreen::renderUnsent(int number) {
  constexpr double ICON = 18;
  const std::string& text = state.unsent.at(number);
  const auto again = [this, number, text] {
    if (!state.unsent.contains(number)) return;
    setState([&](ChannelScreenState& now) { now.unsent.erase(number); });
    run(post(text));
  };
  const Element alert =
      ImageLabel({Size = ICON, At = {WHOLE - BubbleSizes::NEAR_SIDE, HALF}, ImageColor = theme().Alert,
                  Image = "kvrasset://textures/ui/UniChat/icons/ic-alert.png"});
  return ImageButton({Size = {WHOLE, 0}, FitContent = Axis::Y, Activated = again},
                     {{"Text", block({text}, _width)}, {"Alert", alert}});
}

Element ChannelScreen::renderMessages() {
  constexpr double GAP = 16;
  Children messages;
  for (const Shared<ChannelMessage>& message : props.messages)
    messages.push_back({message->id, block(message->chunks, _width)});
  for (const auto& [number, text] : state.unsent)
    messages.push_back({"Unsent" + std::to_string(number), renderUnsent(number)});
  if (messages.empty() && props.status == RetrievalStatus::Fetching)
    return make<widgets::LoadingIndicator>({.attributes = {At = HALF}});
  if (messages.empty() && props.status == RetrievalStatus::Failed)
    return widgets::EmptyStatePage([this] { return fetch(); });
  return make<scroller::Scroller>({.items = std::move(messages),
                                   .padding = GAP,
                                   .focusLock = state.written,
                                   .attributes = {PaddingBottom = GAP, ScrollBarThickness = 0}});
}

Element ChannelScreen::render() {
  const auto showDetails = [this] {
    context<navigation::Navigation>().navigate("ChannelDetails", {{"channelId", props.channelId}});
  };
  const Element line = make<ChatInputBar>({.onSend = [this](const std::string& text) { run(post(text)); }});
  const auto rest = [](double height) { return Length2(WHOLE, WHOLE - height); };
  const Element below =
      Column({At = {0, WHOLE}, changed(SizeOnScreen) = [this](Object& box) { _below.set(box.get(SizeOnScreen).y); }},
             {{"Line", line}});
  const auto measure = [this](Object& box) { _width.set(box.get(SizeOnScreen).x); };
  const Element list = make<BesideTyping>({.attributes = {Size = _below.map(rest), changed(SizeOnScreen) = measure},
                                           .children = {{"Messages", renderMessages()}}});
  return make<TitledScreen>(
      {.title = props.title,
       .onBack = [this] { context<navigation::Navigation>().goBack(); },
       .buttons = {{"Details", HeaderButton("kvrasset://textures/ui/UniChat/icons/ic-info.png", showDetails)}},
       .content = Frame({Size = WHOLE}, {{"List", list}, {"Below", below}}),
       .background = theme().BackgroundDefault});
}

}  // namespace chat
