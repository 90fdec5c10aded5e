#include <unicode/locid.h>
#include <unicode/unistr.h>

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "site/Site.h"
#include "site/readRecords.h"

// Countries with their phone numbers' beginnings, and the languages that a person gets.
namespace site {

namespace {

struct Country {
  std::string code, prefix;
};

std::string utf8(const icu::UnicodeString& text) {
  std::string out;
  return text.toUTF8String(out);
}

std::string nameOf(const Country& country, const std::string& locale) {
  icu::UnicodeString name;
  return utf8(icu::Locale("", country.code.c_str()).getDisplayCountry(icu::Locale(locale.c_str()), name));
}

Json toJson(const icu::Locale& locale) {  // "de_de"
  const auto nameIn = [&](const icu::Locale& other) {
    icu::UnicodeString name;
    return utf8(locale.getDisplayLanguage(other, name));
  };
  const Json language = Json::record({{"id", 1},
                                      {"name", nameIn(icu::Locale::getEnglish())},
                                      {"nativeName", nameIn(locale)},
                                      {"languageCode", locale.getLanguage()}});
  return Json::record({{"id", 1},
                       {"locale", lowered(locale.getName())},
                       {"name", nameIn(icu::Locale::getEnglish())},
                       {"nativeName", nameIn(locale)},
                       {"language", language}});
}

const Service COUNTRIES = [](Site& site) {
  const std::vector<Country> countries =
      readRecords<Country>("countries", {{"code", &Country::code}, {"prefix", &Country::prefix}});
  site.on("GET", "api", "v1/countries/phone-prefix-list", [countries](const Call&) -> Reply {
    const std::string language = engine::current().host().locale.system;
    Json::List list;
    for (const Country& country : countries) {
      list.push_back(Json::record({{"name", nameOf(country, "en")},
                                   {"code", country.code},
                                   {"prefix", country.prefix},
                                   {"localizedName", nameOf(country, language)}}));
    }
    return Json(std::move(list));
  });

  site.on("GET", "locale", "v1/locales/user-localization-locus-supported-locales", [](const Call& call) -> Reply {
    const auto wanted = call.headers.find("Accept-Language");
    const Json locale = toJson(icu::Locale(wanted == call.headers.end() ? "en-us" : wanted->second.c_str()));
    return Json::record({{"signupAndLogin", locale}, {"generalExperience", locale}, {"ugc", locale}});
  });
};

}  // namespace

}  // namespace site
