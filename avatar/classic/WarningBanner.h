#pragma once

#include <string>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct WarningBannerProps {
  std::string warning = {};  // from the store: a text's key; "" for none
  bool operator==(const WarningBannerProps&) const = default;
};

// Says why something cannot be done. It unrolls from its sign, anew for each text.
class WarningBanner : public vuxel::Component<WarningBannerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { follow(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void follow();

  std::string _shown;  // the text, still there while it rolls up
  const vuxel::Binding<double> _unrolled{0};
  vello::Motor _way{0, [this](double now) { _unrolled.set(now); }};
};

}  // namespace avatar
