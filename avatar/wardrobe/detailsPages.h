#pragma once

#include "common/SharedNames.h"
#include "common/catalog/ItemId.h"

namespace kelta {
class Store;
}

SHARED_NAMES(avatar)

// The pages with the details of things lie on an editor's page, the catalog's or a search's. These make the current
// route the whole history, so that "back" never leads to details that have been closed.
namespace avatar::thunks {

void OpenNewItemDetailsPage(kelta::Store& store, const ItemId& item);  // in place of those that are open
void CloseAllItemDetails(kelta::Store& store);
void CatalogNavigateBack(kelta::Store& store);  // closes the page below them, too

}  // namespace avatar::thunks
