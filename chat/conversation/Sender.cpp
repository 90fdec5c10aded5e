#include "chat/conversation/Sender.h"

#include "chat/conversation/TypingDots.h"
#include "chat/elements/TextSizes.h"
#include "chat/records/slices.h"
#include "common/configuration/PolicyProvider.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/slices.h"
#include "widgets/people/FriendIcon.h"

namespace chat {

using namespace vuxel;

void SenderName::mapState(const kelta::State& store, Props& props) {
  props.user = store[slices::Users].get(props.userId);
  props.alias = store[slices::Aliases].byUserId.get(props.userId);
}

Element SenderName::render() {
  const std::string name = props.user ? props.user->name : "unknown user";
  return Row({Gap = 3, VerticalAlignment = Align::Center},
             {{"Name",
               TextLabel({textLook(sized(ChatText::Footnote, font().CaptionBody), theme().TextMuted),
                          FitContent = Axis::XY, Text = props.alias.empty() ? name : name + " (" + props.alias + ")"})},
              {"Typing", props.isTyping ? make<TypingDots>({{24, 6.4}}) : nothing}});
}

void SenderPicture::mapState(const kelta::State& store, Props& props) {
  props.user = store[slices::Users].get(props.userId);
}

Element SenderPicture::render() {
  const Element face =
      make<widgets::FriendIcon>({.user = props.user, .itemSize = SIZE, .maskColor = theme().BackgroundDefault});
  if (!props.user || !policy().getChatTapConversationThumbnail()) return Frame({Size = SIZE}, {{"Face", face}});
  const auto openProfile = [this] {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ViewUserProfile, .detail = props.userId});
  };
  return ImageButton({Size = SIZE, PressTint = false, Activated = openProfile}, {{"Face", face}});
}

}  // namespace chat
