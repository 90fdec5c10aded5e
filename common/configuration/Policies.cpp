#include "common/configuration/Policies.h"

#include "common/configuration/Features.h"
#include "common/configuration/RollOut.h"

bool PolicyGetters::isOn(AppFeature feature, bool byDefault) const {
  const auto found = _policy->find(feature);
  if (found == _policy->end()) return byDefault;
  if (const auto* const rule = std::get_if<std::function<bool()>>(&found->second)) return (*rule)();
  const bool* const on = std::get_if<bool>(&found->second);
  return !on || *on;
}

std::string PolicyGetters::textOf(AppFeature feature, const char* byDefault) const {
  const auto found = _policy->find(feature);
  const std::string* const text = found == _policy->end() ? nullptr : std::get_if<std::string>(&found->second);
  return text ? *text : byDefault;
}

const PolicyTable& DefaultPolicy() {
  static const PolicyTable POLICY = [] {
    PolicyTable policy;
    for (std::size_t i = 0; i < NAMES<AppFeature>.size(); ++i) policy[static_cast<AppFeature>(i)] = true;
    policy[AppFeature::ChatHeaderHomeButton] = false;
    policy[AppFeature::UseWidthBasedFormFactorRule] = false;
    policy[AppFeature::ShowYouTubeAgeAlert] = std::function(isLocalUserUnder13);  // who may sign in later
    policy[AppFeature::MorePageType] = std::string("More");
    policy[AppFeature::AboutPageType] = std::string("About");
    policy[AppFeature::HomeIcon] = std::string("UniApp/icons/ic-kivora-close");
    policy[AppFeature::AvatarHeaderIcon] = std::string("UniApp/icons/ic-back");
    return policy;
  }();
  return POLICY;
}

AppPolicy policyOfRun(const PolicyTable& edition) {
  return AppPolicy(flags::UniAppPolicyUseZumo() ? edition : DefaultPolicy());
}
