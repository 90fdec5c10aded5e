#include "chat/screens/ScreenRegistration.h"

#include <map>

namespace chat {

namespace {

std::map<Intent, ScreenRegistration::Make>& registered() {
  static std::map<Intent, ScreenRegistration::Make> all;  // complete once the program is loaded
  return all;
}

}  // namespace

ScreenRegistration::ScreenRegistration(Intent intent, Make make) { registered()[intent] = make; }

ScreenRegistration::Make screenFor(Intent intent) {
  const auto found = registered().find(intent);
  return found == registered().end() ? nullptr : found->second;
}

}  // namespace chat
