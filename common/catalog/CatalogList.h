#pragma once

#include <string>
#include <vector>

#include "common/catalog/ItemId.h"
#include "common/http/PageCursor.h"

struct CatalogList {  // what has come so far of a category, or of what a search finds
  std::vector<ItemId> items = {};
  std::string keyword = {};  // of a search: as it was typed, until a reply says how the catalog has understood it
  PageCursor next = {};
  double begun = 0;         // when its first page came
  bool isOutdated = false;  // shown until the next page, its first one, takes its place
  bool operator==(const CatalogList&) const = default;
};
