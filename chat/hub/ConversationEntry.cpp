#include "chat/hub/ConversationEntry.h"

#include <algorithm>

#include "base/Text.h"
#include "chat/elements/ConversationThumbnail.h"
#include "chat/elements/ListEntry.h"
#include "chat/elements/NameLabel.h"
#include "chat/elements/TextSizes.h"
#include "chat/playing_together/GamePicture.h"
#include "chat/records/display.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace chat {

using namespace vuxel;

namespace {

// In one line.
std::string previewOf(const Conversation& conversation) {
  const Shared<Message> newest = conversation.messages.last();
  if (!newest) return {};
  if (newest->messageType == MessageTypes::Link && newest->gameLink)
    return text("Feature.Chat.ConversationEntry.GameLinkPreview");
  if (newest->messageType != MessageTypes::PlainText) return {};
  std::string words(TextUtility::RightTrim(newest->content.value_or("")));
  std::ranges::replace_if(
      words, [](char c) { return c >= '\t' && c <= '\r'; }, ' ');
  return words;
}

}  // namespace

void ConversationEntry::mapState(const kelta::State& store, Props& props) {
  props.alias = getConversationDisplayAlias(store, *props.conversation);
  props.games = playedGames(store, *props.conversation);
}

Element ConversationEntry::render() {
  constexpr double MARGIN = 12, GAP = 8, LEFT = 2 * MARGIN + ConversationThumbnail::SIZE, TITLE = 25, PREVIEW = 21,
                   GAME = 48;
  const Conversation& conversation = *props.conversation;
  const bool isUnread = conversation.hasUnreadMessages;
  const bool isAllBold = isUnread && flags::UniChatBoldUnreadMessageText();
  const Color ground = props.isOpen ? theme().BackgroundUIDefault : theme().BackgroundDefault;
  const Color& quiet = isUnread ? theme().TextEmphasis : theme().TextDefault;
  const auto words = [](ChatText size, bool isBold, const Color& color) {
    return textLook(sized(size, isBold ? font().CaptionHeader : font().CaptionBody), color);
  };

  const std::string time =
      conversation.lastUpdated == DateTime()
          ? ""
          : conversation.lastUpdated.GetShortRelativeTime({}, TimeZone::Current, localization().GetLocale());
  const Attributes timeLook = words(ChatText::Caption, isAllBold, quiet);
  const double timeWidth = TextUtility::GetTextWidth(time, *timeLook.get(Font), *timeLook.get(TextSize)) + 1;

  const bool hasGame = !props.games.empty() && policy().getChatPlayTogether();
  const bool isTimeBelow = flags::isUniChatAliasesEnabled();  // the first line is for both names
  const double gameRoom = hasGame ? GAME + GAP : 0, timeRoom = hasGame ? 0 : timeWidth + GAP;
  const double besideTitle = gameRoom + (isTimeBelow ? 0 : timeRoom),
               besidePreview = gameRoom + (isTimeBelow ? timeRoom : 0);

  // Beside the name of a friend to whom nobody has written there is nothing.
  const Length titleHeight = conversation.serverState == ServerState::NONE ? WHOLE : Length(TITLE);
  const Element title = make<NameLabel>({.name = getConversationDisplayTitle(conversation),
                                         .alias = props.alias,
                                         .gap = 6,
                                         .isBold = isAllBold,
                                         .attributes = {Size = {WHOLE - besideTitle, titleHeight}}});
  const Element timeLabel = TextLabel({timeLook, Text = time, Size = {timeWidth, isTimeBelow ? PREVIEW : TITLE},
                                       At = {WHOLE, isTimeBelow ? WHOLE : 0}, TextXAlignment = Align::End});
  const Element preview = TextLabel({words(ChatText::Preview, isUnread, quiet), Text = previewOf(conversation),
                                     Size = {WHOLE - besidePreview, PREVIEW}, At = {0, WHOLE},
                                     TextXAlignment = Align::Start, TextEllipsis = true});
  const Element game = !hasGame ? nothing
                                : make<GamePicture>({.placeId = props.games.front().placeId,
                                                     .size = GAME,
                                                     .isPile = props.games.size() > 1,
                                                     .ground = ground,
                                                     .attributes = {At = {WHOLE, 0}}});
  return make<ListEntry>(
      {.height = HEIGHT,
       .background = ground,
       .onActivated = [this] { props.onActivated(props.conversation); },
       .children = {
           {"Thumbnail", make<ConversationThumbnail>({.conversation = props.conversation,
                                                      .maskColor = ground,
                                                      .attributes = {Position = {MARGIN, MARGIN}}})},
           {"Body",
            Frame({Position = {LEFT, 0}, Size = {WHOLE - LEFT, WHOLE}, Padding = {0, 12, MARGIN, 13}},
                  {{"Title", title}, {"Time", hasGame ? nothing : timeLabel}, {"Preview", preview}, {"Game", game}})},
           {"Divider",
            Frame({Position = {LEFT, WHOLE - 1}, Size = {WHOLE - LEFT, 1}, BackgroundColor = theme().Divider})}}});
}

}  // namespace chat
