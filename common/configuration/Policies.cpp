/*
 * Answers the getters from a policy table and builds the two tables a run can have: the complete
 * default and the one parsed from a JSON setting. Only the second may have gaps, which the
 * getters' own defaults fill.
 */
#include "common/configuration/Policies.h"

#include "base/Json.h"
#include "common/configuration/Features.h"
#include "common/configuration/RollOut.h"
#include "packages/loggard/Logging.h"

bool PolicyGetters::isOn(AppFeature feature, bool byDefault) const {
  const auto found = _policy->find(feature);
  if (found == _policy->end()) return byDefault;
  // The rule runs on each question, so its answer may change while the table stays the same.
  if (const auto* const rule = std::get_if<std::function<bool()>>(&found->second)) return (*rule)();
  const bool* const on = std::get_if<bool>(&found->second);
  // An entry that holds a text counts as on.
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
    // Every feature is on first, which makes the table complete; the lines below replace single
    // entries.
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

namespace {

PolicyTable editionPolicy() {
  const std::string given = flags::UniAppPolicyJSON();
  PolicyTable policy;
  try {
    const Json table = given.empty() ? Json() : Json::parse(given);
    for (std::size_t i = 0; i < NAMES<AppFeature>.size(); ++i) {
      // A value that is neither boolean nor text leaves no entry, so the getter's default applies.
      const Json& value = table[NAMES<AppFeature>[i]];
      if (const auto isOn = value.boolean()) policy[static_cast<AppFeature>(i)] = *isOn;
      if (const auto name = value.text()) policy[static_cast<AppFeature>(i)] = *name;
    }
  } catch (const JsonError& error) {
    // JSON that doesn't parse isn't fatal: the table stays empty and the getters fall back to
    // their defaults.
    Logging::warn("The edition's policy can't be read: " + std::string(error.what()));
  }
  return policy;
}

}  // namespace

AppPolicy policyOfRun() { return AppPolicy(flags::UniAppPolicyUseZumo() ? editionPolicy() : DefaultPolicy()); }
