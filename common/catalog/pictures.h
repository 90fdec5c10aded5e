#pragma once

#include <string>

#include "common/catalog/ItemId.h"

std::string pictureOf(const ItemId& item, int size);  // for an image's `Image`; square, in px: 150 on a card
