#pragma once

#include <limits>
#include <string>
#include <string_view>

#include "chat/elements/TextSizes.h"
#include "packages/vuxel/Component.h"

struct Input;

namespace chat {

struct ChatInputBarProps {
  static constexpr std::size_t NO_LIMIT = std::numeric_limits<std::size_t>::max();

  std::string draft = {};                               // stands in it at first
  std::size_t maxBytes = 160;                           // of a message
  ChatText textSize = ChatText::Body;                   // as large as the messages above
  bool keepsBlanks = false;                             // it goes out as typed, blanks at its ends and all
  bool isEnabled = true;                                // or a line says that the user may not write here
  bool isOnTop = true;                                  // else what is typed is meant for something else
  Callback<void(const std::string& text)> onLeft = {};  // with what stands in it at the end
  Callback<void(const std::string& text)> onSend = {};
  Callback<void()> onTyping = {};  // the user has changed the text
  Callback<void()> onGames = {};   // to choose a game to share; without it there is no button
  bool operator==(const ChatInputBarProps&) const = default;
};

struct ChatInputBarState {
  bool isEmpty = true, isValid = false;
  std::size_t tooLong = 0;  // the bytes of a text that is
  bool operator==(const ChatInputBarState&) const = default;
};

// Where a message is written. It grows with the text. Return sends, and with Shift it begins a new line.
class ChatInputBar : public vuxel::Component<ChatInputBarProps, ChatInputBarState> {
  void init() override;
  void didMount() override { takeKeys(); }
  void didUpdate(const Props& previous, const ChatInputBarState&) override;
  void willUnmount() override { props.onLeft(_text); }
  vuxel::Element render() override;
  vuxel::Element renderField();
  vuxel::Child renderButton();
  std::string_view message() const;  // what would be sent
  ChatInputBarState stateOfText() const;
  void takeKeys();
  void edited(const Object& box);
  void keyPressed(const Input& key);
  void send();

  const ObjectRef _box = ObjectRef::slot();
  std::string _text, _before;  // in the box, and until its last change
};

}  // namespace chat
