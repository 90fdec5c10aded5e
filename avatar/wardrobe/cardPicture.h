#pragma once

#include "common/catalog/ItemId.h"

namespace avatar {

std::string cardPicture(const ItemId& item);  // of a thing or a costume, as the running editor asks for it

}  // namespace avatar
