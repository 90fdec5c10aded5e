#pragma once

#include <cstdint>
#include <optional>

// Features for a share of the users, in percent. 0 admits nobody, 100 everybody.
constexpr int bucketOf(std::int64_t userId, int shift = 0) {  // 0 to 99, for negative ids too
  return static_cast<int>(((userId % 100) + 100 + shift) % 100);
}
constexpr bool isAdmitted(std::int64_t userId, int shift, double percentage) {
  return bucketOf(userId, shift) < percentage;
}
constexpr bool ThrottleUserId(double throttle, std::int64_t userId) { return bucketOf(userId) + 1 <= throttle; }

std::optional<std::int64_t> localUserId();  // none: nobody has arrived yet
bool isLocalUserUnder13();
bool isLocalUserAdmitted(int shift, double percentage);  // false without a local user
