#include "chat/groups/GroupDialog.h"

#include "chat/dialogs/ConfirmationDialog.h"
#include "chat/dialogs/OptionDialog.h"
#include "chat/dialogs/TextInputDialog.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/events/NotificationType.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/users/slices.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration GENERIC_DIALOG{Intent::GenericDialog, [](const Route& route, bool) {
                                          return make<GroupDialog>({.parameters = route.parameters});
                                        }};

}  // namespace

void GroupDialog::mapState(const kelta::State& store, Props& props) {
  props.conversation = store[slices::Conversations].get(props.parameters.conversationId);
  props.user = store[slices::Users].get(props.parameters.userId);
  props.localUserId = store[slices::LocalUserId];
}

void GroupDialog::remove(const UserId& userId) const {
  (void)thunks::RemoveUserFromConversation(service<Session>(), props.conversation->id, userId);
}

Element GroupDialog::render() {
  if (!props.conversation || !props.parameters.dialog) return nothing;
  switch (*props.parameters.dialog) {
    case GenericDialogType::EditChatGroupNameDialog: return renderRename();
    case GenericDialogType::LeaveGroupDialog: return renderLeave();
    case GenericDialogType::ParticipantDialog: return props.user ? renderOptions() : nothing;
    case GenericDialogType::RemoveUserDialog: return props.user ? renderRemove() : nothing;
  }
  return nothing;
}

Element GroupDialog::renderRename() {
  const Conversation& conversation = *props.conversation;
  return make<TextInputDialog>({.titleText = text("Feature.Chat.Label.ChatGroupName"),
                                .placeholderText = text("Feature.Chat.Description.NameGroupChat"),
                                .startText = conversation.isDefaultTitle ? "" : conversation.title.value_or(""),
                                .onSaved = [this](const std::string& name) {
                                  (void)thunks::RenameGroupConversation(service<Session>(), props.conversation->id,
                                                                        name);
                                }});
}

Element GroupDialog::renderLeave() {
  return make<ConfirmationDialog>({.titleText = text("Feature.Chat.Heading.LeaveGroup"),
                                   .messageText = text("Feature.Chat.Message.LeaveGroup"),
                                   .confirmText = text("Feature.Chat.Action.Leave"),
                                   .cancelText = text("Feature.Chat.Action.Stay"),
                                   .onConfirmed = [this] { remove(props.localUserId); }});
}

Element GroupDialog::renderOptions() {
  const UserId& user = props.user->id;
  const auto view = [user] { broadcast(NotificationType::VIEW_PROFILE, UserUrlPatterns::profile(user)); };
  const auto report = [user, conversation = props.conversation->id] {
    broadcast(NotificationType::REPORT_ABUSE, UserUrlPatterns::report(user, conversation));
  };
  std::vector<widgets::PickerItem> options = {{.text = text("Feature.Chat.Label.ViewProfile"),
                                               .displayIcon = "UniApp/icons/menu/menu_profile",
                                               .onSelect = view},
                                              {.text = text("Feature.Chat.Action.ReportUser"),
                                               .displayIcon = "UniApp/icons/GameDetails/feedback",
                                               .onSelect = report}};
  if (!props.conversation->isOneToOne() && props.conversation->initiator == props.localUserId) {
    const auto ask = [this, user] {
      dispatch(actions::SetRoute{
          Intent::GenericDialog,
          {.conversationId = props.conversation->id, .dialog = GenericDialogType::RemoveUserDialog, .userId = user}});
    };
    options.push_back({.text = text("Feature.Chat.Action.RemoveFromGroup"),
                       .displayIcon = "UniApp/icons/actions_edit_remove",
                       .onSelect = ask});
  }
  return make<OptionDialog>({.titleText = props.user->name, .options = std::move(options)});
}

Element GroupDialog::renderRemove() {
  return make<ConfirmationDialog>(
      {.titleText = text("Feature.Chat.Action.RemoveUser"),
       .messageText = text("Feature.Chat.Message.RemoveUser", {{"USERNAME", props.user->name}}),
       .confirmText = text("Feature.Chat.Action.Remove"),
       .cancelText = text("Feature.Chat.Action.Cancel"),
       .onConfirmed = [this] { remove(props.user->id); }});
}

}  // namespace chat
