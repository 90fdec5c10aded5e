#include "chat/game_sharing/GameShareCard.h"

#include <algorithm>

#include "chat/elements/ConversationThumbnail.h"
#include "chat/elements/NameLabel.h"
#include "chat/elements/TextSizes.h"
#include "chat/records/display.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/text/Text.h"
#include "common/users/slices.h"
#include "packages/kelta/State.h"
#include "widgets/buttons/GenericTextButton.h"

namespace chat {

using namespace vuxel;

void GameShareCard::mapState(const kelta::State& store, Props& props) {
  const std::vector<UserId>& participants = props.conversation->participants;
  props.alias = getConversationDisplayAlias(store, *props.conversation);
  if (participants.size() == 2) props.other = store[slices::Users].get(getOtherParticipant(store, participants));
}

Element GameShareCard::render() {
  constexpr double MARGIN = 12, LEFT = 2 * MARGIN + ConversationThumbnail::SIZE, PADDING = 12, LEAST = 64;
  const Attributes look = textLook(font().CaptionHeader, theme().TextMuted);
  const std::string sendWord = text("Feature.Chat.Action.Send");
  const auto widthOf = [&](const std::string& word) {
    return TextUtility::GetTextWidth(word, *look.get(Font), *look.get(TextSize)) + 1;
  };
  const double width = std::max({widthOf(sendWord) + 2 * PADDING, widthOf(props.outcome) + 2 * PADDING, LEAST});
  const Attributes place = {Size = {width, 32}, At = {WHOLE - MARGIN, HALF}};
  const Element send = make<widgets::GenericTextButton>({.themeSettings = appTheme().SecondaryButton,
                                                         .text = sendWord,
                                                         .onActivated = [this] { props.onSent(props.conversation); },
                                                         .textAttributes = {TextSize = *look.get(TextSize)},
                                                         .attributes = place});

  const Element presence = !props.other || !props.other->presence
                               ? nothing
                               : TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault),
                                            Size = {WHOLE, 20}, Text = userPresenceToText(localization(), *props.other),
                                            TextXAlignment = Align::Start, TextEllipsis = true});
  const Element words = Column({Position = {LEFT, 0}, Size = {WHOLE - (LEFT + width + 2 * MARGIN), WHOLE},
                                FitContent = Axis::None, VerticalAlignment = Align::Center},
                               {{"Title", make<NameLabel>({.name = getConversationDisplayTitle(*props.conversation),
                                                           .alias = props.alias,
                                                           .attributes = {Size = {WHOLE, 25}}})},
                                {"Presence", presence}});
  return Frame({Size = {WHOLE, HEIGHT}},
               {{"Thumbnail", make<ConversationThumbnail>({.conversation = props.conversation,
                                                           .maskColor = theme().BackgroundDefault,
                                                           .attributes = {At = {MARGIN, HALF}}})},
                {"Words", words},
                {"Send", props.outcome.empty() ? send : TextLabel({look, place, Text = props.outcome})},
                {"Divider",
                 Frame({Position = {LEFT, WHOLE - 1}, Size = {WHOLE - LEFT, 1}, BackgroundColor = theme().Divider})}});
}

}  // namespace chat
