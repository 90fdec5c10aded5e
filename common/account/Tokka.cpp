#include "common/account/Tokka.h"

#include "common/configuration/Features.h"

namespace {

std::string_view currencyIcon(std::string_view hexagonal) {
  return flags::IsTokkaHexIconEnabled() ? hexagonal : "UniApp/icons/ic-TOKKA";
}

}  // namespace

namespace Constants {
std::string_view TokkaIcon() { return currencyIcon("UniApp/icons/common/tokka"); }
std::string_view SmallTokkaIcon() { return currencyIcon("UniApp/icons/common/tokka_small"); }
std::string_view ColorTokkaIcon() { return currencyIcon("UniApp/icons/common/tokka_color"); }

}  // namespace Constants
