#include "chat/hub/ConversationSearchBox.h"

#include "chat/elements/TextInputEntry.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace chat {

using namespace vuxel;

Element ConversationSearchBox(Callback<void(const std::string&)> onChanged, Callback<void()> onClosed) {
  constexpr double MARGIN = 12;
  const std::string word = text("Feature.Chat.Action.Cancel");
  const Attributes look = textLook(font().Body, theme().SystemPrimaryDefault);
  const double width = TextUtility::GetTextWidth(word, *look.get(Font), *look.get(TextSize)) + 1;
  const auto leave = [onClosed](const std::string& typed) {
    if (typed.empty()) onClosed();
  };
  const Element box = make<TextInputEntry>({.icon = "UniApp/icons/ic-search-new",
                                            .placeholderText = text("Feature.Chat.Label.SearchWord"),
                                            .fill = theme().BackgroundDefault,
                                            .takesFocus = true,
                                            .onChanged = std::move(onChanged),
                                            .onFocusLost = leave,
                                            .onCleared = onClosed,
                                            .attributes = {Size = {WHOLE - (width + MARGIN), 36}, At = {0, HALF}}});
  const Element cancel = TextButton({look, Text = word, Size = {width, WHOLE}, At = {WHOLE, HALF}, PressTint = false,
                                     Activated = [onClosed] { onClosed(); }});
  return Frame({Size = WHOLE, Padding = {MARGIN, 0}}, {{"Box", box}, {"Cancel", cancel}});
}

}  // namespace chat
