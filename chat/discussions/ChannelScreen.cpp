#include "chat/discussions/ChannelScreen.h"

#include <algorithm>

#include "chat/conversation/Bubble.h"
#include "chat/conversation/ChatInputBar.h"
#include "chat/conversation/drafts.h"
#include "chat/discussions/thunks.h"
#include "chat/elements/BesideTyping.h"
#include "chat/elements/TitledScreen.h"
#include "common/style/AppStyleProvider.h"
#include "packages/navigation/Navigation.h"
#include "packages/scroller/Scroller.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingIndicator.h"
#include "widgets/loading/RetryButton.h"

namespace chat {

using namespace vuxel;

namespace {

// The service does not say who has written it.
Element block(const std::vector<std::string>& chunks, const Binding<double>& width, double faded = 0) {
  constexpr double GAP = 3;
  const Color fill = theme().BackgroundUIDefault;
  const auto room = [](double given) {
    return Vector2{given - 2 * (BubbleSizes::NEAR_SIDE + BubbleSizes::PADDING), 100000};
  };
  Children bubbles;
  for (const std::string& chunk : chunks) {
    const Element words =
        TextLabel({textLook(font().Body, theme().TextEmphasis), Text = chunk, TextWrap = true, TextTransparency = faded,
                   TextXAlignment = Align::Start, FitContent = Axis::XY, MaxSize = width.map(room)});
    bubbles.push_back({std::to_string(bubbles.size()), Bubble({.hasTail = bubbles.empty(),
                                                               .fill = Color(fill, std::max(fill.transparency, faded)),
                                                               .children = {{"Text", words}}})});
  }
  return Column({Padding = {BubbleSizes::NEAR_SIDE, 0}, Gap = GAP}, std::move(bubbles));
}

}  // namespace

void ChannelScreen::mapState(const kelta::State& store, Props& props) {
  if (const auto place = findChannel(store, props.channelId)) props.title = "#" + place->channel.title;
  props.messages = store[slices::ChannelMessages].get(props.channelId);
  props.sending = store[slices::SendingChannelMessages].get(props.channelId);
  props.status = thunks::FetchChannelMessages.GetFetchingStatus(store, props.channelId);
}

void ChannelScreen::init() { _draft = service<kelta::Store>().state()[slices::Drafts].get(draftOf(props.channelId)); }

Promise<Done> ChannelScreen::fetch() { return thunks::FetchChannelMessages(service<Session>(), props.channelId); }

void ChannelScreen::post(const std::string& text) {
  ++_written;
  thunks::PostChannelMessage(service<Session>(), props.channelId, text);
}

void ChannelScreen::keepDraft(const std::string& text) const {
  const bool isKnown = findChannel(service<kelta::Store>().state(), props.channelId).has_value();
  if (isKnown) dispatch(actions::SetDraft{draftOf(props.channelId), text});  // and not after a log-out
}

// One that could not be sent goes out again at a tap.
Element ChannelScreen::renderSending(const Message& message) {
  constexpr double ICON = 18, FADED = 0.5;
  const auto again = [this, id = message.id] {
    thunks::PostChannelMessageAgain(service<Session>(), props.channelId, id);
  };
  const Element alert =
      ImageLabel({Size = ICON, At = {WHOLE - BubbleSizes::NEAR_SIDE, HALF}, ImageColor = theme().Alert,
                  Image = "kvrasset://textures/ui/UniChat/icons/ic-alert.png"});
  return ImageButton(
      {Size = {WHOLE, 0}, FitContent = Axis::Y, Activated = again},
      {{"Text", block({message.content.value_or("")}, _width, FADED)}, {"Alert", message.failed ? alert : nothing}});
}

Element ChannelScreen::renderMessages() {
  constexpr double GAP = 16;
  Children messages;
  for (const Shared<ChannelMessage>& message : props.messages)
    messages.push_back({message->id, block(message->chunks, _width)});
  for (const Shared<Message>& message : props.sending) messages.push_back({message->id, renderSending(*message)});
  const bool isFetching = props.status == RetrievalStatus::Fetching;
  if (isFetching || props.status == RetrievalStatus::Failed) {
    const auto retry = [this] { return fetch(); };
    const Element loading = make<widgets::LoadingIndicator>({.attributes = {At = HALF}});
    if (messages.empty()) return isFetching ? loading : widgets::EmptyStatePage(retry);
    const Element again = make<widgets::RetryButton>({.onRetry = retry, .attributes = {At = HALF}});
    const Element missing = Frame({Size = {WHOLE, 50}}, {{"More", isFetching ? loading : again}});
    messages.insert(messages.begin(), {"Missing", missing});
  }
  return make<scroller::Scroller>({.items = std::move(messages),
                                   .padding = GAP,
                                   .focusLock = _written,
                                   .attributes = {PaddingBottom = GAP, ScrollBarThickness = 0}});
}

Element ChannelScreen::render() {
  const auto showDetails = [this] {
    context<navigation::Navigation>().navigate("ChannelDetails", {{"channelId", props.channelId}});
  };
  const Element line = make<ChatInputBar>({.draft = _draft,
                                           .maxBytes = ChatInputBarProps::NO_LIMIT,
                                           .textSize = ChatText::Preview,
                                           .keepsBlanks = true,
                                           .onLeft = [this](const std::string& text) { keepDraft(text); },
                                           .onSend = [this](const std::string& text) { post(text); }});
  const auto rest = [](double height) { return Length2(WHOLE, WHOLE - height); };
  const Element below =
      Column({At = {0, WHOLE}, changed(SizeOnScreen) = [this](Object& box) { _below.set(box.get(SizeOnScreen).y); }},
             {{"Line", line}});
  const auto measure = [this](Object& box) { _width.set(box.get(SizeOnScreen).x); };
  const Element list = make<BesideTyping>({.attributes = {Size = _below.map(rest), changed(SizeOnScreen) = measure},
                                           .children = {{"Messages", renderMessages()}}});
  return make<TitledScreen>({.title = props.title,
                             .onBack = [this] { context<navigation::Navigation>().goBack(); },
                             .buttons = {{"Details", InfoButton(showDetails)}},
                             .content = Frame({Size = WHOLE}, {{"List", list}, {"Below", below}}),
                             .background = theme().BackgroundDefault});
}

}  // namespace chat
