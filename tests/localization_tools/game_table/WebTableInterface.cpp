#include "localization_tools/game_table/WebTableInterface.h"

#include <gmock/gmock.h>

#include "engine/Rig.h"
#include "localization_tools/game_table/GameTableMain.h"
#include "localization_tools/game_table/Urls.h"
#include "site/Site.h"

namespace {

using namespace localization_tools;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

const std::string CREATE = "*/autolocalizationtable";
const std::string ENTRIES = "*/entries?cursor=*";
const std::string CHUNK = "*/tables/*?gameId=*";

struct Cloud {
  Rig rig;
  WebTableInterface web{1001};

  template <class T>
  std::string outcome(const Promise<T>& work) {
    const auto result = std::make_shared<std::string>("still runs");
    work.andThen([result](const T&) { *result = "done"; });
    work.catch_([result](const std::exception_ptr& error) { *result = messageOf(error); });
    rig.settle();
    return *result;
  }
  std::vector<std::string> sent() const {
    std::vector<std::string> lines;
    for (const engine::WebRequest& request : rig.requests()) lines.push_back(request.method + " " + request.url);
    return lines;
  }
};

TEST(WebTableInterface, DownloadsPageByPageAndKeepsTheTablesId) {
  Cloud cloud;
  const auto page = [](const std::string& key, const std::string& cursor) {
    return httpReply(200, R"({"data": [{"identifier": {"key": ")" + key + R"("}}], "nextPageCursor": )" + cursor + "}");
  };
  cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": "a/b"})");
  cloud.rig.answer("GET", ENTRIES, {page("A", "\"1 2\""), page("B", "\"1 2\""), page("C", "\"\"")});
  std::vector<std::string> keys;
  cloud.web.DownloadGameTable("7").andThen([&](const Shared<engine::LocalizationTable>& table) {
    for (const KvrEntry& entry : table->entries) keys.push_back(entry.Key);
  });
  cloud.rig.settle();
  EXPECT_THAT(keys, ElementsAre("A", "B", "C"));
  const std::string tables =
      "GET https://localizationtables.kivora.example/v1/localization-table/tables/a%2Fb/entries?cursor=";
  EXPECT_THAT(cloud.sent(),
              ElementsAre("POST https://gameinternationalization.kivora.example/v1/autolocalization/games/7/"
                          "autolocalizationtable",
                          tables + "&gameId=7", tables + "1%202&gameId=7", tables + "1%202&gameId=7"));
  EXPECT_EQ(cloud.rig.requests()[0].body, R"({"name":"MyLocalizationTable","ownerType":"User","ownerId":1001})");

  EXPECT_EQ(cloud.outcome(cloud.web.CheckTableAvailability("7")), "done");  // known without asking
  EXPECT_THAT(cloud.sent(), SizeIs(4));
  EXPECT_EQ(cloud.outcome(cloud.web.DownloadGameTable("7")), "done");
  EXPECT_THAT(cloud.sent(), SizeIs(5));
  EXPECT_EQ(cloud.outcome(cloud.web.DownloadGameTable("8")), "done");
  EXPECT_THAT(cloud.sent()[5], HasSubstr("games/8/"));
}

TEST(WebTableInterface, AServiceThatRepeatsItsLastPageHasNoMore) {
  Cloud cloud;
  cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": 5})");
  cloud.rig.answer("GET", ENTRIES, 200, R"({"data": [{"identifier": {"key": "A"}}], "nextPageCursor": "x"})");
  std::size_t entries = 0;
  cloud.web.DownloadGameTable("7").andThen(
      [&](const Shared<engine::LocalizationTable>& table) { entries = table->entries.size(); });
  cloud.rig.settle();
  EXPECT_EQ(entries, 1u);
}

TEST(WebTableInterface, ATableMayHaveThousandsOfPages) {
  constexpr int PAGES = 2500;
  Cloud cloud;
  cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": 5})");
  std::vector<HttpReply> pages;
  for (int page = 1; page <= PAGES; ++page) {
    const std::string key = std::to_string(page), next = page < PAGES ? key : "";
    pages.push_back(
        httpReply(200, R"({"data": [{"identifier": {"key": ")" + key + R"("}}], "nextPageCursor": ")" + next + "\"}"));
  }
  cloud.rig.answer("GET", ENTRIES, std::move(pages));
  std::size_t entries = 0;
  cloud.web.DownloadGameTable("7").andThen(
      [&](const Shared<engine::LocalizationTable>& table) { entries = table->entries.size(); });
  for (int i = 0; i < PAGES && entries == 0; ++i) cloud.rig.settle();
  EXPECT_EQ(entries, std::size_t(PAGES));
}

TEST(WebTableInterface, ADownloadFailsInWords) {
  const std::string table = R"({"autoLocalizationTableId": 5})";
  struct Case {
    int createStatus;  // 0: no server answers
    std::string create;
    int pageStatus;
    std::string page, expected;
    std::vector<std::string> warnings = {};
  };
  const Case cases[] = {
      {0, "", 0, "", "Failed to create game table", {"Creating game table HTTP error: Could not connect"}},
      {403, R"({"errors": [{"code": 1, "message": "Odd"}, {"code": 28}]})", 0, "", "User cannot access game", {"Odd"}},
      {400, R"({"errors": [{"code": 14}]})", 0, "", "User cannot access game"},
      {400,
       R"({"errors": [{"code": 1, "message": "Odd"}]})",
       0,
       "",
       "Game table download failed (See Output)",
       {"Odd"}},
      {500, "", 0, "", "Game table download failed", {"Get/Create Table status code: 500"}},
      {200, "{", 0, "", "Create request returned invalid JSON"},
      {200, "{}", 0, "", "Create request returned no tableId"},
      {200,
       table,
       404,
       "gone",
       "Download failed",
       {"Downloading a page of the table failed with status code: 404, body: gone"}},
      {200, table, 200, "", "Downloaded table failed to decode"},
      {200, table, 200, "{}", "Table download format error"},
      {200, table, 200, R"({"data": 5})", "Wrongly formatted web table."},
  };
  for (const Case& item : cases) {
    Cloud cloud;
    if (item.createStatus == 0) {
      cloud.rig.fail("POST", CREATE);
    } else {
      cloud.rig.answer("POST", CREATE, item.createStatus, item.create);
    }
    cloud.rig.answer("GET", ENTRIES, item.pageStatus, item.page);
    EXPECT_EQ(cloud.outcome(cloud.web.DownloadGameTable("7")), item.expected);
    EXPECT_EQ(cloud.rig.warnings(), item.warnings);
  }

  Cloud cloud;
  cloud.rig.answer("POST", CREATE, 200, table);
  cloud.rig.answer("GET", ENTRIES, 200, R"({"data": []})");
  cloud.rig.host().refusals.refuse("tool.table");
  EXPECT_EQ(cloud.outcome(cloud.web.DownloadGameTable("7")), "Game table download failed (See Output)");
  EXPECT_THAT(cloud.rig.warnings(), SizeIs(1));
}

Shared<PatchInfo> rows(int count, LanguageSet newLanguages = {}) {
  PatchInfo info;
  info.patch.name = "MyLocalizationTable";
  for (int i = 0; i < count; ++i) info.patch.entries.push_back({std::to_string(i), "", "", "", {{"es", "x"}}});
  info.summary.newLanguagesSet = std::move(newLanguages);
  return share(std::move(info));
}

TEST(WebTableInterface, UploadsInChunksThatAreOnTheirWayTogether) {
  Cloud cloud;
  cloud.rig.answer("PATCH", "*/supported-languages/games/7", 500, "");  // does not stop the upload
  cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": "t"})");
  const auto release = cloud.rig.hold("PATCH", CHUNK, httpReply(200, "{}"));
  EXPECT_EQ(cloud.outcome(cloud.web.UploadPatch("7", rows(120, {"de", "fr"}))), "still runs");
  EXPECT_EQ(cloud.rig.requests()[0].body, R"([{"languageCodeType":"Language","languageCode":"de","delete":false},)"
                                          R"({"languageCodeType":"Language","languageCode":"fr","delete":false}])");
  std::vector<std::size_t> sizes;
  for (const engine::WebRequest& request : cloud.rig.requests()) {
    if (request.method == "PATCH" && request.url.ends_with("tables/t?gameId=7")) {
      sizes.push_back(Json::parse(request.body)["entries"].items().size());
    }
  }
  EXPECT_THAT(sizes, ElementsAre(50, 50, 20));
  EXPECT_THAT(cloud.rig.warnings(), ElementsAre("Adding languages to the game failed with status code: 500"));

  const std::size_t before = cloud.sent().size();
  EXPECT_EQ(cloud.outcome(cloud.web.UploadPatch("7", rows(0))), "done");
  EXPECT_EQ(cloud.sent().size(), before);
}

TEST(WebTableInterface, AnUploadFailsInWordsAndAsksForNothingMore) {
  struct Case {
    int status;  // 0: no server answers
    std::string body, expected;
    std::vector<std::string> warnings;
  };
  const Case cases[] = {
      {0, "", "Upload failed (See Output)", {"Uploading table failed with HTTP error: Could not connect"}},
      {400,
       R"({"message": "Too long"})",
       "Upload failed (See Output)",
       {"Uploading table failed with status code: 400", "Too long"}},
      {400, "oops", "Upload failed", {"Uploading table failed with status code: 400"}},
  };
  for (const Case& item : cases) {
    Cloud cloud;
    cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": "t"})");
    if (item.status == 0) {
      cloud.rig.fail("PATCH", CHUNK);
    } else {
      cloud.rig.answer("PATCH", CHUNK, item.status, item.body);
    }
    EXPECT_EQ(cloud.outcome(cloud.web.UploadPatch("7", rows(1))), item.expected);
    EXPECT_EQ(cloud.rig.warnings(), item.warnings);
  }
  {
    Cloud cloud;
    cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": "t"})");
    const auto release = cloud.rig.hold("PATCH", CHUNK, httpReply(200, "{}"));
    cloud.rig.answer("PATCH", CHUNK, {httpReply(400, "")}, 1);  // the first of two chunks
    std::string said;
    cloud.web.UploadPatch("7", rows(60)).catch_([&](const std::exception_ptr& error) { said = messageOf(error); });
    cloud.rig.settle();
    EXPECT_EQ(said, "");
    release();
    cloud.rig.settle();
    EXPECT_EQ(said, "Upload failed");
  }
  Cloud cloud;
  cloud.rig.fail("PATCH", "*/supported-languages/games/7");
  EXPECT_EQ(cloud.outcome(cloud.web.UploadPatch("7", rows(1, {"de"}))), "Failed to add supported languages");
  EXPECT_THAT(cloud.sent(), SizeIs(1));
  EXPECT_THAT(cloud.rig.warnings(),
              ElementsAre("Adding languages to the game failed with HTTP error: Could not connect"));
}

TEST(WebTableInterface, ALargeUploadEndsOnceNobodyAnswers) {
  const HttpReply stored = httpReply(200, "{}"), refused = httpReply(400, "{}"),
                  lost = httpReply(HttpProblem::TimedOut);
  const std::pair<std::vector<HttpReply>, int> cases[] = {{{lost}, 6}, {{lost, stored}, 20}, {{refused, stored}, 20}};
  for (const auto& [replies, parts] : cases) {
    Cloud cloud;
    cloud.rig.answer("POST", CREATE, 200, R"({"autoLocalizationTableId": "t"})");
    cloud.rig.answer("PATCH", CHUNK, replies);
    EXPECT_THAT(cloud.outcome(cloud.web.UploadPatch("7", rows(1000))), testing::StartsWith("Upload failed"));
    EXPECT_EQ(std::ranges::count(cloud.rig.requests(), "PATCH", &engine::WebRequest::method), parts);
  }
}

TEST(WebTableInterface, KnowsWhoMayEditATable) {
  struct Case {
    int status;
    std::string body, expected;
  };
  const std::string denied = "Current user does not have permission to edit cloud table";
  for (const Case& item : {Case{200, R"({"data": ["tester", "translator"]})", "done"},
                           {200, R"({"data": ["owner"]})", "done"},
                           {200, R"({"data": ["tester", 5]})", denied},
                           {200, "{}", denied},
                           {403, "", "Permissions request for cloud table failed"}}) {
    Cloud cloud;
    cloud.rig.answer("GET", "*/games/7/current-user/roles", item.status, item.body);
    EXPECT_EQ(cloud.outcome(cloud.web.CheckTableAvailability("7")), item.expected);
  }
  Cloud cloud;
  EXPECT_EQ(cloud.outcome(cloud.web.CheckTableAvailability("0")), "GameId non-positive");
  EXPECT_EQ(cloud.outcome(cloud.web.GetGameSupportedLanguages("-1")), "GameId non-positive");
  cloud.web.RequestAssetGeneration("0");
  cloud.rig.settle();
  EXPECT_THAT(cloud.sent(), IsEmpty());
}

TEST(WebTableInterface, ReadsTheLanguages) {
  Cloud cloud;
  cloud.rig.answer("GET", "*/v1/locales",
                   {httpReply(200, R"({"data": [
      {"locale": {"locale": "en_us", "language": {"name": "English", "languageCode": "EN"}}}, {"locale": null}]})"),
                    httpReply(200, "{}"), httpReply(500, R"({"message": "Tired"})")});
  Shared<LanguageTable> languages;
  cloud.web.GetAllSupportedLanguages().andThen([&](const Shared<LanguageTable>& table) { languages = table; });
  cloud.rig.settle();
  ASSERT_TRUE(languages);
  EXPECT_EQ(*languages, (LanguageTable{{"en", {"English", "en_us"}}}));
  EXPECT_EQ(cloud.outcome(cloud.web.GetAllSupportedLanguages()), "Failed to request list of all supported languages");
  EXPECT_EQ(cloud.outcome(cloud.web.GetAllSupportedLanguages()),
            "Failed to request list of all supported languages (See Output)");
  EXPECT_THAT(cloud.rig.warnings(), ElementsAre("Tired"));
}

TEST(GameTableMain, ComparesWithTheCloudTableAndUploadsTheDifference) {
  site::Site site;
  Rig rig({.site = site.responder()});
  GameTableMain tables(1001);
  const auto table = [](std::map<std::string, std::string> values) {
    return share(engine::LocalizationTable{{{"Menu.Play", "Play", "", "", std::move(values)}}});
  };
  const auto compute = [&](const Shared<engine::LocalizationTable>& wanted, bool replaces) {
    Shared<PatchInfo> info;
    (replaces ? tables.ComputeReplacePatch("3001", wanted) : tables.ComputeUpdatePatch("3001", wanted))
        .andThen([&](const Shared<PatchInfo>& computed) { info = computed; });
    rig.settle();
    return info;
  };
  const auto wanted = table({{"de", "Los!"}, {"fr", "Jouer"}, {"Elvish", "x"}});
  const Shared<PatchInfo> update = compute(wanted, false);
  ASSERT_TRUE(update);
  EXPECT_EQ(update->numChangedTranslations, 1);
  EXPECT_EQ(update->numAddedTranslations, 1);
  EXPECT_EQ(update->numRemovedEntries, 0);
  EXPECT_EQ(update->summary.newLanguages, "fr");
  EXPECT_EQ(update->summary.unsupportedLocales, "Elvish");

  const Shared<PatchInfo> replace = compute(wanted, true);
  ASSERT_TRUE(replace);
  EXPECT_EQ(replace->numRemovedEntries, 3);
  tables.web.UploadPatch("3001", replace).andThen([](const Done&) {});
  rig.settle();
  const Shared<PatchInfo> again = compute(wanted, true);
  ASSERT_TRUE(again);
  EXPECT_THAT(again->patch.entries, IsEmpty());
  EXPECT_EQ(again->summary.newLanguages, "");
}

TEST(Urls, ComeFromTheSitesAddress) {
  const auto url = [](const std::string& base, std::map<std::string, std::string> settings) {
    const Rig rig({.settings = std::move(settings)});
    return Urls::GetLocaleUrlFromBaseUrl(base);
  };
  for (const std::string fix : {"false", "true"}) {
    EXPECT_EQ(url("https://www.kivora.example/", {{"LocalizationToolsBaseUrlFixEnabled", fix}}),
              "https://locale.kivora.example/");
    EXPECT_EQ(url("http://kivora.example/x/", {{"LocalizationToolsBaseUrlFixEnabled", fix}}),
              "https://locale.kivora.example/x/");
    EXPECT_EQ(url("http://www.kivora.localhost:8080/", {{"LocalizationToolsBaseUrlFixEnabled", fix}}),
              "http://locale.kivora.localhost:8080/");
  }
  EXPECT_EQ(url("http://m.kivora.example/", {}), "https://locale.kivora.example/");
  EXPECT_EQ(url("https://www.test.example/", {{"LocalizationToolsSiteHosts", "kivora.example,test."}}),
            "https://locale.test.example/");
  EXPECT_EQ(url("https://www.other.example/", {{"LocalizationToolsSiteHosts", "kivora.example"}}),
            "https://www.other.example/");
}

}  // namespace
