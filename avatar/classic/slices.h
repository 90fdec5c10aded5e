#pragma once

#include <string_view>

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"

SHARED_NAMES(avatar)

namespace avatar {

// What lies open over the classic editor. Another page keeps it as it is.
struct ClassicMenus {
  enum class Level { Categories, Tabs, Things };  // where the gamepad is

  bool areCategoriesOpen = false;
  Level level = Level::Categories;
  bool operator==(const ClassicMenus&) const = default;
};

namespace actions {
struct SetCategoryMenuOpen {
  static constexpr std::string_view type = "SetCategoryMenuOpen";
  bool isOpen = false;
};
struct SetGamepadLevel {
  static constexpr std::string_view type = "SetGamepadLevel";
  ClassicMenus::Level level = ClassicMenus::Level::Categories;
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<avatar::ClassicMenus> ClassicMenus;
}

}  // namespace avatar
