#include "base/Check.h"

#include <cmath>

namespace check {

namespace {

template <class IsValid>
Rule expect(const char* kind, IsValid isValid) {
  return [kind, isValid](const Json& value) -> Problem {
    if (isValid(value)) return std::nullopt;
    return std::string("expected ") + kind + (value.isNull() ? ", found nothing" : "");
  };
}

Problem at(const std::string& place, Problem problem) {
  if (problem) *problem = place + ": " + *problem;
  return problem;
}

}  // namespace

Rule text() {
  return expect("a text", [](const Json& value) { return value.isText(); });
}
Rule number() {
  return expect("a number", [](const Json& value) { return value.isNumber(); });
}
Rule positive() {
  return expect("a number above 0", [](const Json& value) { return value.isNumber() && *value.number() > 0; });
}
Rule integer() {
  return expect("a whole number",
                [](const Json& value) { return value.isNumber() && std::trunc(*value.number()) == *value.number(); });
}
Rule boolean() {
  return expect("true or false", [](const Json& value) { return value.boolean().has_value(); });
}

Rule maybe(Rule rule) {
  return [rule = std::move(rule)](const Json& value) { return value.isNull() ? std::nullopt : rule(value); };
}

Rule listOf(Rule rule) {
  return [rule = std::move(rule)](const Json& value) -> Problem {
    if (!value.isList()) return "expected a list";
    for (std::size_t i = 0; i < value.items().size(); ++i) {
      if (Problem problem = rule(value.items()[i])) return at("item " + std::to_string(i + 1), std::move(problem));
    }
    return std::nullopt;
  };
}

Rule mapOf(Rule rule) {
  return [rule = std::move(rule)](const Json& value) -> Problem {
    if (!value.isRecord()) return "expected a record";
    for (const auto& [name, member] : value.members()) {
      if (Problem problem = rule(member)) return at(name, std::move(problem));
    }
    return std::nullopt;
  };
}

Rule oneOf(std::vector<Rule> rules) {
  return [rules = std::move(rules)](const Json& value) -> Problem {
    std::string problems;
    for (const Rule& rule : rules) {
      const Problem problem = rule(value);
      if (!problem) return std::nullopt;
      problems += (problems.empty() ? "" : ", or ") + *problem;
    }
    return problems;
  };
}

Rule record(std::map<std::string, Rule> fields) {
  return [fields = std::move(fields)](const Json& value) -> Problem {
    if (!value.isRecord()) return "expected a record";
    for (const auto& [name, rule] : fields) {
      if (Problem problem = rule(value[name])) return at(name, std::move(problem));
    }
    return std::nullopt;
  };
}

Rule strictRecord(std::map<std::string, Rule> fields) {
  return [known = fields, rule = record(fields)](const Json& value) -> Problem {
    for (const auto& [name, member] : value.members()) {
      if (!known.contains(name)) return name + ": not expected";
    }
    return rule(value);
  };
}

}  // namespace check
