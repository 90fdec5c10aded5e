#include <memory>
#include <set>
#include <tuple>

#include "site/Site.h"

namespace site {

namespace {

constexpr std::size_t PAGE = 250;  // rows

using Identity = std::tuple<std::string, std::string, std::string>;  // key, source, context

struct Row {
  std::string example;
  std::map<std::string, std::string> translations;  // by language
};

struct GameTable {
  std::set<std::string> languages{"en"};
  std::map<Identity, Row> rows;
};

struct Tables {
  std::map<UniverseId, GameTable> byGame;  // whose id is its table's too
  std::map<UniverseId, std::set<UserId>> translators;
};

struct Locale {
  const char* code;
  const char* name;
  const char* language;
};
constexpr Locale LOCALES[] = {
    {"en_us", "English", "en"},
    {"es_es", "Spanish", "es"},
    {"de_de", "German", "de"},
    {"fr_fr", "French", "fr"},
    {"it_it", "Italian", "it"},
    {"pt_br", "Portuguese", "pt"},
    {"ja_jp", "Japanese", "ja"},
    {"ko_kr", "Korean", "ko"},
    {"zh_cn", "Chinese (Simplified)", "zh-hans"},
    {"zh_tw", "Chinese (Traditional)", "zh-hant"},
    {"ru_ru", "Russian", "ru"},
    {"pl_pl", "Polish", "pl"},
    {"id_id", "Indonesian", "id"},
    {"tr_tr", "Turkish", "tr"},
    {"vi_vn", "Vietnamese", "vi"},
};

Tables startingTables() {
  Tables tables;
  tables.translators["3001"] = {"1001"};
  GameTable& table = tables.byGame["3001"];
  table.languages = {"en", "es", "de"};
  table.rows = {
      {{"Menu.Play", "Play", ""}, {"The large button of the main menu", {{"es", "Jugar"}, {"de", "Spielen"}}}},
      {{"Menu.Settings", "Settings", ""}, {"", {{"es", "Ajustes"}, {"de", "Einstellungen"}}}},
      {{"Keeper.Greeting", "Keep the light burning, {name}!", "Dialogs/Keeper"},
       {"Keep the light burning, Mira!",
        {{"es", "¡Mantén la luz encendida, {name}!"}, {"de", "Halte das Licht am Brennen, {name}!"}}}},
      {{"", "The storm is coming.", "Dialogs/Radio"}, {"", {{"es", "Se acerca la tormenta."}}}},
  };
  return tables;
}

Json toJson(const Identity& identity, const Row& row) {
  Json::List translations;
  for (const auto& [locale, text] : row.translations) {
    translations.push_back(Json::record({{"locale", locale}, {"translationText", text}}));
  }
  const auto& [key, source, context] = identity;
  return Json::record({{"identifier", Json::record({{"key", key}, {"source", source}, {"context", context}})},
                       {"metadata", Json::record({{"example", row.example}})},
                       {"translations", std::move(translations)}});
}

void change(GameTable& table, const Json& entry) {
  const Json& identifier = entry["identifier"];
  const Identity identity{identifier["key"].text().value_or(""), identifier["source"].text().value_or(""),
                          identifier["context"].text().value_or("")};
  if (entry["delete"] == Json(true)) {
    table.rows.erase(identity);
    return;
  }
  Row& row = table.rows[identity];
  row.example = entry["metadata"]["example"].text().value_or("");
  for (const Json& translation : entry["translations"].items()) {
    const std::string locale = translation["locale"].text().value_or("");
    if (translation["delete"] == Json(true)) {
      row.translations.erase(locale);
    } else {
      row.translations[locale] = translation["translationText"].text().value_or("");
    }
  }
}

// The translations of games: who may edit them, their languages, and one table for each.
const Service LOCALIZATION = [](Site& site) {
  const auto tables = std::make_shared<Tables>(startingTables());
  const auto mayEdit = [tables, &world = site.world](const UniverseId& gameId) {
    return tables->translators[gameId].contains(world.userId);
  };
  const auto refused = [](int code, std::string_view message) {
    return Reply(403, Json::record({{"errors", Json::List{Json::record({{"code", code}, {"message", message}})}}}));
  };

  site.on("GET", "locale", "v1/locales", [](const Call&) -> Reply {
    Json::List data;
    for (const Locale& locale : LOCALES) {
      const Json language = Json::record({{"name", locale.name}, {"languageCode", locale.language}});
      data.push_back(Json::record({{"locale", Json::record({{"locale", locale.code}, {"language", language}})}}));
    }
    return dataOf(std::move(data));
  });

  site.on("GET", "translationroles", "v1/game-localization-roles/games/{gameId}/current-user/roles",
          [mayEdit](const Call& call) -> Reply {
            return Json::record({{"data", mayEdit(call["gameId"]) ? Json::List{"translator"} : Json::List{}}});
          });

  site.on("GET", "gameinternationalization", "v1/supported-languages/games/{gameId}",
          [tables](const Call& call) -> Reply {
            Json::List data;
            for (const std::string& language : tables->byGame[call["gameId"]].languages) {
              data.push_back(Json::record({{"languageCode", language}}));
            }
            return dataOf(std::move(data));
          });
  site.on("PATCH", "gameinternationalization", "v1/supported-languages/games/{gameId}",
          [tables, mayEdit, refused](const Call& call) -> Reply {
            if (!mayEdit(call["gameId"])) return refused(28, "You cannot edit this game.");
            for (const Json& language : call.json().items()) {
              tables->byGame[call["gameId"]].languages.insert(language["languageCode"].text().value_or(""));
            }
            return Json::record();
          });

  site.on("POST", "gameinternationalization", "v1/autolocalization/games/{gameId}/autolocalizationtable",
          [mayEdit, refused](const Call& call) -> Reply {
            if (!mayEdit(call["gameId"])) return refused(28, "You cannot edit this game.");
            return Json::record({{"autoLocalizationTableId", call["gameId"]}});
          });
  site.on("POST", "gameinternationalization", "v1/localizationtable/games/{gameId}/assets-generation-request",
          [](const Call&) -> Reply { return Json::record(); });

  site.on("GET", "localizationtables", "v1/localization-table/tables/{tableId}/entries",
          [tables, mayEdit, refused](const Call& call) -> Reply {
            if (!mayEdit(call["tableId"])) return refused(28, "You cannot edit this game.");
            const std::map<Identity, Row>& rows = tables->byGame[call["tableId"]].rows;
            const std::size_t first = std::min(toNumber<std::size_t>(call["cursor"]).value_or(0), rows.size());
            const std::size_t last = std::min(first + PAGE, rows.size());
            Json::List data;
            auto row = std::next(rows.begin(), static_cast<std::ptrdiff_t>(first));
            for (std::size_t i = first; i < last; ++i, ++row) data.push_back(toJson(row->first, row->second));
            return Json::record({{"data", std::move(data)},
                                 {"nextPageCursor", last < rows.size() ? Json(std::to_string(last)) : Json()}});
          });
  site.on("PATCH", "localizationtables", "v1/localization-table/tables/{tableId}",
          [tables, mayEdit, refused](const Call& call) -> Reply {
            if (!mayEdit(call["tableId"])) return refused(28, "You cannot edit this game.");
            const Json patch = call.json();
            for (const Json& entry : patch["entries"].items()) change(tables->byGame[call["tableId"]], entry);
            return Json::record();
          });
};

}  // namespace

}  // namespace site
