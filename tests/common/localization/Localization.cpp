#include "common/localization/Localization.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/Folders.h"
#include "base/Table.h"
#include "common/localization/NumberLocalization.h"
#include "packages/loggard/Logging.h"

namespace {

std::shared_ptr<const LocaleTable> table(LocaleTable texts) {
  return std::make_shared<const LocaleTable>(std::move(texts));
}

TEST(LocalizationContext, FallsBackToTheBaseLanguageThenToEnglish) {
  const LocalizationContext all(
      {{"es-mx", table({{"key", "mx"}})}, {"es", table({{"key", "es"}})}, {"en-us", table({{"key", "us"}})}});
  EXPECT_EQ(all.getString("es-mx", "key"), "mx");
  EXPECT_EQ(all.getString("es", "key"), "es");
  EXPECT_EQ(all.getString("en_us", "key"), "us");
  const LocalizationContext empty(
      {{"es-mx", table({})}, {"es", table({{"key", ""}})}, {"en-us", table({{"key", "us"}})}});
  EXPECT_EQ(empty.getString("es-mx", "key"), "");  // an empty translation is one
  EXPECT_EQ(LocalizationContext::getRelevantLanguages("es-mx"), (std::vector<std::string>{"es-mx", "es", "en-us"}));
  try {
    all.getString("es-mx", "a \"key\"");
    FAIL();
  } catch (const Error& error) {
    EXPECT_STREQ(error.what(),
                 "Couldn't find value for translation key \"a \\\"key\\\"\"!\nTried these languages: es-mx, es, en-us");
  }
}

TEST(LocalizationContext, FillsOnlyTheMarkersThatHaveAnArgument) {
  const LocalizationContext context({{"en-us", table({{"key", "{greeting}, {target}! {{a}} {n}{"}})}});
  EXPECT_EQ(context.getString("en-us", "key", {{"greeting", "{target}%s"}, {"a", "x"}, {"n", 5}}),
            "{target}%s, {target}! {{a}} 5{");
}

TEST(Localization, FollowsItsLocale) {
  Localization localization("en-us");
  int changes = 0;
  const Connection listener = localization.changed.connect([&] { ++changes; });
  EXPECT_EQ(localization.Format("Common.Presence.Label.Online"), "Online");
  localization.SetLocale("es-es");
  EXPECT_EQ(localization.Format("Common.Presence.Label.Online"), "En línea");
  localization.SetLocale("es-es");
  EXPECT_EQ(changes, 2);
  const std::pair<const char*, const char*> abroad[] = {
      {"es-mx", "Cerrar sesión"}, {"fr-ca", "Déconnexion"}, {"de-at", "Abmelden"}, {"pt-pt", "Sair"}};
  for (const auto& [locale, text] : abroad) {
    localization.SetLocale(locale);
    EXPECT_EQ(localization.Format("Application.Logout.Action.Logout"), text);
  }
  for (const char* english : {"bg-bg", "en-gb", "ES-ES", "../en-us"}) {
    localization.SetLocale(english);
    EXPECT_EQ(localization.Format("Common.Presence.Label.Online"), "Online");
    EXPECT_EQ(localization.GetLocale(), english);
  }
}

std::multiset<std::string> markersIn(std::string_view text) {
  std::multiset<std::string> markers;
  while (true) {
    const std::size_t open = text.find('{');
    const std::size_t close = open == std::string_view::npos ? open : text.find('}', open);
    if (close == std::string_view::npos) return markers;
    markers.emplace(text.substr(open, close - open + 1));
    text.remove_prefix(close + 1);
  }
}

TEST(Localization, TranslationsKeepTheMarkersOfTheEnglishTexts) {
  std::map<std::string, std::string, std::less<>> english;
  const Table source = Table::read(dataFile("texts/en-us.tsv"));
  for (const Table::Row& row : source.rows()) english.emplace(row["key"], row["text"]);
  int files = 0;
  for (const auto& entry : std::filesystem::directory_iterator(dataFile("texts"))) {
    ++files;
    const Table translated = Table::read(entry.path());
    std::set<std::string_view> keys;
    for (const Table::Row& row : translated.rows()) {
      EXPECT_TRUE(keys.insert(row["key"]).second) << entry.path() << " has " << row["key"] << " twice";
      const auto text = english.find(row["key"]);
      ASSERT_NE(text, english.end()) << entry.path() << " invents " << row["key"];
      EXPECT_EQ(markersIn(row["text"]), markersIn(text->second)) << entry.path() << ": " << row["key"];
    }
  }
  EXPECT_EQ(files, 17);
}

TEST(NumberLocalization, AbbreviatesToThreeDigitsAndOneDecimal) {
  struct Case {
    double number;
    const char *locale, *text;
  };
  const Case truncated[] = {{0, "en-us", "0"},          {25, "en-us", "25"},         {4120, "en-us", "4.1K"},
                            {57860, "en-us", "57.8K"},  {624390, "en-us", "624K"},   {999999, "en-us", "999K"},
                            {7857000, "en-us", "7.8M"}, {1e12, "en-us", "1,000B"},   {-4120, "en-us", "-4.1K"},
                            {1.1, "en-us", "1.1"},      {-1499.99, "en-us", "-1.4K"}};
  for (const Case& c : truncated)
    EXPECT_EQ(NumberLocalization::abbreviate(c.number, c.locale, RoundingBehaviour::Truncate), c.text);
  const Case rounded[] = {{999.4, "en-us", "999"},     {999.5, "en-us", "1K"},     {1249, "en-us", "1.3K"},
                          {-1250, "en-us", "-1.2K"},   {999499, "en-us", "999K"},  {999500, "en-us", "1M"},
                          {0.04, "en-us", "0"},        {9499, "zh-cn", "9.5千"},   {9500, "zh-cn", "1万"},
                          {123456, "zh-cn", "12.3万"}, {123456, "th-th", "1.2 ส"}, {1249, "de-de", "1,3 Tsd."}};
  for (const Case& c : rounded) EXPECT_EQ(NumberLocalization::abbreviate(c.number, c.locale), c.text);
}

TEST(NumberLocalization, GroupsDigitsAsTheLocaleDoes) {
  const std::tuple<double, const char*, const char*> cases[] = {{4120, "en-us", "4,120"},
                                                                {-12345678, "zh-tw", "-12,345,678"},
                                                                {23987.45678, "en-gb", "23,987.45678"},
                                                                {-12.3456, "en-us", "-12.3456"},
                                                                {23987.45678, "es-es", "23.987,45678"},
                                                                {-1234567.25, "fr-fr", "-1 234 567,25"},
                                                                {100, "de-de", "100"},
                                                                {0, "nowhere", "0"}};
  for (const auto& [number, locale, text] : cases) EXPECT_EQ(NumberLocalization::localize(number, locale), text);
  EXPECT_EQ(NumberLocalization::localize("9007199254740993", "en-us"), "9,007,199,254,740,993");
  const auto warnings =
      Logging::capture([] { EXPECT_EQ(NumberLocalization::localize(4120, "zh-qxm"), "4,120"); }).warnings;
  EXPECT_EQ(warnings, std::vector<std::string>{"Warning: Locale not found: 'zh-qxm', reverting to 'en-us' instead."});
}

}  // namespace
