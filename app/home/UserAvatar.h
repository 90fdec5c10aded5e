#pragma once

#include <string>

#include "common/Ids.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserAvatarProps {
  Attributes attributes = {};
  // From the store.
  UserId localUserId = {};
  std::string picture = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const UserAvatarProps&) const = default;
};

// The person from head to foot, as a picture. One that fails can be tried again.
class UserAvatar : public vuxel::Component<UserAvatarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { (void)fetch(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderFailure();
  Promise<Done> fetch() const;
};

}  // namespace app
