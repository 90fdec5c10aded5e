#include "avatar/pages/thunks.h"

#include "avatar/pages/reports.h"
#include "avatar/pages/warnings.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/navigation/slices.h"
#include "common/toasts/thunks.h"

namespace avatar {

namespace {

const char* contextOf(PageTable table) { return table == PageTable::Catalog ? "Catalog" : "AvatarEditor"; }

void reportEmotes(const kelta::State& state, events::Stream stream, PageTable table) {
  const bool isRedesigned = table == PageTable::Redesigned;
  if (isRedesigned || flags::AvatarEditorEmotesAnalytics3())
    events::AvatarEvents::OpenedEmotesPage(stream, state[slices::LocalUserId],
                                           isRedesigned ? events::OptionalWord(events::AVATAR_FEATURE) : std::nullopt);
}

}  // namespace

void thunks::OpenCategory(kelta::Store& store, events::Stream stream, PageTable table, PagePlace place) {
  const int before = openPlace(store.state(), table).category;
  store.dispatch(actions::OpenCategory{table, place.category, place.tab});
  const kelta::State state = store.state();
  if (table == PageTable::Redesigned && getCurrentPage(state).name == AppPage::AvatarEditor) {
    if (const char* const message = limitOfR6(state))
      ShowToast(store, {.toastType = ToastType::InformationMessage, .toastMessage = message});
  }
  if (table != PageTable::Classic) reports::clickNavigationTab(state, stream, table);
  const bool isEmotes = table != PageTable::Catalog && openCategory(state, table).type == PageType::Emotes;
  if (isEmotes && (place.tab == 0 || place.category != before)) reportEmotes(state, stream, table);
}

void thunks::ToggleFullView(kelta::Store& store, events::Stream stream, PageTable table) {
  store.dispatch(actions::ToggleFullView{table});
  if (table != PageTable::Classic && flags::GetFFlagUniCatalogEnableFullViewToggleAnalytics())
    events::AvatarEvents::FullView(stream, contextOf(table), store.state()[slices::AvatarPages].get(table).isFullView);
}

void thunks::ToggleListOnly(kelta::Store& store, events::Stream stream, PageTable table) {
  store.dispatch(actions::ToggleListOnly{table});
  if (table != PageTable::Classic && flags::GetFFlagUniCatalogEnableFullViewToggleAnalytics())
    events::AvatarEvents::ListOnly(stream, contextOf(table), store.state()[slices::AvatarPages].get(table).isListOnly);
}

}  // namespace avatar
