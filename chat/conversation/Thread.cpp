#include "chat/conversation/Thread.h"

#include <algorithm>

namespace chat {

namespace {

constexpr double PAUSE = 300;  // seconds

std::vector<ThreadEntry> merged(const Conversation& conversation) {
  std::vector<ThreadEntry> entries;
  entries.reserve(conversation.messages.size() + conversation.sendingMessages.size());
  for (const Shared<Message>& message : conversation.messages) entries.push_back({.message = message});
  const auto sent = static_cast<std::ptrdiff_t>(entries.size());
  for (const Shared<Message>& message : conversation.sendingMessages) {
    entries.push_back({.message = message, .isSending = true});
  }
  std::ranges::inplace_merge(entries, entries.begin() + sent, {},
                             [](const ThreadEntry& e) { return timeOf(*e.message); });
  return entries;
}

}  // namespace

std::vector<ThreadEntry> threadOf(const Conversation& conversation) {
  std::vector<ThreadEntry> entries = merged(conversation);
  const auto isBelowGap = [](const ThreadEntry& entry) {
    return !entry.isSending && !entry.message->previousMessageId;
  };
  const auto gap = std::find_if(entries.rbegin(), entries.rend(), isBelowGap);
  if (gap != entries.rend()) entries.erase(entries.begin(), std::next(gap).base());

  const Message* previous = nullptr;
  for (ThreadEntry& entry : entries) {
    const Message& message = *entry.message;
    entry.isAfterPause = !previous || timeOf(message) > timeOf(*previous) + PAUSE;
    entry.isFirst = entry.isAfterPause || message.senderTargetId != previous->senderTargetId;
    previous = &message;
  }
  return entries;
}

}  // namespace chat
