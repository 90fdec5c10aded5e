#include "chat/hub/HubNotices.h"

#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/loading/LoadingIndicator.h"

namespace chat {

using namespace vuxel;

namespace {

void openPrivacySettings(kelta::Store& store) {
  thunks::NavigateDown(store, {.name = AppPage::SettingsSubPage,
                               .detail = StaticUrlPatterns::settings::privacy(),
                               .extraProps = WebPageArguments::titled("Feature.AccountSettings.Heading.Tab.Privacy")});
}

Element notice(const std::string& message, const Element& button = nothing) {
  const Element icon = ImageLabel(
      {Size = 72, Image = "kvrasset://textures/ui/UniChat/icons/ic-friends.png", ImageColor = theme().IconDefault});
  const Element words = TextLabel({textLook(font().Body, theme().TextDefault), Text = message, Size = {WHOLE, 0},
                                   FitContent = Axis::Y, TextWrap = true});
  return Frame({Size = WHOLE}, {{"Group", Column({At = HALF, Padding = {16, 0}, MaxSize = {400, 10000}, Gap = 16,
                                                  HorizontalAlignment = Align::Center},
                                                 {{"Icon", icon}, {"Message", words}, {"Button", button}})}});
}

}  // namespace

Element ChatLoadingIndicator() {
  return Frame({Size = WHOLE},
               {{"Indicator", make<widgets::LoadingIndicator>({.attributes = {Size = {140, 32}, At = HALF}})}});
}

Element NoFriendsIndicator() { return notice(text("Feature.Chat.Message.MakeFriendsToChat")); }

Element ChatDisabledIndicator() {
  const Element button = make<widgets::GenericTextButton>(
      {.themeSettings = appTheme().ContextPrimaryButton,
       .text = text("Feature.Chat.Label.PrivacySettings"),
       .onActivated = [&store = ComponentBase::rendering().service<kelta::Store>()] { openPrivacySettings(store); },
       .attributes = {Size = {WHOLE, 36}, MaxSize = {300, 36}}});
  return notice(text("Feature.Chat.Message.TurnOnChat"), button);
}

}  // namespace chat
