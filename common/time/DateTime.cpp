#include "common/time/DateTime.h"

#include <chrono>

#include "base/Error.h"
#include "base/Text.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "engine/host/Calendar.h"

namespace {

constexpr double DAY = 86400;

double offsetOf(double utc, TimeZone zone) {
  switch (zone) {
    case TimeZone::UTC: return 0;
    case TimeZone::Current: return engine::current().host().zone.offsetAt(utc);
  }
  throw Error("Invalid TimeZone \"" + std::to_string(static_cast<int>(zone)) + "\"");
}

double daysOf(int year, int month, int day) {  // since 1970; fields beyond their range run over
  using namespace std::chrono;
  const int months = month - 1;
  const int years = months >= 0 ? months / 12 : (months - 11) / 12;
  const sys_days first = std::chrono::year(year + years) / (months - years * 12 + 1) / 1;
  return static_cast<double>(first.time_since_epoch().count()) + day - 1;
}

const engine::CalendarNames& englishNames() {
  static const engine::CalendarNames NAMES_IN_ENGLISH = {
      {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"},
      {"January", "February", "March", "April", "May", "June", "July", "August", "September", "October", "November",
       "December"},
      {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"},
      {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"},
      "AM",
      "PM"};
  return NAMES_IN_ENGLISH;
}

std::string localeOrCurrent(std::string_view localeId) {
  return localeId.empty() ? engine::current().host().locale.current.get() : std::string(localeId);
}

std::string padded(int value) { return (value < 10 ? "0" : "") + std::to_string(value); }

std::string meridiem(const CalendarValues& values, const engine::CalendarNames& names) {
  const bool isAfternoon = values.Hour >= 12;
  if (flags::ChinaLicensingApp()) return isAfternoon ? "下午" : "上午";
  return isAfternoon ? names.pm : names.am;
}

struct Token {
  std::string_view text;
  std::string (*write)(const CalendarValues&, const engine::CalendarNames&);
};

int twelve(int hour) { return hour % 12 == 0 ? 12 : hour % 12; }

// Read from the top: "MMMM" would otherwise be taken for two months in a row.
constexpr Token TOKENS[] = {
    {"YYYY", [](const CalendarValues& v, const auto&) { return std::to_string(v.Year); }},
    {"MMMM", [](const CalendarValues& v,
                const auto& names) { return names.longMonths.at(static_cast<std::size_t>(v.Month - 1)); }},
    {"MMM", [](const CalendarValues& v,
               const auto& names) { return names.shortMonths.at(static_cast<std::size_t>(v.Month - 1)); }},
    {"MM", [](const CalendarValues& v, const auto&) { return padded(v.Month); }},
    {"M", [](const CalendarValues& v, const auto&) { return std::to_string(v.Month); }},
    {"DDDD", [](const CalendarValues& v,
                const auto& names) { return names.longWeekdays.at(static_cast<std::size_t>(v.WeekDay - 1)); }},
    {"DDD", [](const CalendarValues& v,
               const auto& names) { return names.shortWeekdays.at(static_cast<std::size_t>(v.WeekDay - 1)); }},
    {"DD", [](const CalendarValues& v, const auto&) { return padded(v.Day); }},
    {"D", [](const CalendarValues& v, const auto&) { return std::to_string(v.Day); }},
    {"HH", [](const CalendarValues& v, const auto&) { return padded(v.Hour); }},
    {"H", [](const CalendarValues& v, const auto&) { return std::to_string(v.Hour); }},
    {"hh", [](const CalendarValues& v, const auto&) { return padded(twelve(v.Hour)); }},
    {"h", [](const CalendarValues& v, const auto&) { return std::to_string(twelve(v.Hour)); }},
    {"mm", [](const CalendarValues& v, const auto&) { return padded(v.Minute); }},
    {"m", [](const CalendarValues& v, const auto&) { return std::to_string(v.Minute); }},
    {"ss", [](const CalendarValues& v, const auto&) { return padded(v.Seconds); }},
    {"s", [](const CalendarValues& v, const auto&) { return std::to_string(v.Seconds); }},
    {"A", [](const CalendarValues& v, const auto& names) { return meridiem(v, names); }},
    {"a", [](const CalendarValues& v, const auto& names) { return lowered(meridiem(v, names)); }},
};

std::string formatted(std::string_view format, const CalendarValues& values, const engine::CalendarNames& names,
                      const std::function<std::string(std::size_t length)>& date) {
  std::string out;
  while (!format.empty()) {
    const auto* const token = std::find_if(std::begin(TOKENS), std::end(TOKENS),
                                           [&](const Token& candidate) { return format.starts_with(candidate.text); });
    if (token != std::end(TOKENS)) {
      out += token->write(values, names);
      format.remove_prefix(token->text.size());
    } else if (format[0] == 'l') {
      const std::size_t length = format.starts_with("lll") ? 3 : format.starts_with("ll") ? 2 : 1;
      out += date(length);
      format.remove_prefix(length);
    } else if (format[0] == '[') {
      const std::size_t end = std::min(format.find(']'), format.size());
      out += format.substr(1, end - 1);
      format.remove_prefix(std::min(end + 1, format.size()));
    } else {
      out += format[0];
      format.remove_prefix(1);
    }
  }
  return out;
}

// Reads an ISO text from its front.
class Reader {
 public:
  explicit Reader(std::string_view text) : _rest(text) {}
  bool skip(char expected) {
    if (!_rest.starts_with(expected)) return false;
    _rest.remove_prefix(1);
    return true;
  }
  std::optional<int> number(int low, int high) {  // nothing: no digits, or out of range
    int value = 0;
    const bool hasDigit = !_rest.empty() && isDigit(_rest[0]);
    const auto result = std::from_chars(_rest.data(), _rest.data() + _rest.size(), value);
    if (!hasDigit || result.ec != std::errc() || value < low || value > high) return {};
    _rest.remove_prefix(static_cast<std::size_t>(result.ptr - _rest.data()));
    return value;
  }
  double fraction() {
    double value = 0, unit = 1;
    while (!_rest.empty() && isDigit(_rest[0])) {
      value += (_rest[0] - '0') * (unit /= 10);
      _rest.remove_prefix(1);
    }
    return value;
  }
  std::string_view rest() const { return _rest; }

 private:
  std::string_view _rest;
};

struct TimeOfDay {
  double seconds = 0;  // since midnight
  std::string_view zone;
};

// "T12:30:05.25", anywhere in the text. Nothing: there is none; `isBroken`: there is one, out of range.
std::optional<TimeOfDay> timeIn(std::string_view text, bool& isBroken) {
  for (std::size_t at = text.find('T'); at != std::string_view::npos; at = text.find('T', at + 1)) {
    const std::string_view digits = text.substr(at + 1);
    if (digits.empty() || !isDigit(digits[0])) continue;
    Reader reader(digits);
    constexpr int ANY = std::numeric_limits<int>::max();
    const auto hour = reader.number(0, ANY);
    const auto minute = hour && reader.skip(':') ? reader.number(0, ANY) : std::nullopt;
    const auto second = minute && reader.skip(':') ? reader.number(0, ANY) : std::nullopt;
    if (!second) continue;
    isBroken = *hour > 24 || *minute > 59 || *second > 60;
    if (isBroken) return {};
    const double fraction = reader.skip('.') ? reader.fraction() : 0;
    return TimeOfDay{*hour * 3600.0 + *minute * 60.0 + *second + fraction, reader.rest()};
  }
  return {};
}

std::optional<double> zoneOffset(std::string_view text) {  // "Z", "+01:00"
  if (text.ends_with('Z')) return 0;
  const std::size_t sign = text.find_last_of("+-");
  if (sign == std::string_view::npos) return {};
  Reader reader(text.substr(sign + 1));
  const auto hours = reader.number(0, 99);
  const auto minutes = hours && reader.skip(':') ? reader.number(0, 99) : std::nullopt;
  if (!minutes || !reader.rest().empty()) return {};
  return (text[sign] == '-' ? -1 : 1) * (*hours * 3600.0 + *minutes * 60.0);
}

void warnOf(const std::string& problem, std::string_view isoDate, const char* consequence = "") {
  if (flags::GetFFlagUseDateTimeType()) return;
  std::string quoted;
  for (const char c : isoDate) {
    if (c == '"' || c == '\\') quoted += '\\';
    quoted += c;
  }
  engine::current().warn(problem + ": \"" + quoted + "\"" + consequence);
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, double seconds, TimeZone zone)
    : _value(daysOf(year, month, day) * DAY + hour * 3600.0 + minute * 60.0 + seconds) {
  if (zone == TimeZone::Current) _value -= engine::current().host().zone.offsetOfLocal(_value);
}

DateTime DateTime::now() {
  const double time = engine::wallTime();
  return fromUnixTimestamp(flags::GetFFlagUseDateTimeType() ? time : std::floor(time));
}

DateTime DateTime::fromUnixTimestamp(double timestamp) {
  DateTime time;
  time._value = timestamp;
  return time;
}

std::optional<DateTime> DateTime::fromIsoDate(std::string_view isoDate) {
  Reader reader(isoDate);
  const auto year = reader.number(0, 9999);
  const auto month = year && reader.skip('-') ? reader.number(1, 12) : std::nullopt;
  const auto day = month && reader.skip('-') ? reader.number(1, 31) : std::nullopt;
  bool isBroken = !day || daysOf(*year, *month, *day) >= daysOf(*year, *month + 1, 1);
  const auto time = isBroken ? std::nullopt : timeIn(isoDate, isBroken);
  if (isBroken) {
    warnOf("Invalid ISO 8601 date", isoDate);
    return {};
  }
  const double midnight = daysOf(*year, *month, *day) * DAY;
  if (!time) return fromUnixTimestamp(midnight);

  const double reading = midnight + time->seconds;
  if (const auto offset = zoneOffset(time->zone)) return fromUnixTimestamp(reading - *offset);
  warnOf("Invalid time zone in ISO 8601 date", isoDate, " -- falling back to local time");
  return fromUnixTimestamp(reading - engine::current().host().zone.offsetOfLocal(reading));
}

CalendarValues DateTime::GetValues(TimeZone zone) const {
  constexpr double LIMIT = 1e11;  // some three thousand years, which the calendar can tell
  const double utc = std::isfinite(_value) ? std::clamp(_value, -LIMIT, LIMIT) : 0;
  const double local = std::floor(utc) + offsetOf(utc, zone);
  const double days = std::floor(local / DAY);
  const int second = static_cast<int>(local - days * DAY);
  const std::chrono::sys_days day{std::chrono::days(static_cast<int>(days))};
  const std::chrono::year_month_day date(day);
  return {static_cast<int>(date.year()),
          static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day())),
          second / 3600,
          second / 60 % 60,
          second % 60,
          static_cast<int>(std::chrono::weekday(day).c_encoding()) + 1};
}

std::string DateTime::Format(std::string_view format, TimeZone zone, std::string_view localeId) const {
  if (!flags::GetFFlagUseDateTimeType()) {
    return formatted(format, GetValues(zone), englishNames(), [&](std::size_t length) {
      return Format(length == 1 ? "M/D/YYYY" : length == 2 ? "MMM D, YYYY" : "MMM D, YYYY, h:mm A", zone);
    });
  }
  const std::string locale = localeOrCurrent(localeId);
  return formatted(format, GetValues(zone), engine::calendarNames(locale), [&](std::size_t length) {
    const double local = _value + offsetOf(_value, zone);
    return length == 1 ? engine::shortDate(local, locale) : engine::mediumDate(local, locale, length == 3);
  });
}

std::string DateTime::GetIsoDate() const {
  return formatted("YYYY-MM-DD[T]HH:mm:ss[Z]", GetValues(TimeZone::UTC), englishNames(), {});
}

bool DateTime::IsSame(const DateTime& other, TimeUnit granularity, TimeZone zone) const {
  if (_value == other._value) return true;
  const CalendarValues a = GetValues(zone);
  const CalendarValues b = other.GetValues(zone);
  if (granularity == TimeUnit::Weeks) {
    const auto sunday = [](const CalendarValues& v) { return daysOf(v.Year, v.Month, v.Day) - v.WeekDay; };
    return sunday(a) == sunday(b);
  }
  const std::pair<TimeUnit, int CalendarValues::*> fields[] = {
      {TimeUnit::Years, &CalendarValues::Year},     {TimeUnit::Months, &CalendarValues::Month},
      {TimeUnit::Days, &CalendarValues::Day},       {TimeUnit::Hours, &CalendarValues::Hour},
      {TimeUnit::Minutes, &CalendarValues::Minute}, {TimeUnit::Seconds, &CalendarValues::Seconds}};
  for (const auto& [unit, field] : fields) {
    if (a.*field != b.*field) return false;
    if (unit == granularity) break;
  }
  return true;
}

namespace {

struct Labels {
  const char *day, *week, *year, *older;
};

std::string relative(const DateTime& time, const std::optional<DateTime>& epoch, TimeZone zone,
                     std::string_view localeId, const Labels& labels, bool withTime) {
  if (flags::GetFFlagUseDateTimeType()) return time.Format(withTime ? "lll" : "ll", zone, localeId);
  const DateTime reference = epoch ? *epoch : DateTime::now();
  if (time.IsSame(reference, TimeUnit::Days, zone)) return time.Format(labels.day, zone);
  if (time.IsSame(reference, TimeUnit::Weeks, zone)) return time.Format(labels.week, zone);
  return time.Format(time.IsSame(reference, TimeUnit::Years, zone) ? labels.year : labels.older, zone);
}

}  // namespace

std::string DateTime::GetLongRelativeTime(std::optional<DateTime> epoch, TimeZone zone,
                                          std::string_view localeId) const {
  static constexpr Labels CHINA = {"HH:mm A", "M月D日 | HH:mm A", "M月D日 | HH:mm A", "YYYY年M月D日 | HH:mm A"};
  static constexpr Labels OTHERS = {"h:mm A", "DDD | h:mm A", "MMM D | h:mm A", "MMM D, YYYY | h:mm A"};
  return relative(*this, epoch, zone, localeId, flags::ChinaLicensingApp() ? CHINA : OTHERS, true);
}

std::string DateTime::GetShortRelativeTime(std::optional<DateTime> epoch, TimeZone zone,
                                           std::string_view localeId) const {
  static constexpr Labels CHINA = {"HH:mm A", "M月D日", "M月D日", "YYYY年M月D日"};
  static constexpr Labels OTHERS = {"h:mm A", "DDD", "MMM D", "MMM D, YYYY"};
  return relative(*this, epoch, zone, localeId, flags::ChinaLicensingApp() ? CHINA : OTHERS, false);
}
