#include "chat/conversation/Thread.h"

#include <algorithm>

namespace chat {

namespace {

constexpr double PAUSE = 300;  // seconds

bool isRefused(const Shared<Message>& message) { return message->failed || message->moderated; }

// By their times; but what is still on its way is said now, whatever arrives meanwhile.
Thread merged(const Conversation& conversation) {
  const SendingMessages& sending = conversation.sendingMessages;
  Thread entries;
  entries.reserve(conversation.messages.size() + sending.size());
  const auto add = [&](const Shared<Message>& message, double time, bool isSending) {
    entries.push_back({.message = message, .time = time, .isSending = isSending});
  };
  for (const Shared<Message>& message : conversation.messages) add(message, timeOf(*message), false);
  const auto sent = static_cast<std::ptrdiff_t>(entries.size());
  for (const Shared<Message>& message : sending) {
    if (isRefused(message)) add(message, timeOf(*message), true);
  }
  std::ranges::inplace_merge(entries, entries.begin() + sent, {}, &ThreadEntry::time);
  for (const Shared<Message>& message : sending) {
    if (isRefused(message)) continue;
    const double now = DateTime::now().GetUnixTimestamp();
    add(message, entries.empty() ? now : std::max(now, entries.back().time), true);
  }
  return entries;
}

}  // namespace

Thread threadOf(const Conversation& conversation) {
  Thread entries = merged(conversation);
  const ThreadEntry* previous = nullptr;
  for (ThreadEntry& entry : entries) {
    const Message& message = *entry.message;
    entry.isAfterPause = !previous || entry.time > previous->time + PAUSE;
    entry.isFirst = entry.isAfterPause || message.senderTargetId != previous->message->senderTargetId;
    entry.isAfterGap = !entry.isSending && !message.previousMessageId;
    previous = &entry;
  }
  for (const UserId& user : conversation.usersTyping) {
    const auto isStart = [&](const ThreadEntry& entry) {
      return entry.isFirst && entry.message->senderTargetId == user;
    };
    const auto newest = std::find_if(entries.rbegin(), entries.rend(), isStart);
    if (newest != entries.rend()) newest->isTyping = true;
  }
  return entries;
}

}  // namespace chat
