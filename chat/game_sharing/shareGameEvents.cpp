#include "chat/game_sharing/shareGameEvents.h"

#include "base/Text.h"
#include "common/configuration/Features.h"

namespace chat::shareGameEvents {

namespace {

void send(const Analytics& analytics, ButtonName button, const char* event, analytics::Fields fields,
          const std::string& counter) {
  fields.emplace("btn", toText(button));
  analytics.EventStream.setKVREventStream("touch", event, std::move(fields));
  analytics.Diag.reportCounter(counter, 1);
}

}  // namespace

void entryPoint(const Analytics& analytics, ButtonName button, const PlaceId& placeId, const UniverseId& gameId) {
  analytics::Fields fields;
  if (!placeId.empty()) fields.emplace("placeId", placeId);
  if (!gameId.empty()) fields.emplace("gameId", gameId);
  send(analytics, button, "inputShareGameEntryPoint", std::move(fields),
       button == ButtonName::uniGameDetails ? flags::UniShareGameUniGameDetailsEntryCounter()
                                            : flags::UniShareGameUniChatInputBarEntryCounter());
}

void inviteSent(const Analytics& analytics, ButtonName button, const Invite& invite) {
  send(analytics, button, "inputShareGameInviteSent",
       {{"placeId", invite.placeId},
        {"gameId", invite.gameId},
        {"senderId", invite.senderId},
        {"conversationId", invite.conversationId},
        {"participants", joined(invite.participants, ",")}},
       button == ButtonName::uniGameDetails ? flags::UniShareGameUniGameDetailsInviteCounter()
                                            : flags::UniShareGameUniChatInputBarInviteCounter());
}

}  // namespace chat::shareGameEvents
