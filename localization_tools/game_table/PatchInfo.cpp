#include "localization_tools/game_table/PatchInfo.h"

#include <map>
#include <string_view>
#include <tuple>

namespace localization_tools {

namespace {

using Identity = std::tuple<std::string_view, std::string_view, std::string_view>;
Identity identityOf(const WebEntry& entry) { return {entry.key, entry.source, entry.context}; }

// The first entry of each identity.
class Index {
 public:
  explicit Index(const std::vector<WebEntry>& entries) {
    for (const WebEntry& entry : entries) _entries.emplace(identityOf(entry), &entry);
  }
  const WebEntry* find(const WebEntry& alike) const {
    const auto found = _entries.find(identityOf(alike));
    return found == _entries.end() ? nullptr : found->second;
  }

 private:
  std::map<Identity, const WebEntry*> _entries;
};

using Texts = std::map<std::string_view, std::string_view>;  // by locale

Texts textsOf(const WebEntry& entry) {
  Texts texts;
  for (const Translation& translation : entry.translations) texts[translation.locale] = translation.translationText;
  return texts;
}

// Spreadsheets and version controls change line ends. An entry that differs in these alone from an original that is
// missing is that original, and gets its texts back.
void restoreLineEnds(std::vector<WebEntry>& entries, const std::vector<WebEntry>& originals) {
  const auto plain = [](const WebEntry& entry) {
    return std::tuple(withPlainLineEnds(entry.key), withPlainLineEnds(entry.source), withPlainLineEnds(entry.context));
  };
  std::map<std::tuple<std::string, std::string, std::string>, const WebEntry*> missing;
  for (const Index present(entries); const WebEntry& original : originals) {
    if (!present.find(original)) missing.emplace(plain(original), &original);
  }
  const Index known(originals);
  for (WebEntry& entry : entries) {
    const auto found = missing.find(plain(entry));
    if (found == missing.end() || known.find(entry)) continue;
    std::tie(entry.key, entry.source, entry.context) = identityOf(*found->second);
    missing.erase(found);
  }
}

WebEntry deletionOf(const WebEntry& entry) {
  WebEntry row = entry;
  row.delete_ = true;
  for (Translation& translation : row.translations) translation.delete_ = true;
  return row;
}

}  // namespace

PatchInfo DiffTables(std::string tableName, const std::vector<WebEntry>& originalTableData,
                     std::vector<WebEntry> newTableData, bool includeDeletes, bool hasExamples) {
  PatchInfo info;
  info.includeDeletes = includeDeletes;
  info.patch.name = std::move(tableName);
  std::vector<WebEntry>& rows = info.patch.entries;

  restoreLineEnds(newTableData, originalTableData);
  const Index newEntries(newTableData);
  for (const WebEntry& entry : originalTableData) {
    if (const WebEntry* const newEntry = newEntries.find(entry)) {
      WebEntry change = MakePatchEntryToChangeRow(entry, *newEntry, info, includeDeletes, hasExamples);
      if (!change.translations.empty() || change.example != entry.example) rows.push_back(std::move(change));
    } else if (includeDeletes) {
      ++info.numRemovedEntries;
      info.numRemovedTranslations += static_cast<int>(entry.translations.size());
      rows.push_back(deletionOf(entry));
    }
  }

  const Index originalEntries(originalTableData);
  for (const WebEntry& entry : newTableData) {
    if (originalEntries.find(entry)) continue;
    ++info.numAddedEntries;
    info.numAddedTranslations += static_cast<int>(entry.translations.size());
    rows.push_back(entry);
  }
  return info;
}

WebEntry MakePatchEntryToChangeRow(const WebEntry& originalEntry, const WebEntry& newEntry, PatchInfo& patchInfo,
                                   bool includeDeletes, bool hasExamples) {
  const bool keepsExample = newEntry.example.empty() && !(includeDeletes && hasExamples);
  WebEntry row{newEntry.key, newEntry.source, newEntry.context,
               keepsExample ? originalEntry.example : newEntry.example};
  if (row.example != originalEntry.example) ++patchInfo.numChangedExamples;
  const Texts originalTexts = textsOf(originalEntry);
  const Texts newTexts = textsOf(newEntry);
  if (includeDeletes) {
    for (const Translation& translation : originalEntry.translations) {
      if (newTexts.contains(translation.locale)) continue;
      row.translations.push_back({translation.locale, translation.translationText, true});
      ++patchInfo.numRemovedTranslations;
    }
  }
  for (const Translation& translation : newEntry.translations) {
    const auto original = originalTexts.find(translation.locale);
    const bool isNew = original == originalTexts.end();
    if (!isNew && original->second == translation.translationText) continue;
    row.translations.push_back({translation.locale, translation.translationText});
    ++(isNew ? patchInfo.numAddedTranslations : patchInfo.numChangedTranslations);
  }
  return row;
}

std::vector<Patch> SplitByLimits(const Patch& patch, int maxRows, int maxTranslations) {
  std::vector<Patch> patches;
  int rows = 0;          // of the open patch
  int translations = 0;  // of it
  bool isOpen = false;
  WebEntry* row = nullptr;  // the open one
  const auto openRow = [&](const WebEntry& entry) {
    if (!isOpen) {
      patches.push_back({patch.name, {}});
      rows = translations = 0;
      isOpen = true;
    }
    if (row) return;
    patches.back().entries.push_back({entry.key, entry.source, entry.context, entry.example, {}, entry.delete_});
    row = &patches.back().entries.back();
  };

  for (const WebEntry& entry : patch.entries) {
    openRow(entry);
    for (const Translation& translation : entry.translations) {
      openRow(entry);
      row->translations.push_back(translation);
      if (++translations < maxTranslations) continue;
      isOpen = false;
      row = nullptr;
    }
    row = nullptr;
    if (isOpen && ++rows >= maxRows) isOpen = false;
  }
  return patches;
}

std::string toJson(const Patch& patch) {
  Json::List entries;
  entries.reserve(patch.entries.size());
  for (const WebEntry& entry : patch.entries) {
    Json::List translations;
    translations.reserve(entry.translations.size());
    for (const Translation& translation : entry.translations) {
      translations.push_back(Json::record({{"locale", translation.locale},
                                           {"translationText", translation.translationText},
                                           {"delete", translation.delete_}}));
    }
    entries.push_back(Json::record(
        {{"identifier", Json::record({{"key", entry.key}, {"source", entry.source}, {"context", entry.context}})},
         {"metadata", Json::record({{"example", entry.example}})},
         {"translations", std::move(translations)},
         {"delete", entry.delete_}}));
  }
  return Json::record({{"name", patch.name}, {"entries", std::move(entries)}}).dump();
}

}  // namespace localization_tools
