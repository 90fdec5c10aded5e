#include "app/frame/Pages.h"
#include "app/overlay/CentralOverlay.h"
#include "avatar/catalog/CatalogPage.h"
#include "avatar/catalog/ItemDetails.h"
#include "avatar/classic/ClassicEditor.h"
#include "avatar/classic/ThingDetails.h"
#include "avatar/editor/EditorPage.h"
#include "avatar/editor/SaveOutfitPrompt.h"
#include "avatar/wardrobe/EditorRules.h"

namespace app {

using vuxel::make, vuxel::nothing, vuxel::Element;

namespace {

const PageEntry EDITOR(AppPage::AvatarEditor, [](const PageInfo&) {
  const bool isRedesigned = avatar::runningEditor() == avatar::Editor::Redesigned;
  return isRedesigned ? make<avatar::EditorPage>({}) : make<avatar::ClassicEditor>({});
});
const PageEntry CATALOG(AppPage::Catalog, [](const PageInfo&) { return make<avatar::CatalogPage>({}); });
const PageEntry DETAILS(AppPage::ItemDetails, [](const PageInfo& page) {
  const auto item = ItemId::fromText(page.detail);
  const bool isLinked = page.extraProps != nullptr;
  return item ? make<avatar::ItemDetails>({.item = *item, .isLinked = isLinked}) : nothing;
});

const OverlayEntry SAVE_OUTFIT(OverlayType::SaveOutfitPrompt, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto asked = as<avatar::SaveOutfitArguments>(arguments);
  return make<avatar::SaveOutfitPrompt>({.placeholderText = asked ? asked->placeholderText : ""});
});
const OverlayEntry THING(OverlayType::ThingDetails, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto asked = as<avatar::ThingDetailsArguments>(arguments);
  return asked ? make<avatar::ThingDetails>({.item = asked->item}) : nothing;
});

}  // namespace

}  // namespace app
