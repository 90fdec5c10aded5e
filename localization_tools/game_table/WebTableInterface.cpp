#include "localization_tools/game_table/WebTableInterface.h"

#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/http/PageCursor.h"
#include "engine/Background.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/game_table/Urls.h"

namespace localization_tools {

namespace {

constexpr int BAD_REQUEST = 400;
constexpr int CODE_INVALID_GAME_ID = 14;
constexpr int CODE_PERMISSIONS = 28;
constexpr int MOST_PAGES = 100'000;             // of a table
constexpr std::size_t LARGEST_PAGE = 64 << 20;  // long texts in many languages
constexpr std::size_t MOST_CHUNKS_AT_ONCE = 6;  // more would only wait for each other

class Unanswered : public Failure {  // by any server
  using Failure::Failure;
};
bool isUnanswered(const Result<Done>& upload) {
  try {
    upload.unwrap();
  } catch (const Unanswered&) {
    return true;
  } catch (const Failure&) {  // told by the upload
  }
  return false;
}

int limitOf(double limit, int otherwise) { return limit >= 1 ? static_cast<int>(std::min(limit, 1e9)) : otherwise; }

void warn(const std::string& text) { engine::current().warn(text); }

void requirePublished(UniverseId gameId) {
  if (!isPublished(gameId)) throw Failure("GameId non-positive");
}

bool rolesGivePermission(const Json& roles) {
  return std::any_of(roles.items().begin(), roles.items().end(),
                     [](const Json& role) { return role == Json("owner") || role == Json("translator"); });
}

}  // namespace

struct WebTableInterface::Answer {
  std::optional<std::string> trouble;  // no server answered
  int status = 0;
  std::string text;
  Json body;  // null: none, or not JSON

  bool isRefused() const { return status >= BAD_REQUEST; }

  // The rejection of a request whose errors carry a message, which is printed.
  void check(const std::string& failure) const {
    if (trouble) throw Failure(failure);
    if (!isRefused()) return;
    if (const auto message = body["message"].text()) warn(*message);
    throw Failure(failure + " (See Output)");
  }
};

WebTableInterface::WebTableInterface(std::int64_t forgewellUserId)
    : _forgewellUserId(forgewellUserId),
      _internationalization(Urls::GetGameInternationalizationUrlFromBaseUrl(Urls::GetSiteUrl())),
      _tables(Urls::GetLocalizationTablesFromBaseUrl(Urls::GetSiteUrl()) + "v1/localization-table/tables/"),
      _roles(Urls::GetTranslationRolesUrlFromBaseUrl(Urls::GetSiteUrl())),
      _locale(Urls::GetLocaleUrlFromBaseUrl(Urls::GetSiteUrl())),
      _maxRows(limitOf(flags::LocalizationTableUploadRowMax(), 50)),
      _maxTranslations(limitOf(flags::LocalizationTableUploadTranslationMax(), 250)) {}

Promise<Shared<WebTableInterface::Answer>> WebTableInterface::ask(std::string method, std::string url,
                                                                  std::string body) {
  HttpOptions options{.Url = std::move(url),
                      .Method = std::move(method),
                      .Body = std::move(body),
                      .CachePolicy = "None",
                      .RequestType = "Localization",
                      .largestReply = LARGEST_PAGE,
                      .authenticated = true};
  if (!options.Body.empty()) options.Headers["Content-Type"] = "application/json";
  Answer answer;
  try {
    const Shared<HttpReply> reply = co_await engine::current().web().reply(std::move(options));
    answer.status = reply->StatusCode;
    answer.text = reply->Body;
  } catch (const HttpFailure& failure) {
    answer.trouble = failure.what();
    co_return share(std::move(answer));
  }
  try {
    answer.body = Json::parse(answer.text);
  } catch (const JsonError&) {  // counts as no body
  }
  co_return share(std::move(answer));
}

Promise<std::string> WebTableInterface::tableIdOf(UniverseId gameId) {
  if (gameId == _currentGameId && !_currentTableId.empty()) co_return _currentTableId;

  const Json table =
      Json::record({{"name", "MyLocalizationTable"}, {"ownerType", "User"}, {"ownerId", _forgewellUserId}});
  const auto answer = co_await ask(
      "POST", _internationalization + "v1/autolocalization/games/" + gameId + "/autolocalizationtable", table.dump());
  if (answer->trouble) {
    warn("Creating game table HTTP error: " + *answer->trouble);
    throw Failure("Failed to create game table");
  }
  if (answer->isRefused()) {
    const Json::List& errors = answer->body["errors"].items();
    if (errors.empty()) {
      warn("Get/Create Table status code: " + std::to_string(answer->status));
      throw Failure("Game table download failed");
    }
    for (const Json& error : errors) {
      const auto code = error["code"].integer();
      if (code == CODE_INVALID_GAME_ID || code == CODE_PERMISSIONS) throw Failure("User cannot access game");
      if (const auto message = error["message"].text()) warn(*message);
    }
    throw Failure("Game table download failed (See Output)");
  }
  if (answer->body.isNull()) throw Failure("Create request returned invalid JSON");
  const auto tableId = answer->body["autoLocalizationTableId"].id();
  if (!tableId || tableId->empty()) throw Failure("Create request returned no tableId");
  _currentGameId = gameId;
  _currentTableId = *tableId;
  co_return *tableId;
}

Promise<Shared<engine::LocalizationTable>> WebTableInterface::DownloadGameTable(UniverseId gameId) {
  const std::string tableId = co_await tableIdOf(gameId);
  std::vector<KvrEntry> entries;
  Json last;
  PageCursor cursor(MOST_PAGES);
  while (!cursor.isAtEnd()) {
    const auto answer = co_await ask(
        "GET", _tables + encodeUri(tableId) + "/entries?cursor=" + encodeUri(cursor.text()) + "&gameId=" + gameId);
    if (answer->trouble || answer->isRefused()) {
      warn("Downloading a page of the table failed with status code: " + std::to_string(answer->status) +
           ", body: " + answer->trouble.value_or(answer->text));
      throw Failure("Download failed");
    }
    if (answer->body.isNull()) throw Failure("Downloaded table failed to decode");
    const Json& data = answer->body["data"];
    if (data.isNull()) throw Failure("Table download format error");
    const bool hasNews = data != last;
    if (hasNews) AddWebEntriesToKvrEntries(data, entries);
    cursor = cursor.after(answer->body["nextPageCursor"].id().value_or(""), hasNews);
    last = data;
  }
  if (cursor.isCutOff()) throw Failure("Table download format error");
  try {
    co_return engine::current().host().tool.makeTable(std::move(entries));
  } catch (const Failure& refused) {
    warn(refused.what());
    throw Failure("Game table download failed (See Output)");
  }
}

Promise<Done> WebTableInterface::CheckTableAvailability(UniverseId gameId) {
  if (gameId == _currentGameId && !_currentTableId.empty()) co_return Done{};
  requirePublished(gameId);
  const auto answer =
      co_await ask("GET", _roles + "v1/game-localization-roles/games/" + gameId + "/current-user/roles");
  if (answer->trouble || answer->isRefused()) throw Failure("Permissions request for cloud table failed");
  if (!rolesGivePermission(answer->body["data"])) {
    throw Failure("Current user does not have permission to edit cloud table");
  }
  co_return Done{};
}

Promise<Done> WebTableInterface::UploadPatch(UniverseId gameId, Shared<PatchInfo> patchInfo) {
  if (!patchInfo->summary.newLanguagesSet.empty()) {
    co_await AddLanguageToGameId(gameId, patchInfo->summary.newLanguagesSet);
  }

  const auto chunks =
      co_await engine::inBackground([patchInfo, maxRows = _maxRows, maxTranslations = _maxTranslations] {
        std::vector<std::string> bodies;
        for (const Patch& chunk : SplitByLimits(patchInfo->patch, maxRows, maxTranslations)) {
          bodies.push_back(toJson(chunk));
        }
        return share(std::move(bodies));
      });
  const std::string url = _tables + co_await tableIdOf(gameId) + "?gameId=" + gameId;
  std::vector<Promise<Done>> uploads;
  for (const std::string& chunk : *chunks) {
    const std::size_t sent = uploads.size();
    if (sent >= MOST_CHUNKS_AT_ONCE && isUnanswered(co_await uploads[sent - MOST_CHUNKS_AT_ONCE].outcome()) &&
        isUnanswered(co_await uploads[sent - MOST_CHUNKS_AT_ONCE + 1].outcome()))
      break;  // the others would take as long to fail
    uploads.push_back(uploadChunk(url, chunk));
  }
  const auto all = Promise<Done>::all(uploads);
  for (const Promise<Done>& upload : uploads) {  // none may arrive after what the creator uploads next
    try {
      co_await upload;
    } catch (const Failure&) {  // the first one is told below
    }
  }
  co_await all;
  co_return Done{};
}

Promise<Done> WebTableInterface::uploadChunk(std::string url, std::string chunk) {
  const auto answer = co_await ask("PATCH", std::move(url), std::move(chunk));
  if (answer->trouble) {
    warn("Uploading table failed with HTTP error: " + *answer->trouble);
    throw Unanswered("Upload failed (See Output)");
  }
  if (answer->isRefused()) {
    warn("Uploading table failed with status code: " + std::to_string(answer->status));
    const auto message = answer->body["message"].text();
    if (!message) throw Failure("Upload failed");
    warn(*message);
    throw Failure("Upload failed (See Output)");
  }
  co_return Done{};
}

Promise<Done> WebTableInterface::AddLanguageToGameId(UniverseId gameId, LanguageSet languages) {
  Json::List added;
  for (const std::string& language : languages) {
    added.push_back(Json::record({{"languageCodeType", "Language"}, {"languageCode", language}, {"delete", false}}));
  }
  const auto answer = co_await ask("PATCH", _internationalization + "v1/supported-languages/games/" + gameId,
                                   Json(std::move(added)).dump());
  if (answer->trouble) {
    warn("Adding languages to the game failed with HTTP error: " + *answer->trouble);
    throw Failure("Failed to add supported languages");
  }
  // The texts are stored whether or not the game lists their language, so the upload goes on.
  if (answer->isRefused()) {
    warn("Adding languages to the game failed with status code: " + std::to_string(answer->status));
  }
  co_return Done{};
}

Promise<Shared<LanguageTable>> WebTableInterface::GetAllSupportedLanguages() {
  const std::string failure = "Failed to request list of all supported languages";
  const auto answer = co_await ask("GET", _locale + "v1/locales");
  answer->check(failure);
  if (!answer->body["data"].isList()) throw Failure(failure);
  LanguageTable languages;
  for (const Json& item : answer->body["data"].items()) {
    const Json& locale = item["locale"];
    const auto code = locale["language"]["languageCode"].text();
    if (!code) continue;
    languages[lowered(*code)] = {locale["language"]["name"].text().value_or(""), locale["locale"].text().value_or("")};
  }
  co_return share(std::move(languages));
}

Promise<Shared<LanguageSet>> WebTableInterface::GetGameSupportedLanguages(UniverseId gameId) {
  const std::string failure = "Failed to get list of game supported languages";
  requirePublished(gameId);
  const auto answer = co_await ask("GET", _internationalization + "v1/supported-languages/games/" + gameId);
  answer->check(failure);
  if (!answer->body["data"].isList()) throw Failure(failure);
  LanguageSet languages;
  for (const Json& item : answer->body["data"].items()) {
    if (const auto code = item["languageCode"].text()) languages.insert(lowered(*code));
  }
  co_return share(std::move(languages));
}

void WebTableInterface::RequestAssetGeneration(UniverseId gameId) {
  if (!isPublished(gameId)) return;
  engine::current()
      .web()
      .request({.Url = _internationalization + "v1/localizationtable/games/" + gameId + "/assets-generation-request",
                .Method = "POST",
                .Body = Json::record().dump(),
                .CachePolicy = "None",
                .Headers = {{"Accept", "application/json"}},
                .RequestType = "Localization",
                .authenticated = true})
      .start([](bool, const HttpReply&) {});
}

}  // namespace localization_tools
