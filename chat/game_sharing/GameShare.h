#pragma once

#include <map>
#include <string>

#include "chat/records/Conversation.h"
#include "common/games/PlaceInfoModel.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GameShareProps {
  PlaceId placeId = {};
  Callback<void()> onClosed = {};  // without one the cross leads back to the chat's screen below
  // From the store.
  bool isChatEnabled = true, hasNobody = false;
  RetrievalStatus status = RetrievalStatus::NotStarted;
  Shared<PlaceInfoModel> place = {};
  std::string icon = {};
  bool operator==(const GameShareProps&) const = default;
};

struct GameShareState {
  std::string searchText = {};
  std::map<ConversationId, std::string> outcomes = {};  // of the sends, as the key of a word; by lasting ids
  bool isLow = false;                                   // a turned phone with its keyboard up
  bool operator==(const GameShareState&) const = default;
};

// Sends a game into any number of conversations.
class GameShare : public vuxel::Component<GameShareProps, GameShareState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderGame() const;
  vuxel::Element renderConversations();
  Promise<Done> load() const;
  Promise<Done> send(Shared<Conversation> conversation);

  const Callback<void(const Shared<Conversation>&)> _send = [this](const Shared<Conversation>& conversation) {
    run(send(conversation));
  };
};

}  // namespace chat
