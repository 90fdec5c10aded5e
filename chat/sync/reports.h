#pragma once

// How the chat is used and how long it takes, for the analytics.
namespace chat::reports {

void userLoadedChatAsFrequentUser();
void userLoadedChatAsInfrequentUser();
void fetchedOlderConversations();      // counts once a run
void sentMessage(double seconds);      // from the tap to the reply
void receivedMessage(double seconds);  // from the host's event to the message

}  // namespace chat::reports
