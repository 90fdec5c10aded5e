/*
 * Invites a user to a game in three requests, one after the other: open the conversation, post the
 * text, post the link. The conversation's id from the first reply addresses the other two, and an
 * exception in one step keeps the later ones from being sent.
 */
#include "common/chat/thunks.h"

#include "common/chat/requests.h"
#include "common/configuration/Features.h"
#include "common/http/Reply.h"
#include "common/localization/Localization.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

// With the flag off the invitation is a fixed English sentence; with it on, the text for the
// current locale gets the place's name filled in.
std::string invitationTo(const std::string& placeName) {
  if (!flags::UniInviteGameTextLocalization()) return "Come join me in " + placeName;
  const Localization texts(engine::current().host().locale.current.get());
  return texts.Format("Feature.SettingsHub.Message.InviteToGameTitle", {{"PLACENAME", placeName}});
}

}  // namespace

Promise<GameInviteResult> thunks::ApiSendGameInvite(kelta::Store&, const Networking& networking, UserId userId,
                                                    PlaceInfoModel placeInfo) {
  const std::string invitation = invitationTo(placeInfo.name);
  const HttpResponse started = co_await requests::ChatStartOneToOneConversation(networking, userId);
  const ConversationId conversationId = idIn(started.responseBody["conversation"], "id");
  co_await requests::ChatSendMessage(networking, conversationId,
                                     invitation);  // a moderated text does not hold up the link
  const HttpResponse link =
      co_await requests::ChatSendGameLinkMessage(networking, conversationId, placeInfo.universeId);
  // Only the link's reply decides the reported result; the reply to the text is dropped.
  co_return GameInviteResult{textIfAny(link.responseBody, "resultType"), conversationId, placeInfo.universeRootPlaceId};
}
