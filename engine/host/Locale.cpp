#include "engine/host/Locale.h"

#include <unicode/timezone.h>

namespace engine {

struct Zone::Rules {
  std::string name;
  std::unique_ptr<icu::TimeZone> zone;
};

Zone::Zone() = default;
Zone::~Zone() = default;

double Zone::offsetAt(double utc) const { return offset(utc, false); }

double Zone::offsetOfLocal(double local) const { return offset(local, true); }

double Zone::offset(double time, bool isLocal) const {
  if (!_rules || _rules->name != name.get()) {
    const auto id = icu::UnicodeString::fromUTF8(name.get());
    _rules.reset(new Rules{name.get(), std::unique_ptr<icu::TimeZone>(icu::TimeZone::createTimeZone(id))});
  }
  std::int32_t standard = 0;
  std::int32_t saving = 0;
  UErrorCode status = U_ZERO_ERROR;
  _rules->zone->getOffset(time * 1000, isLocal, standard, saving, status);
  return U_SUCCESS(status) ? (standard + saving) / 1000.0 : 0;
}

std::string systemZone() {
  const std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::detectHostTimeZone());
  icu::UnicodeString id;
  std::string name;
  zone->getID(id).toUTF8String(name);
  return name;
}

}  // namespace engine
