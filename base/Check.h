#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Json.h"

// Checks of data without a static type, where it enters. An absent member is checked as null.
namespace check {

using Problem = std::optional<std::string>;  // nothing: valid
using Rule = std::function<Problem(const Json&)>;

Rule text();
Rule number();
Rule positive();
Rule integer();
Rule boolean();
Rule maybe(Rule rule);
Rule listOf(Rule rule);
Rule mapOf(Rule rule);
Rule oneOf(std::vector<Rule> rules);
Rule record(std::map<std::string, Rule> fields);
Rule strictRecord(std::map<std::string, Rule> fields);  // no further field

}  // namespace check
