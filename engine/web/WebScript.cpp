#include "engine/web/WebScript.h"

namespace engine {

namespace {

bool fits(std::string_view pattern, std::string_view text) {
  std::size_t at = 0;
  std::size_t from = 0;
  std::size_t star = std::string_view::npos;  // the last one, and the text that it covers so far
  std::size_t covered = 0;
  while (from < text.size()) {
    if (at < pattern.size() && pattern[at] == '*') {
      star = at++;
      covered = from;
    } else if (at < pattern.size() && pattern[at] == text[from]) {
      ++at;
      ++from;
    } else if (star != std::string_view::npos) {
      at = star + 1;
      from = ++covered;
    } else {
      return false;
    }
  }
  return pattern.find_first_not_of('*', at) == std::string_view::npos;
}

}  // namespace

void WebScript::answer(std::string method, std::string pattern, std::vector<HttpReply> replies, int times) {
  if (replies.empty()) throw Error("An answer needs a reply");
  _rules.push_back({std::move(method), std::move(pattern), std::move(replies), times});
}

std::function<void()> WebScript::hold(std::string method, std::string pattern, HttpReply reply) {
  struct Held {
    bool isReleased = false;
    std::vector<std::function<void()>> answers;
  };
  const auto held = std::make_shared<Held>();
  Rule rule{std::move(method), std::move(pattern), {std::move(reply)}};
  rule.hold = [held](std::function<void()> release) {
    held->isReleased ? release() : held->answers.push_back(std::move(release));
  };
  _rules.push_back(std::move(rule));
  return [held] {
    held->isReleased = true;
    for (const auto& release : std::exchange(held->answers, {})) release();
  };
}

std::optional<WebAnswer> WebScript::operator()(const WebRequest& request) {
  for (auto rule = _rules.rbegin(); rule != _rules.rend(); ++rule) {
    if (rule->times > 0 && rule->asked == rule->times) continue;
    if (!fits(rule->method, request.method) || !fits(rule->pattern, request.url)) continue;
    const std::size_t attempt = std::min(static_cast<std::size_t>(rule->asked++), rule->replies.size() - 1);
    return WebAnswer{.reply = rule->replies[attempt], .hold = rule->hold};
  }
  return std::nullopt;
}

}  // namespace engine
