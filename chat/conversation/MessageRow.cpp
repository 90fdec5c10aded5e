#include "chat/conversation/MessageRow.h"

#include "chat/conversation/Bubble.h"
#include "chat/conversation/GameCard.h"
#include "chat/conversation/Sender.h"
#include "chat/conversation/SystemNotice.h"
#include "chat/conversation/TypingDots.h"
#include "chat/conversation/gameLinks.h"
#include "chat/elements/TextSizes.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;
using namespace BubbleSizes;

namespace {

constexpr double NAME_HEIGHT = 18, GAP = 3;

double spaceAbove(bool isFirst) { return isFirst ? 10 : 2; }  // what somebody says

std::string masked(std::string text) {
  constexpr std::string_view SPACE = " \t\n\v\f\r";
  for (char& c : text) {
    if (SPACE.find(c) == std::string_view::npos) c = '#';
  }
  return text;
}

std::vector<MessagePart> partsOf(const ThreadEntry& entry) {  // none for a message that can't be shown
  const Message& message = *entry.message;
  if (message.gameLink) return {{.universeId = *message.gameLink}};
  if (message.messageType != MessageTypes::PlainText) return {};
  const std::string content = message.content.value_or("");
  if (message.moderated) return {{.text = masked(content)}};
  const std::vector<MessagePart> parts = entry.isSending ? std::vector<MessagePart>() : splitAtGameLinks(content);
  return parts.empty() ? std::vector<MessagePart>{{.text = content}} : parts;
}

}  // namespace

Element MessageRow::render() {
  const std::vector<MessagePart> parts = partsOf(props.entry);
  if (parts.empty()) return SystemNotice(text("Feature.Chat.Label.NotImplementedMessageType"));
  Children rows;
  if (hasName()) {
    const Element name = make<SenderName>({props.entry.message->senderTargetId, props.entry.isTyping});
    rows.push_back({"Name", Frame({Size = {WHOLE, NAME_HEIGHT - GAP}}, {{"Name", name}})});
  }
  for (std::size_t i = 0; i < parts.size(); ++i) {
    rows.push_back({std::to_string(i + 1), renderPart(parts[i], props.entry.isFirst && i == 0)});
  }
  rows.push_back({"Notice", renderNotice()});
  const double above = props.entry.isAfterPause ? 0 : spaceAbove(props.entry.isFirst);
  return Column({Padding = {props.isOwn ? NEAR_SIDE : FAR_SIDE, above, NEAR_SIDE, 0}, Gap = GAP,
                 HorizontalAlignment = props.isOwn ? Align::End : Align::Start},
                std::move(rows));
}

Element MessageRow::renderPart(const MessagePart& part, bool isFirst) const {
  const Message& message = *props.entry.message;
  const Color fill = props.isOwn ? theme().UIDefault : theme().BackgroundUIDefault;
  const double faded = props.entry.isSending ? 0.5 : 0;
  BubbleProps bubble{.isOwn = props.isOwn,
                     .hasTail = isFirst,
                     .picture = isFirst && !props.isOwn ? make<SenderPicture>({message.senderTargetId}) : nothing,
                     .nameHeight = hasName() ? NAME_HEIGHT : 0};
  if (part.isGame()) {
    bubble.fill = theme().BackgroundUIDefault;
    bubble.attributes = {Size = {std::min(props.bubbleWidth, 420.0), 0}, FitContent = Axis::Y};
    bubble.children = {{"Card", make<GameCard>({.conversationId = message.conversationId,
                                                .placeId = part.placeId,
                                                .universeId = part.universeId})}};
  } else {
    bubble.fill = Color(fill, std::max(fill.transparency, faded));
    bubble.children = {
        {"Text",
         TextLabel({textLook(sized(ChatText::Body, font().Body), theme().TextEmphasis), Text = part.text,
                    TextTransparency = faded, TextWrap = true, TextXAlignment = Align::Start, FitContent = Axis::XY,
                    MaxSize = {props.bubbleWidth - 2 * PADDING, std::numeric_limits<double>::infinity()}})}};
  }
  if (message.failed || message.moderated) {
    bubble.children.push_back({"Alert", ImageLabel({Size = 18, Position = {-2 * PADDING - 18, HALF},
                                                    AnchorPoint = {0, 0.5}, ImageColor = theme().Alert,
                                                    Image = "kvrasset://textures/ui/UniChat/icons/ic-alert.png"})});
  }
  return Bubble(std::move(bubble));
}

Element MessageRow::renderNotice() const {
  const Message& message = *props.entry.message;
  if (!message.moderated && !message.filteredForReceivers) return nothing;
  const char* const key =
      message.moderated ? "Feature.Chat.Message.MessageContentModerated" : "Feature.Chat.Message.Default";
  const uikivo::TextLook look = sized(ChatText::Caption, font().CaptionBody);
  const Color color = message.moderated ? theme().Alert : theme().TextMuted;
  const Attributes words = {Text = text(key), TextXAlignment = Align::End};
  if (!flags::UniChatResizeUserChatBubbleModerationError()) {
    const double least = font().BaseSize * font().CaptionBody.RelativeMinSize;
    return TextLabel({fittingLook(look, color), words, Size = {WHOLE, 18}, MinTextSize = least});
  }
  return TextLabel({textLook(look, color), words, TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y});
}

Element TypingBubble(const UserId& userId, bool isFirst) {
  constexpr double HEIGHT = 38, MESSAGE = static_cast<double>(ChatText::Body) + 2 * PADDING;
  const Element dots = Frame({Size = {50, 12}, At = HALF}, {{"Dots", make<TypingDots>({})}});
  return Column({Padding = {FAR_SIDE, spaceAbove(isFirst), NEAR_SIDE, MESSAGE - HEIGHT}},
                {{"Bubble", Bubble({.hasTail = true,
                                    .picture = make<SenderPicture>({userId}),
                                    .fill = theme().BackgroundUIDefault,
                                    .attributes = {MinSize = {0, HEIGHT}},
                                    .children = {{"Dots", dots}}})}});
}

}  // namespace chat
