#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/Callback.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Component.h"

namespace vello {

struct Target {
  double value = 0;
  std::optional<Spring> spring = {};  // without one it jumps
  double precision = 0.01;
  bool operator==(const Target&) const = default;
};

// A spring by stiffness and damping; what is absent follows from the defaults of `Spring`.
Target spring(double target, std::optional<double> stiffness = {}, std::optional<double> damping = {},
              double precision = 0.01);

struct SimpleMotionProps {
  std::map<std::string, Target> style = {};
  Values defaultStyle = {};                             // where values start; else at their first targets
  Callback<void()> onRested = {};                       // once after mounting, and once after each change of targets
  Callback<vuxel::Element(const Values&)> render = {};  // at each step and each change of props
  bool operator==(const SimpleMotionProps&) const = default;
};

// Renders what follows its targets.
class SimpleMotion : public vuxel::Component<SimpleMotionProps, Values> {
 public:
  ~SimpleMotion() override;

 private:
  void init() override;
  vuxel::Element render() override { return props.render(state); }
  void didMount() override { follow(); }
  void didUpdate(const Props& previous, const Values&) override;
  void willUnmount() override;

  void follow();
  std::shared_ptr<Motion> _motion;
};

}  // namespace vello
