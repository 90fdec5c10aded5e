#include "base/Json.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "base/Text.h"
#include "base/Utf8.h"

namespace {

constexpr std::size_t MAX_DEPTH = 100;

// Builds the value without recursion, whatever the depth of the text.
class Builder : public nlohmann::json_sax<nlohmann::json> {
 public:
  Json result;

  bool null() override { return add(Json()); }
  bool boolean(bool value) override { return add(value); }
  bool number_integer(number_integer_t value) override { return add(std::int64_t{value}); }
  bool number_unsigned(number_unsigned_t value) override {
    if (value <= static_cast<number_unsigned_t>(std::numeric_limits<std::int64_t>::max())) {
      return add(static_cast<std::int64_t>(value));
    }
    return add(static_cast<double>(value));
  }
  bool number_float(number_float_t value, const string_t&) override { return add(value); }
  bool string(string_t& value) override { return add(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(std::size_t) override { return open(Json()); }
  bool key(string_t& name) override {
    _open.back().name = std::move(name);
    return true;
  }
  bool end_object() override { return close(Json::record(std::move(_open.back().members))); }
  bool start_array(std::size_t) override { return open(Json(Json::List())); }
  bool end_array() override { return close(std::move(_open.back().value)); }
  bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception&) override {
    if (problem.empty()) problem = "Malformed JSON at byte " + std::to_string(position);
    return false;
  }
  std::string problem;

 private:
  struct Level {
    Json value;            // a list; null for a record
    Json::Record members;  // of a record
    std::string name;      // of the next one
  };

  bool open(Json value) {
    if (_open.size() >= MAX_DEPTH) {
      problem = "JSON is nested too deeply";
      return false;
    }
    _open.push_back({std::move(value), {}, {}});
    return true;
  }
  bool close(Json value) {
    _open.pop_back();
    return add(std::move(value));
  }
  bool add(Json value) {
    if (_open.empty()) {
      result = std::move(value);
    } else if (Level& level = _open.back(); level.value.isList()) {
      level.value.append(std::move(value));
    } else {
      level.members.emplace_back(std::move(level.name), std::move(value));
    }
    return true;
  }

  std::vector<Level> _open;
};

constexpr std::size_t ESCAPE = 6;  // "\\uD83D", a unit of UTF-16

// One of the 1024 units from `first` on.
bool beginsWithUnit(std::string_view text, unsigned first) {
  if (text.size() < ESCAPE || !text.starts_with("\\u")) return false;
  const char* const end = text.data() + ESCAPE;
  unsigned unit = 0;
  return std::from_chars(text.data() + 2, end, unit, 16).ptr == end && unit >> 10 == first >> 10;
}

// With U+FFFD for the half of an emoji that is left where somebody cut a text: in one name it shall not cost the whole
// list.
std::string withWholeLetters(std::string_view text) {
  constexpr unsigned FIRST_HALF = 0xD800, SECOND_HALF = 0xDC00;
  std::string whole;
  while (!text.empty()) {
    const bool isFirst = beginsWithUnit(text, FIRST_HALF), isHalf = isFirst || beginsWithUnit(text, SECOND_HALF),
               isPair = isFirst && beginsWithUnit(text.substr(ESCAPE), SECOND_HALF);
    const std::size_t size = isPair ? 2 * ESCAPE : isHalf ? ESCAPE : text.starts_with('\\') ? 2 : 1;
    whole += isHalf && !isPair ? "\\uFFFD" : text.substr(0, size);
    text.remove_prefix(std::min(size, text.size()));
  }
  return whole;
}

void writeText(std::string& out, std::string_view text) {
  if (!isValidUtf8(text)) return writeText(out, validUtf8(text));  // else nobody could read the whole
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\r': out += "\\r"; break;
      case '\t': out += "\\t"; break;
      default:
        if (static_cast<unsigned char>(c) < 0x20) {
          constexpr std::string_view DIGITS = "0123456789abcdef";
          out += "\\u00";
          out += DIGITS[static_cast<unsigned char>(c) >> 4];
          out += DIGITS[static_cast<unsigned char>(c) & 15];
        } else {
          out += c;
        }
    }
  }
  out += '"';
}

void writeNumber(std::string& out, double value) {
  if (!std::isfinite(value)) throw JsonError("JSON has no number for infinity or NaN");
  char buffer[400];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed).ptr;
  out.append(buffer, end);
}

}  // namespace

Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json::~Json() = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
bool Json::operator==(const Json& other) const = default;

Json Json::record(Record members) {
  constexpr std::size_t FEW = 32;  // so many names are quicker looked through than sorted into a table
  Json json;
  Record& kept = json._value.emplace<Record>();
  kept.reserve(members.size());
  std::unordered_map<std::string_view, std::size_t> places;
  for (Member& member : members) {
    if (members.size() <= FEW) {
      json.set(std::move(member.first), std::move(member.second));
    } else if (const auto place = places.find(member.first); place != places.end()) {
      kept[place->second].second = std::move(member.second);
    } else {
      kept.push_back(std::move(member));
      places.emplace(kept.back().first, kept.size() - 1);
    }
  }
  return json;
}

Json Json::parse(std::string_view text) {
  Builder builder;
  if (nlohmann::json::sax_parse(text.begin(), text.end(), &builder)) return std::move(builder.result);
  if (const std::string whole = withWholeLetters(text); whole != text) return parse(whole);
  throw JsonError(builder.problem.empty() ? "Malformed JSON" : builder.problem);
}

std::string Json::dump() const {
  struct Writer {
    std::string out;
    void write(const Json& json, std::size_t depth) {
      if (depth > MAX_DEPTH) throw JsonError("JSON is nested too deeply");
      if (const auto* flag = std::get_if<bool>(&json._value)) {
        out += *flag ? "true" : "false";
      } else if (const auto* integer = std::get_if<std::int64_t>(&json._value)) {
        out += std::to_string(*integer);
      } else if (const auto* number = std::get_if<double>(&json._value)) {
        writeNumber(out, *number);
      } else if (const auto* string = std::get_if<std::string>(&json._value)) {
        writeText(out, *string);
      } else if (const auto* list = std::get_if<List>(&json._value)) {
        char before = '[';
        for (const Json& item : *list) {
          out += std::exchange(before, ',');
          write(item, depth + 1);
        }
        out += list->empty() ? "[]" : "]";
      } else if (const auto* record = std::get_if<Record>(&json._value)) {
        char before = '{';
        for (const auto& [name, value] : *record) {
          out += std::exchange(before, ',');
          writeText(out, name);
          out += ':';
          write(value, depth + 1);
        }
        out += record->empty() ? "{}" : "}";
      } else {
        out += "null";
      }
    }
  } writer;
  writer.write(*this, 0);
  return std::move(writer.out);
}

bool Json::isNumber() const {
  return std::holds_alternative<std::int64_t>(_value) || std::holds_alternative<double>(_value);
}

std::optional<bool> Json::boolean() const {
  const auto* flag = std::get_if<bool>(&_value);
  return flag ? std::optional(*flag) : std::nullopt;
}

std::optional<std::int64_t> Json::integer() const {
  if (const auto* integer = std::get_if<std::int64_t>(&_value)) return *integer;
  const auto* number = std::get_if<double>(&_value);
  constexpr double LIMIT = 9007199254740992.0;  // beyond it a double has lost digits
  if (!number || std::trunc(*number) != *number || std::abs(*number) > LIMIT) return std::nullopt;
  return static_cast<std::int64_t>(*number);
}

std::optional<double> Json::number() const {
  if (const auto* integer = std::get_if<std::int64_t>(&_value)) return static_cast<double>(*integer);
  const auto* number = std::get_if<double>(&_value);
  return number ? std::optional(*number) : std::nullopt;
}

std::optional<std::string> Json::text() const {
  const auto* string = std::get_if<std::string>(&_value);
  return string ? std::optional(*string) : std::nullopt;
}

std::optional<std::string> Json::id() const {
  if (const auto whole = integer()) return std::to_string(*whole);
  return text();
}

const Json::List& Json::items() const& {
  static const List NONE;
  const auto* list = std::get_if<List>(&_value);
  return list ? *list : NONE;
}

const Json::Record& Json::members() const& {
  static const Record NONE;
  const auto* record = std::get_if<Record>(&_value);
  return record ? *record : NONE;
}

const Json* Json::find(std::string_view name) const {
  for (const auto& [key, value] : members()) {
    if (key == name) return &value;
  }
  return nullptr;
}

const Json& Json::operator[](std::string_view name) const& {
  static const Json NOTHING;
  const Json* member = find(name);
  return member ? *member : NOTHING;
}

Json& Json::set(std::string name, Json value) {
  if (isNull()) _value = Record();
  auto* record = std::get_if<Record>(&_value);
  if (!record) throw JsonError("Not a JSON record");
  if (const Json* member = find(name)) {
    const_cast<Json&>(*member) = std::move(value);
  } else {
    record->emplace_back(std::move(name), std::move(value));
  }
  return *this;
}

void Json::append(Json value) {
  if (isNull()) _value = List();
  auto* list = std::get_if<List>(&_value);
  if (!list) throw JsonError("Not a JSON list");
  list->push_back(std::move(value));
}

std::string encodeUri(std::string_view text) {
  std::string out;
  for (const char c : text) {
    if (isLetterOrDigit(c) || std::string_view("-_.!~*'()").find(c) != std::string_view::npos) {
      out += c;
    } else {
      constexpr std::string_view DIGITS = "0123456789ABCDEF";
      out += {'%', DIGITS[static_cast<unsigned char>(c) >> 4], DIGITS[static_cast<unsigned char>(c) & 15]};
    }
  }
  return out;
}
