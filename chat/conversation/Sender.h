#pragma once

#include <string>

#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct SenderProps {
  UserId userId = {};
  bool isTyping = false;
  // From the store.
  Shared<User> user = {};
  std::string alias = {};
  bool operator==(const SenderProps&) const = default;
};

// The name over the first message of somebody in a group, with dots while more is being typed.
class SenderName : public vuxel::Component<SenderProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

// The face beside it, which leads to the person's profile.
class SenderPicture : public vuxel::Component<SenderProps> {
 public:
  static constexpr double SIZE = 36;
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace chat
