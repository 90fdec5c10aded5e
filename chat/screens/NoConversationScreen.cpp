#include "chat/screens/NoConversationScreen.h"

#include "chat/elements/TitledScreen.h"
#include "common/style/FixedColors.h"

namespace chat {

using namespace vuxel;

Element NoConversationScreen() {
  const Element icon = ImageLabel({Size = 150, At = HALF, ImageColor = Constants::Color::GRAY3,
                                   Image = "kvrasset://textures/ui/UniChat/icons/ic-chat-large.png"});
  return Provide(DialogType::Right, {{"Screen", make<TitledScreen>({.hasBackButton = false, .content = icon})}});
}

}  // namespace chat
