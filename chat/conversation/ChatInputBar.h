#pragma once

#include <string>

#include "packages/vuxel/Component.h"

struct Input;

namespace chat {

struct ChatInputBarProps {
  std::string draft = {};                               // stands in it at first
  Callback<void(const std::string& text)> onLeft = {};  // with what stands in it at the end
  Callback<void(const std::string& text)> onSend = {};
  Callback<void()> onTyping = {};  // the user has changed the text
  Callback<void()> onGames = {};   // to choose a game to share; without it there is no button
  bool operator==(const ChatInputBarProps&) const = default;
};

struct ChatInputBarState {
  bool isEmpty = true, isValid = false;
  bool operator==(const ChatInputBarState&) const = default;
};

// Where a message is written. It grows with the text. Return sends, and with Shift it begins a new line.
class ChatInputBar : public vuxel::Component<ChatInputBarProps, ChatInputBarState> {
  void init() override;
  void willUnmount() override { props.onLeft(_text); }
  vuxel::Element render() override;
  vuxel::Element renderButton();
  void edited(const Object& box);
  void keyPressed(const Input& key);
  void send();
  void browse() const;

  const ObjectRef _box = ObjectRef::slot();
  std::string _text, _before;  // in the box, and until its last change
  double _sent = -1;           // when that was last done
};

}  // namespace chat
