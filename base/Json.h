#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "base/Error.h"

class JsonError : public Failure {
 public:
  using Failure::Failure;
};

// A JSON value. Whole numbers keep every digit; a record keeps the order of its members. Null and an absent member
// differ in the value and read alike: reading what is not there, or is of another kind, gives nothing.
class Json {
 public:
  using List = std::vector<Json>;
  using Member = std::pair<std::string, Json>;
  using Record = std::vector<Member>;

  Json();  // null
  Json(const Json& other);
  Json(Json&& other) noexcept;
  ~Json();
  Json& operator=(const Json& other);
  Json& operator=(Json&& other) noexcept;
  Json(std::nullptr_t) {}                                       // NOLINT
  Json(bool value) : _value(value) {}                           // NOLINT
  Json(int value) : _value(std::int64_t{value}) {}              // NOLINT
  Json(std::int64_t value) : _value(value) {}                   // NOLINT
  Json(double value) : _value(value) {}                         // NOLINT
  Json(std::string value) : _value(std::move(value)) {}         // NOLINT
  Json(std::string_view value) : _value(std::string(value)) {}  // NOLINT
  Json(const char* value) : _value(std::string(value)) {}       // NOLINT
  Json(List items) : _value(std::move(items)) {}                // NOLINT
  template <class T>
  Json(const std::optional<T>& value) : Json(value ? Json(*value) : Json()) {}  // NOLINT
  template <class T>
  static Json list(const std::vector<T>& items) {
    return Json(List(items.begin(), items.end()));
  }
  static Json record(Record members = {});  // of two with one name the later counts

  // Any value may stand at the top; a depth over 100 and anything malformed throw JsonError.
  static Json parse(std::string_view text);
  std::string dump() const;  // compact; numbers without ".0" or exponent where they are whole

  bool isNull() const { return std::holds_alternative<std::monostate>(_value); }
  bool isText() const { return std::holds_alternative<std::string>(_value); }
  bool isNumber() const;
  bool isList() const { return std::holds_alternative<List>(_value); }
  bool isRecord() const { return std::holds_alternative<Record>(_value); }

  std::optional<bool> boolean() const;
  std::optional<std::int64_t> integer() const;  // of a whole number, also one written as 3.0
  std::optional<double> number() const;
  std::optional<std::string> text() const;
  std::optional<std::string> id() const;  // a text, or a whole number with all its digits
  const List& items() const&;             // empty unless a list
  const Record& members() const&;         // empty unless a record

  const Json* find(std::string_view name) const;         // null pointer: absent, or no record
  const Json& operator[](std::string_view name) const&;  // null for an absent member
  // Of a temporary: the part itself, so that `for (... : Json::parse(text).items())` is safe.
  List items() && { return take<List>(); }
  Record members() && { return take<Record>(); }
  Json operator[](std::string_view name) && {
    const Json* const member = find(name);
    return member ? std::move(*const_cast<Json*>(member)) : Json();
  }
  Json& set(std::string name, Json value);  // makes a null value a record; throws on other kinds
  void append(Json value);                  // makes a null value a list

  bool operator==(const Json& other) const;  // 1 and 1.0 differ; records compare in order

 private:
  template <class T>
  T take() {
    T* const value = std::get_if<T>(&_value);
    return value ? std::move(*value) : T();
  }

  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Record> _value;
};

std::string encodeUri(std::string_view text);  // per byte, all but letters, digits and "-_.!~*'()"
