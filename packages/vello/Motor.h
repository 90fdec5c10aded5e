#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace vello {

struct Spring {
  double frequency = 3.5;   // cycles a second
  double dampingRatio = 1;  // 1: no overshoot
  bool operator==(const Spring&) const = default;
};

using Values = std::map<std::string, double>;
class Motion;

// One value that springs to its goals, stepping in the render step. A new goal starts from the present place and speed.
// Each goal and jump is followed by a step and, a frame later at the earliest, by one completion; the last step carries
// exactly the target.
class Motor {  // its end stops it without a further call
 public:
  Motor(double start, std::function<void(double)> onStep, std::function<void()> onComplete = {});
  ~Motor();
  Motor(const Motor&) = delete;
  Motor& operator=(const Motor&) = delete;

  void setGoal(double target, Spring spring = {});
  void jump(double target);  // steps inside this call
  void reset(double value);  // at rest there; calls nothing
  void stop();               // stays where it is
  double value() const;

 private:
  const std::shared_ptr<Motion> _motion;
};

// Several values, one step call with all of them.
class GroupMotor {
 public:
  GroupMotor(Values start, std::function<void(const Values&)> onStep, std::function<void()> onComplete = {});
  ~GroupMotor();
  GroupMotor(const GroupMotor&) = delete;
  GroupMotor& operator=(const GroupMotor&) = delete;

  void setGoals(const Values& targets, Spring spring = {});  // the others keep their motion
  void jump(const Values& targets);

 private:
  const std::shared_ptr<Motion> _motion;
};

}  // namespace vello
