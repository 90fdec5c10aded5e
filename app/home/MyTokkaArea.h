#pragma once

#include <optional>

#include "common/Ids.h"
#include "packages/vuxel/Component.h"

namespace app {

struct MyTokkaAreaProps {
  Attributes attributes = {};
  // From the store.
  UserId localUserId = {};
  std::optional<double> balance = {};
  bool isOnHome = false;
  bool operator==(const MyTokkaAreaProps&) const = default;
};

// How much currency the person has. It asks again whenever Home is.
class MyTokkaArea : public vuxel::Component<MyTokkaAreaProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { fetch(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void fetch() const;
};

}  // namespace app
