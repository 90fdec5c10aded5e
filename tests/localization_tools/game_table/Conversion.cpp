#include "localization_tools/game_table/Conversion.h"

#include <gtest/gtest.h>

namespace {

using namespace localization_tools;

const LanguageTable LANGUAGES = {
    {"en", {"English", "en_us"}}, {"es", {"Spanish", "es_es"}}, {"ru", {"Russian", "ru_ru"}}};

TEST(Conversion, KeepsWhatThePlatformSupportsAndNamesTheRest) {
  const LanguageSet game = {"en", "es"};
  const ConversionInfo info = KvrEntriesToWebEntries(
      {{"K1", "Hi", "C", "E", {{"ES", "Hola"}, {"Klingon", "nuqneH"}, {"ru", "Привет"}}}, {"K2", "Bye", "", "", {}}},
      LANGUAGES, &game);
  EXPECT_EQ(info.entries,
            (std::vector<WebEntry>{{"K1", "Hi", "C", "E", {{"es", "Hola"}, {"ru", "Привет"}}}, {"K2", "Bye", ""}}));
  EXPECT_EQ(info.summary.totalRows, 2);
  EXPECT_EQ(info.summary.totalTranslations, 2);
  EXPECT_EQ(info.summary.supportedLocales, "es, ru");
  EXPECT_EQ(info.summary.unsupportedLocales, "Klingon");
  EXPECT_EQ(info.summary.newLanguages, "ru");
  EXPECT_EQ(info.summary.newLanguagesSet, LanguageSet{"ru"});
  EXPECT_EQ(KvrEntriesToWebEntries({{"K", "S", "", "", {{"ru", "x"}}}}, LANGUAGES).summary.newLanguages, "");
}

TEST(Conversion, GivesTextsPlainLineEndsButIdentitiesTheirOwn) {
  EXPECT_EQ(KvrEntriesToWebEntries({{"K", "a\r\nb", "", "\r\n\r1", {{"es", "\n\n2\r"}}}}, LANGUAGES).entries,
            (std::vector<WebEntry>{{"K", "a\r\nb", "", "\n\n1", {{"es", "\n\n2\n"}}}}));
}

TEST(Conversion, ReadsTheServicesRows) {
  std::vector<KvrEntry> entries = {{"Before", "", "", "", {}}};
  AddWebEntriesToKvrEntries(Json::parse(R"([
      {"identifier": {"key": "K", "source": "S", "context": "C"}, "metadata": {"example": "E"}, "delete": true,
       "translations": [{"locale": "es", "translationText": "uno"}, {"locale": "de"}, {"locale": "es", "translationText": "dos"}]},
      {"identifier": {"source": null}, "metadata": null}])"),
                            entries);
  EXPECT_EQ(entries,
            (std::vector<KvrEntry>{
                {"Before", "", "", "", {}}, {"K", "S", "C", "E", {{"de", ""}, {"es", "dos"}}}, {"", "", "", "", {}}}));

  const auto problemOf = [](const char* rows) {
    std::vector<KvrEntry> ignored;
    try {
      AddWebEntriesToKvrEntries(Json::parse(rows), ignored);
    } catch (const Failure& failure) {
      return std::string(failure.what());
    }
    return std::string("none");
  };
  EXPECT_EQ(problemOf("7"), "Wrongly formatted web table.");
  EXPECT_EQ(problemOf(R"([{"metadata": {}}])"), "Wrongly formatted web table.");
  EXPECT_EQ(problemOf(R"([{"identifier": {}, "translations": [{"translationText": "x"}]}])"),
            "Web table contained translation with no locale");
}

}  // namespace
