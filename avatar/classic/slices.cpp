#include "avatar/classic/slices.h"

#include "avatar/wardrobe/actions.h"
#include "packages/kelta/handlers.h"

namespace avatar {

const kelta::Slice<ClassicMenus> slices::ClassicMenus{
    "ClassicMenus",
    {},
    [](const avatar::ClassicMenus& before, const actions::SetCategoryMenuOpen& action) {
      avatar::ClassicMenus menus = before;
      menus.categories =
          action.isOpen ? avatar::ClassicMenus::Categories::Open : avatar::ClassicMenus::Categories::Closed;
      return menus;
    },
    kelta::put(&avatar::ClassicMenus::itemMenu, &actions::SetItemMenu::assetId),
    kelta::put(&avatar::ClassicMenus::itemDetails, &actions::SetItemDetails::assetId),
    kelta::put(&avatar::ClassicMenus::level, &actions::SetGamepadLevel::level),
    [](const avatar::ClassicMenus& before, const actions::RevokeAsset& action) {  // there is nothing left to show
      avatar::ClassicMenus menus = before;
      if (menus.itemMenu == action.assetId) menus.itemMenu.reset();
      if (menus.itemDetails == action.assetId) menus.itemDetails.reset();
      return menus;
    }};

}  // namespace avatar
