#include "avatar/classic/slices.h"

#include "packages/kelta/handlers.h"

namespace avatar {

const kelta::Slice<ClassicMenus> slices::ClassicMenus{
    "ClassicMenus",
    {},
    kelta::put(&avatar::ClassicMenus::areCategoriesOpen, &actions::SetCategoryMenuOpen::isOpen),
    kelta::put(&avatar::ClassicMenus::level, &actions::SetGamepadLevel::level)};

}  // namespace avatar
