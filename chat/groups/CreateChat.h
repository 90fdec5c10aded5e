#pragma once

#include <string>
#include <vector>

#include "chat/records/Route.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct CreateChatProps {
  Intent intent = Intent::CreateChat;  // NewChatGroup asks for a name, too
  bool operator==(const CreateChatProps&) const = default;
};

struct CreateChatState {
  std::vector<UserId> chosen = {};
  bool isStarting = false;
  bool operator==(const CreateChatState&) const = default;
};

// Starts a chat with a friend, or a group with several.
class CreateChat : public vuxel::Component<CreateChatProps, CreateChatState> {
  vuxel::Element render() override;
  Promise<Done> start();

  std::string _title;  // as it was typed
};

}  // namespace chat
